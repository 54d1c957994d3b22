import type { BrowserContextOptions, Page } from '@playwright/test';
import type { LocalRelay } from '../server/relay/relay';
import type { LocalServer } from '../server/server';

export interface Studio {
  /** An app server of this scene's own, with the sample accounts. */
  server: LocalServer;
  relay: LocalRelay;
  /** Takes one more picture on the way, named `SCENE-step`. */
  picture(step: string): Promise<void>;
}

/** A state worth seeing. Each file in `e2e/scenes/` exports a list of them as `scenes`; `npm run screens` finds it. */
export interface Scene {
  /** Of its picture. Begin with the route or feature, so that `npm run screens -- NAME` takes them together. */
  name: string;
  /** Drives a fresh page to the state. The picture is taken once the screen has come to rest. */
  show(page: Page, studio: Studio): Promise<unknown>;
  /** Where `show` takes over: at home as the sample player (the default) or as a guest, or at the very first start. */
  from?: 'player' | 'guest' | 'firstStart';
  /** Such as `permissions`, `geolocation`, `locale` or `viewport`. */
  context?: BrowserContextOptions;
  /** Such as `--use-fake-device-for-media-stream` for a microphone and a camera. */
  chromiumFlags?: string[];
}
