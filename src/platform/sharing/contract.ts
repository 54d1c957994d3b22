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

export interface PrintJob {
  /** A whole document, which needs nothing from outside. */
  html: string;
  /** Of the PDF, without its ending. */
  name: string;
  /** Heads the share sheet. */
  title: string;
}

export interface Print {
  /**
   * Lays the document out on A4 at its true size and offers it: as a PDF in the share sheet, or in a browser's print
   * dialog. False on a device that has neither.
   */
  a4(job: PrintJob): Promise<boolean>;
}

export interface Gallery {
  /** To add pictures, not to see any. Asks only if that can change the answer. */
  requestPermission(): Promise<boolean>;
  /** Adds a PNG that lies among the app's documents. False when the user gave up. */
  savePng(path: string): Promise<boolean>;
}

/** A recording that lies in the app's cache. */
export interface VideoClip {
  /** Also its name, with the ending. */
  path: string;
  mimeType: string;
}

/** Into the gallery where that is allowed, else to the share sheet. "local": the user gave up, and it stays in the cache. */
export type KeepClip = (clip: VideoClip) => Promise<'gallery' | 'shared' | 'local'>;

export interface Clipboard {
  copy(text: string): Promise<void>;
}

export interface Links {
  /** Opens "https:", "tel:", "mailto:" and "geo:" addresses in the app that owns them. */
  open(url: string): Promise<void>;
  openAppSettings(): Promise<void>;
}
