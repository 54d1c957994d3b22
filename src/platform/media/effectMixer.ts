import { appState } from '#/platform/system/appState';
import type { SoundEffects } from './contract';

/** The device's sound output, in the terms of Web Audio. */
export interface Output<Decoded> {
  context: { readonly state: string; resume(): Promise<void>; suspend(): Promise<void> };
  decode(uri: string): Promise<Decoded>;
  start(sound: Decoded, volume: number, rate: number): void;
}

/** A running output costs battery even when it is silent; a resting one is late with its first sound. */
const REST_AFTER_MS = 120_000;

/** Opens the output with the first sound that is loaded, and keeps that one for the whole run. */
export function createEffectMixer<Decoded>(openOutput: () => Output<Decoded>): SoundEffects {
  const loaded = new Map<number, Decoded>();
  let nextId = 0;
  let output: Output<Decoded> | undefined;
  let restTimer: ReturnType<typeof setTimeout> | undefined;

  function rest(): void {
    clearTimeout(restTimer);
    output?.context.suspend().catch(() => {});
  }

  function wake(): void {
    if (!appState.isActive()) return;
    if (output?.context.state !== 'running') output?.context.resume().catch(() => {});
    clearTimeout(restTimer);
    restTimer = setTimeout(rest, REST_AFTER_MS);
  }

  function followApp(active: boolean): void {
    if (!active) rest();
    else if (loaded.size > 0) wake();
  }

  return {
    async load(uri) {
      if (!output) {
        output = openOutput();
        appState.onChange(followApp);
      }
      wake();
      const sound = await output.decode(uri);
      loaded.set(nextId, sound);
      return nextId++;
    },
    play(id, volume, rate) {
      const sound = loaded.get(id);
      if (!sound || !appState.isActive()) return;
      wake();
      output?.start(sound, volume, rate);
    },
    unload: (id) => void loaded.delete(id),
  };
}
