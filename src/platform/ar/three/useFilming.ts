import { useEffect, useState } from 'react';
import type { Filming, NavigatorHandle } from '#/platform/ar/contract';
import { film } from '#/platform/ar/film';
import type { World } from './world';

type Recorder = Pick<NavigatorHandle, 'startRecording' | 'stopRecording'>;

function recorderOf(world: World, setFilming: (filming: boolean) => void): Recorder {
  let running: Promise<Filming> | null = null;
  const end = () => {
    running = null;
    setFilming(false);
  };
  return {
    async startRecording(name, onError) {
      if (running) throw new Error('A clip is being filmed already');
      if (!world.canvas) throw new Error('There is no picture to film');
      setFilming(true);
      running = film(world.canvas, name, (error) => {
        end();
        onError(error);
      });
      running.catch(end);
      await running;
    },
    async stopRecording() {
      if (!running) throw new Error('Nothing is being filmed');
      return (await running).stop().finally(end);
    },
  };
}

/** Whether a clip is being filmed, from the start's first moment until it has been written. */
export function useFilming(world: World): [filming: boolean, recorder: Recorder] {
  const [filming, setFilming] = useState(false);
  const [recorder] = useState(() => recorderOf(world, setFilming));
  // Only what is drawn is filmed, and a scene that stands still would leave the clip empty.
  useEffect(() => (filming ? world.onFrame(() => true) : undefined), [world, filming]);
  // A view that is gone must not keep the microphone.
  useEffect(() => () => void recorder.stopRecording().catch(() => {}), [recorder]);
  return [filming, recorder];
}
