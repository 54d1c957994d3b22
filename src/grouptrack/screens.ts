// The one way into group GPS, loaded on first use. What two lazy bundles share would go into the first load.
export { GroupConsent } from './live/GroupConsent';
export { GroupGps } from './live/GroupGps';
export { GroupLive } from './live/GroupLive';
export { GroupScan } from './live/GroupScan';
export { GroupTrackMap } from './replay/GroupTrackMap';
export { GroupTracks } from './replay/GroupTracks';
export { runGroupTask } from './session/backgroundTask';
export { repeatLastWords } from './session/lastWords';
export { endEveryGroup } from './session/manager';
export { tellUntoldEnd } from './session/tellEnd';
