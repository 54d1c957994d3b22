import { act, type ReactNode } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { Group, Texture, Vector3 } from 'three';
import type { Assets } from '#/platform/ar/three/assets';
import { Placed } from '#/platform/ar/three/placed';
import { World, WorldContext } from '#/platform/ar/three/world';

// Builds a 3D scene as the app does, with all but the drawing. The test file begins with `@jest-environment jsdom`.

const FRAME_MS = 10;

let root: Root | undefined;

async function change(job: () => unknown): Promise<void> {
  await act(async () => void (await job()));
}

afterEach(async () => {
  await change(() => root?.unmount());
  root = undefined;
});

const emptyModel: Assets['model'] = async () => ({ scene: new Group(), animations: [] });

export async function renderScene(node: ReactNode, { loadModel = emptyModel } = {}) {
  const world = new World({ model: loadModel, texture: async () => new Texture() });
  const show = (content: ReactNode) => change(() => root?.render(<WorldContext value={world}>{content}</WorldContext>));
  await change(() => root?.unmount());
  root = createRoot(document.createElement('div'));
  await show(node);

  return {
    world,
    show,
    act: change,
    /** Runs the frames of so long a time, and Jest's timers with them where they are faked. */
    async advance(ms: number) {
      for (let left = ms; left > 0; left -= FRAME_MS) {
        const step = Math.min(left, FRAME_MS);
        await change(() => {
          if ('clock' in setTimeout) jest.advanceTimersByTime(step);
          world.advance(step);
        });
      }
    },
    /** The components of one kind, such as "model", with their place in the world and the opacity that they get. */
    // biome-ignore lint/suspicious/noExplicitAny: each kind has its own props
    all<Props = any>(kind: string) {
      const found: Placed[] = [];
      world.prepare();
      world.root.traverse((object) => object instanceof Placed && object.kind === kind && found.push(object));
      return found.map((object) => ({
        object,
        props: object.props as Props,
        position: object.getWorldPosition(new Vector3()).toArray(),
        opacity: object.shownOpacity,
      }));
    },
  };
}
