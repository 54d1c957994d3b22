/*
 * Shows one model in the world: the source is loaded, wrapped in a Figure of its own and hung
 * under a placed node, so React itself renders nothing. The effects run in order, so a load is
 * reported before the clip starts. From then on the world's frame loop advances the figure and is
 * told whether it moved.
 */
import { useEffectEvent, useLayoutEffect, useMemo } from 'react';
import type { ModelProps } from '#/platform/ar/contract';
import { Figure } from './figure';
import { useLoaded } from './useLoaded';
import { useDisposed, usePlaced, useShown } from './usePlaced';
import { useWorld } from './world';

export function ArModel(props: ModelProps) {
  const { source, clip, onLoadStart, onLoad, onError } = props;
  const world = useWorld();
  const model = useLoaded(world.assets.model, source, onError);
  const figure = useMemo(() => model && new Figure(model), [model]);
  useShown(usePlaced('model', props), figure?.object ?? null);
  useDisposed(figure);

  const reportLoad = useEffectEvent((done: boolean) => (done ? onLoad?.() : onLoadStart?.()));
  // Null reports a start and a figure a finished load; `void` keeps React from taking the result
  // for a cleanup.
  useLayoutEffect(() => void reportLoad(figure !== null), [figure]);

  // Being an effect event, it sees the latest loop flag and callback without restarting the clip.
  const advance = useEffectEvent((ms: number) => {
    if (!figure || !clip || clip.run === false) return false;
    const state = figure.advance(ms, clip.loop ?? false);
    if (state === 'finished') clip.onFinish?.();
    return state !== 'still';
  });
  const name = clip?.name;
  useLayoutEffect(() => {
    if (!figure || name === undefined) return;
    figure.play(name);
    return world.onFrame((ms) => advance(ms));
  }, [world, figure, name]);
  return null;
}
