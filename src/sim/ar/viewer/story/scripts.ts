/*
 * Defines the form of a story script, keeps one script per key in storage, and builds a demo from
 * a model's clips. The demo has the same form as a stored script, so the player takes either.
 */
import * as v from 'valibot';
import { soundItems } from '#/core/schema';
import { asJson, stored } from '#/core/stored';
import { storableKey } from '#/sim/ar/viewer/subjects';
import { type ArStory, beatSchema, type StoryBeat } from '#/sim/registry/arAssets';

export interface StoryScript {
  version: 1;
  loop: boolean;
  beats: StoryBeat[];
}

/**
 * A bad version or loop flag is replaced by its default, but a script without beats does not pass.
 */
const scriptSchema: v.GenericSchema<unknown, StoryScript> = v.object({
  version: v.fallback(v.literal(1), 1),
  loop: v.fallback(v.boolean(), false),
  beats: v.pipe(soundItems(beatSchema), v.nonEmpty()),
});

const localStory = (key: string) => stored(`halvorex.ar.story.${storableKey(key)}`, asJson(scriptSchema, null));

export const loadLocalStory = (key: string) => localStory(key).read();
export const saveLocalStory = (key: string, script: StoryScript) => localStory(key).write(script);
export const clearLocalStory = (key: string) => localStory(key).write(null);

export function audioUrlMap(story?: ArStory): Map<string, string> {
  const urls = new Map<string, string>();
  // Entries without a key or URL are left out, and the later of two equal keys wins.
  for (const { key, url } of story?.audios ?? []) if (key && url) urls.set(key, url);
  return urls;
}

export function demoStory(clipNames: readonly string[], audioKeys: readonly string[]): StoryScript {
  // The keys are used in turn: with two of them, index 3 takes the one at 1. With none, the
  // remainder is NaN, the lookup finds nothing and the result is null.
  const audioAt = (index: number) => audioKeys[index % audioKeys.length] ?? null;
  if (clipNames.length === 0) {
    const beat = { id: 'b0', clip: '', advance: 'after_ms', holdMs: 4000, text: '—', audio: audioAt(0) };
    return { version: 1, loop: false, beats: [beat] };
  }
  // Several clips play once each, with 300 ms between them. A single clip loops instead and its
  // beat is renewed every 6 seconds.
  const pace =
    clipNames.length > 1
      ? { loopClip: false, advance: 'clip_end', holdMs: 300 }
      : { loopClip: true, advance: 'after_ms', holdMs: 6000 };
  const beats = clipNames.map((clip, index) => ({
    id: `b${index}`,
    clip,
    text: clip,
    audio: audioAt(index),
    audioStopOnEnd: false,
    ...pace,
  }));
  return { version: 1, loop: true, beats };
}
