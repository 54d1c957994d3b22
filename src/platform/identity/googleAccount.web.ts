/*
 * Loads Google's sign-in script on demand and turns its callbacks into one promise for an ID
 * token. `signIn` waits for the script, registers the credential callback and only then opens the
 * prompt. Whichever callback settles the promise first decides, because later calls of `resolve`
 * or `reject` do nothing.
 */
import { appConfig } from '#/platform/system/appConfig';
import type { GoogleAccount } from './contract';

interface GoogleIdentity {
  initialize(options: { client_id: string; callback: (answer: { credential: string }) => void }): void;
  prompt(
    listener: (moment: {
      isNotDisplayed(): boolean;
      isSkippedMoment(): boolean;
      isDismissedMoment(): boolean;
      getDismissedReason(): string;
    }) => void,
  ): void;
  disableAutoSelect(): void;
}

const SCRIPT = 'https://accounts.google.com/gsi/client';
const clientId = appConfig.googleWebClientId;
const identity = () => (window as { google?: { accounts: { id: GoogleIdentity } } }).google?.accounts.id;

let loading: Promise<GoogleIdentity> | null = null;
function loadIdentity(): Promise<GoogleIdentity> {
  // Callers that come while the script loads, or after it has, share this promise and add no
  // second script tag.
  loading ??= new Promise<GoogleIdentity>((resolve, reject) => {
    const script = document.createElement('script');
    script.src = SCRIPT;
    script.onload = () => {
      const loaded = identity();
      if (loaded) resolve(loaded);
      else reject(new Error('Google sign-in did not load'));
    };
    script.onerror = () => reject(new Error('Google sign-in did not load'));
    document.head.append(script);
  }).catch((error) => {
    // A rejection kept here would fail every later sign-in; clearing it lets the next one try
    // again.
    loading = null;
    throw error;
  });
  return loading;
}

export const googleAccount: GoogleAccount = {
  isAvailable: () => clientId !== null,
  async signIn() {
    if (!clientId) return null;
    const google = await loadIdentity();
    return new Promise((resolve, reject) => {
      google.initialize({ client_id: clientId, callback: ({ credential }) => resolve(credential) });
      google.prompt((moment) => {
        if (moment.isNotDisplayed()) reject(new Error('The browser did not show the Google accounts'));
        // The prompt is also dismissed after a success, with this reason. Taking that for giving
        // up could settle the promise with null before the token arrives.
        const gaveUp = moment.isDismissedMoment() && moment.getDismissedReason() !== 'credential_returned';
        if (gaveUp || moment.isSkippedMoment()) resolve(null);
      });
    });
  },
  // Does nothing when the script was never loaded, and doesn't load it for this.
  signOut: async () => identity()?.disableAutoSelect(),
};
