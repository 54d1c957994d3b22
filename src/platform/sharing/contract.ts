export interface SharedFile {
  /** Where the file lies: a path in the store named by `from`. */
  path: string;
  from: 'documents' | 'cache';
  name: string;
  mimeType: string;
  /** Heads the share sheet. */
  title?: string;
}

export interface Share {
  /** "copied" where there is no share sheet: the text is on the clipboard then, and the user has to be told. */
  text(message: string): Promise<'shared' | 'dismissed' | 'copied'>;
  /** False when the user dismissed the sheet. */
  file(file: SharedFile): Promise<boolean>;
}

export interface Clipboard {
  copy(text: string): Promise<void>;
}

export interface Links {
  /** Opens "https:", "tel:", "mailto:" and "geo:" addresses in the app that owns them. */
  open(url: string): Promise<void>;
  openAppSettings(): Promise<void>;
}
