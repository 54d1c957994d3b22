import { createStore } from '#/core/store';
import type { Role } from '#/grouptrack/protocol/events';
import type { GroupInvite } from '#/grouptrack/protocol/invite';
import type { TrackRecorder } from '#/grouptrack/tracks/recorder';
import type { GroupTrackFeed } from './feed';

// What the app's start must know of groups. It imports types only, which keeps the Nostr client out of the first load.

export const BACKGROUND_TASK = 'halvorex-grouptrack-bg';

/** Where the last words stand that no relay has taken. */
export const LAST_WORDS = 'halvorex.grouptrack.last_words';

/** Where the end of a group is kept until its player has been told. */
export const UNTOLD_END = 'halvorex.grouptrack.untold_end';

export interface ActiveGroup {
  feed: GroupTrackFeed;
  invite: GroupInvite;
  role: Role;
  recorder: TrackRecorder;
  /** In this run of the app. Epoch seconds. */
  startedAt: number;
}

/** The one group that the phone takes part in. Only the manager sets it. */
export const activeGroup = createStore<ActiveGroup | null>(null);

export const getActiveGroup = activeGroup.get;
