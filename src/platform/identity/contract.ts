export interface Biometrics {
  /** Hardware present and a fingerprint (or face) enrolled. */
  isAvailable(): Promise<boolean>;
  /** True only when the user was confirmed. The system offers the screen lock as a fallback. */
  authenticate(prompt: { message: string; cancelLabel: string }): Promise<boolean>;
}

export interface GoogleAccount {
  isAvailable(): boolean;
  /** The ID token of the chosen account, or null when the user gave up. */
  signIn(): Promise<string | null>;
  signOut(): Promise<void>;
}
