import { conf } from '#/core/conf';
import { appConfig } from '#/platform/system/appConfig';

function isRelayUrl(text: string): boolean {
  try {
    return /^wss?:\/\//i.test(text) && new URL(text).hostname !== '';
  } catch {
    return false;
  }
}

/** The ws and wss addresses among `urls`. When there are none: this build's relays, else the public ones. */
export function relaysOrDefault(urls: readonly string[] = []): string[] {
  return [urls, appConfig.relays].map(usableRelays).find((list) => list.length > 0) ?? [...conf.groupTrack.relays];
}

export const usableRelays = (urls: readonly string[]): string[] => urls.filter(isRelayUrl);
