/** @jest-environment jsdom */
import { useLayoutEffect } from 'react';
import type { Playback } from '#/platform/ar/contract';
import { renderScene } from '#/platform/testing/renderScene';
import { useAnimationProp } from './playback';

type Prop = ReturnType<typeof useAnimationProp>;

/**
 * The effect has no dependency list, so each render's prop reaches `apply`, including the extra
 * render that the hook causes by raising `take`.
 */
function Model({ clip, apply }: { clip?: Playback; apply(prop: Prop): void }) {
  const prop = useAnimationProp(clip);
  useLayoutEffect(() => apply(prop));
  return null;
}

/** Plays as Viro's native side does with each change of the prop. */
async function player() {
  const native = { state: 'ended', started: [] as (string | undefined)[], prop: undefined as Prop | undefined };
  function apply(prop: Prop): void {
    // JSON leaves functions out, so the callbacks, which are new with each render, don't count as
    // a change; name, run, loop and `take` do.
    const changed = JSON.stringify(prop) !== JSON.stringify(native.prop);
    const { state } = native;
    native.prop = prop;
    if (!changed || (!prop.run && state === 'ended')) return;
    native.state = prop.run ? 'running' : 'paused';
    // Resuming from a pause stops here: nothing is started, even if the name is a different one.
    if (!prop.run || state === 'paused') return;
    native.started.push(prop.name);
    prop.onStart();
    // The interrupted clip's end arrives after the new start and through the new prop's callback,
    // which is the case the hook has to swallow.
    if (state === 'running') prop.onFinish();
  }
  const scene = await renderScene(<Model apply={apply} />);
  return { native, play: (clip?: Playback) => scene.show(<Model clip={clip} apply={apply} />) };
}

test('a pause goes on under its own name, and another name or none between starts afresh', async () => {
  const { native, play } = await player();
  const clips = [
    { name: 'walk' },
    { name: 'walk', run: false },
    { name: 'walk' },
    { name: 'idle', run: false },
    { name: 'idle' },
    undefined,
    { name: 'idle' },
  ];
  // The second walk only resumes. The first running idle resumes the paused walk, then `take`
  // changes and idle starts. The empty step pauses idle and clears the remembered name, so the
  // last idle starts anew.
  for (const clip of clips) await play(clip);
  expect(native.started).toEqual(['walk', 'idle', 'idle']);
});

test('a reload is not ended by the end of the clip that it cut short', async () => {
  const { native, play } = await player();
  const onFinish = jest.fn();
  await play({ name: 'idle', loop: true });
  await play({ name: 'reload', onFinish });
  expect(onFinish).not.toHaveBeenCalled();
  // The late end has already been used up, so this one counts as the reload's own.
  native.prop?.onFinish();
  expect(onFinish).toHaveBeenCalledTimes(1);
});
