export interface AlertButton {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
}

/** Shows an alert like the system's. Without buttons it has one, "OK". */
export type ShowAlert = (title: string, message?: string, buttons?: AlertButton[]) => void;

export interface Orientation {
  lockPortrait(): Promise<void>;
  /** On either side. */
  lockLandscape(): Promise<void>;
}

/** The props that make a view answer these keys, by their names in a browser (" ", "ArrowLeft"), while it has the focus. */
export type OnKeys = (actions: Record<string, () => void>) => object;

/** Hides or shows the system's navigation bar, where there is one. Never fails. */
export type SetNavBarHidden = (hidden: boolean) => void;

/** Tells screen readers the language, and fonts which of the Chinese and Japanese forms of a character to draw. */
export type SetPageLanguage = (tag: string) => void;

/**
 * A page that opens is read out, and the Tab key begins in it; a screen that opens within one is not. So each gives the
 * focus to its title, and on the way back to what had it before.
 */
export type FollowScreen = (screen: string) => void;
