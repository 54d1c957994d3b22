export interface Recipe {
  /** Its path below `assets/`. */
  file: string;
  build(): Promise<{ bytes: Uint8Array; note?: string }>;
}
