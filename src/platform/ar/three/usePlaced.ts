import { createContext, useContext, useLayoutEffect, useState } from 'react';
import type { Object3D } from 'three';
import type { NodeProps } from '#/platform/ar/contract';
import { Placed } from './placed';
import { useWorld } from './world';

export const ParentContext = createContext<Placed | null>(null);

/** The component's own object: below its parent while it is mounted, and placed as its props say. */
export function usePlaced(kind: string, props: NodeProps): Placed {
  const world = useWorld();
  const parent = useContext(ParentContext) ?? world.root;
  const [placed] = useState(() => new Placed(kind));

  useLayoutEffect(() => {
    parent.add(placed);
    return () => {
      parent.remove(placed);
      world.stale = true;
    };
  }, [world, parent, placed]);

  useLayoutEffect(() => {
    placed.props = props;
    placed.place();
    world.stale = true;
  });
  return placed;
}

export function useShown(placed: Placed, content: Object3D | null): void {
  useLayoutEffect(() => (content ? placed.show(content) : undefined), [placed, content]);
}

/** Frees what `resource` holds on the GPU when another takes its place, and at the end. */
export function useDisposed(resource: { dispose(): unknown } | null): void {
  useLayoutEffect(() => () => void resource?.dispose(), [resource]);
}
