// The screens that need the server load as one bundle: what two bundles share would be loaded at start.
export { Notifications } from '#/notifications/inbox/Notifications';
export { News } from '#/notifications/news/News';
export { NewsDetail } from '#/notifications/news/NewsDetail';
export { NotificationPrefs } from '#/notifications/prefs/NotificationPrefs';
export { Command } from './command/Command';
export { RosterBroadcast } from './command/RosterBroadcast';
export { FieldDetail } from './field/FieldDetail';
export { GameDetail } from './schedule/GameDetail';
export { Games } from './schedule/Games';
export { SignupFlow } from './signup/SignupFlow';
