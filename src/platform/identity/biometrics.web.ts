/*
 * Confirms the user with a passkey of the device, whose id is kept in `localStorage`. Without a
 * stored id `authenticate` creates a passkey, and the check made while creating it counts as the
 * confirmation; with one it asks for that passkey again. Both ways end in `userVerified`, and
 * whatever throws on the way becomes false.
 */
import type { Biometrics } from './contract';

// A page can't ask for a fingerprint, but it can ask the device to verify its user through a passkey that never leaves
// this origin. The key's id is no secret.
const CREDENTIAL_KEY = 'halvorex.passkey';

/**
 * Undoes the `btoa` in `create`: each character of the decoded text stands for one byte of the id.
 */
const fromBase64 = (text: string) => Uint8Array.from(atob(text), (char) => char.charCodeAt(0));
const challenge = () => crypto.getRandomValues(new Uint8Array(32));

function userVerified(authenticatorData: ArrayBuffer): boolean {
  // The first 32 bytes are the hash of the site's id, and the flags follow. Bit 2 says that the
  // user was verified: flags of 5 give 4 and so true, while 1, mere presence, gives false.
  const flags = new Uint8Array(authenticatorData)[32];
  return (flags & 0b100) !== 0;
}

async function create(): Promise<boolean> {
  const credential = (await navigator.credentials.create({
    publicKey: {
      challenge: challenge(),
      rp: { name: 'Halvorex' },
      user: { id: challenge(), name: 'Halvorex', displayName: 'Halvorex' },
      pubKeyCredParams: [
        { type: 'public-key', alg: -7 },
        { type: 'public-key', alg: -257 },
      ],
      authenticatorSelection: { authenticatorAttachment: 'platform', userVerification: 'required' },
    },
  })) as PublicKeyCredential;
  const response = credential.response as AuthenticatorAttestationResponse;
  // Leaving before the id is stored makes the next call create a passkey again.
  if (!userVerified(response.getAuthenticatorData())) return false;
  localStorage.setItem(CREDENTIAL_KEY, btoa(String.fromCharCode(...new Uint8Array(credential.rawId))));
  return true;
}

async function verify(id: string): Promise<boolean> {
  const credential = (await navigator.credentials.get({
    publicKey: {
      challenge: challenge(),
      allowCredentials: [{ type: 'public-key', id: fromBase64(id) }],
      userVerification: 'required',
    },
  })) as PublicKeyCredential;
  return userVerified((credential.response as AuthenticatorAssertionResponse).authenticatorData);
}

export const biometrics: Biometrics = {
  isAvailable: async () =>
    typeof PublicKeyCredential !== 'undefined' &&
    (await PublicKeyCredential.isUserVerifyingPlatformAuthenticatorAvailable()),
  async authenticate() {
    try {
      const id = localStorage.getItem(CREDENTIAL_KEY);
      return id ? await verify(id) : await create();
    } catch {
      return false;
    }
  },
};
