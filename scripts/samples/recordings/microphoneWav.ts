import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { samplesToWav } from '#/equipment/replica/wav';
import type { Recording } from './lane';

/**
 * Writes a recording as a WAV file, and gives the arguments with which Chromium takes it for its microphone. It plays
 * in a loop, from its beginning each time that the microphone is opened.
 */
export function writeMicrophoneWav(path: string, { samples, rate }: Pick<Recording, 'samples' | 'rate'>): string[] {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, samplesToWav([...samples], rate));
  return ['--use-fake-device-for-media-stream', `--use-file-for-fake-audio-capture=${path}`];
}
