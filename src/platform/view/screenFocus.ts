import type { FollowScreen } from './contract';

// Android moves the focus by itself.
export const followScreen: FollowScreen = () => {};
