import { getPublicKey } from 'nostr-tools/pure';
import { bytesToHex, hexToBytes } from 'nostr-tools/utils';
import * as v from 'valibot';
import { asJson, asText, storedStrictly } from '#/core/stored';
import { random } from '#/platform/system/random';

/** A participant's identity in one group, thrown away when the session ends. */
export interface SessionKey {
  sk: Uint8Array;
  skHex: string;
  pubkey: string;
}

export function sessionKeyFromHex(skHex: string): SessionKey {
  const sk = hexToBytes(skHex);
  return { sk, skHex, pubkey: getPublicKey(sk) };
}

export const newSessionKey = async (): Promise<SessionKey> => sessionKeyFromHex(bytesToHex(random.bytes(32)));

export const newGroupId = async (): Promise<string> => bytesToHex(random.bytes(16));

const storedKey = (groupId: string) => storedStrictly(`grouptrack.${groupId}.sk`, asText);

/** Each control event names all who were removed, so an owner who resumes must still know them. */
const storedKicked = (groupId: string) =>
  storedStrictly(`grouptrack.${groupId}.kicked`, asJson(v.array(v.string()), null));

export const saveSessionKey = (groupId: string, skHex: string) => storedKey(groupId).write(skHex);

export async function loadSessionKey(groupId: string): Promise<SessionKey | null> {
  const skHex = await storedKey(groupId).read();
  return skHex ? sessionKeyFromHex(skHex) : null;
}

export const saveKicked = (groupId: string, kicked: string[]) => storedKicked(groupId).write(kicked);

export const loadKicked = async (groupId: string): Promise<string[]> => (await storedKicked(groupId).read()) ?? [];

/** The list of the removed goes with it. */
export async function clearSessionKey(groupId: string): Promise<void> {
  await Promise.all([storedKey(groupId).write(null), storedKicked(groupId).write(null)]);
}
