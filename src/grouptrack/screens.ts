// One bundle for all screens of Group GPS: what two bundles share would be part of the first load.

export { GroupTrackMap } from './replay/GroupTrackMap';
export { GroupTracks } from './replay/GroupTracks';
