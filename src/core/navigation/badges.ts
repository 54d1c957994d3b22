import { createStore } from '#/core/store';

/** Unread counts. The notification providers write them, the frame of the tab screens shows them. */
export const badges = createStore({ notifications: 0, news: 0 });
