import { Viro3DObject, ViroNode } from '@reactvision/react-viro';
import type { ModelProps, NodeProps } from '#/platform/ar/contract';
import { useAnimationProp } from './playback';
import { errorsTo, placed, sourceOf, triple } from './props';

/** One that is `heldByCamera` needs nothing more: its rotation is the camera's, in Viro's own angles. */
export function ArNode(props: NodeProps) {
  return (
    <ViroNode {...placed(props)} animation={useAnimationProp(props.animation)} onClick={props.onPress}>
      {props.children}
    </ViroNode>
  );
}

/** A node for each axis gives the turns the order of the modelling tools. */
export function ArModel({ source, clip, rotation, scale = 1, onLoadStart, onLoad, onError, ...place }: ModelProps) {
  const [x, y, z] = triple(rotation ?? 0);
  return (
    <ViroNode {...placed({ ...place, rotation: [x, 0, 0] })}>
      <ViroNode rotation={[0, y, 0]}>
        <Viro3DObject
          type="GLB"
          source={sourceOf(source)}
          rotation={[0, 0, z]}
          scale={triple(scale)}
          animation={useAnimationProp(clip)}
          onLoadStart={() => onLoadStart?.()}
          onLoadEnd={() => onLoad?.()}
          onError={errorsTo(onError)}
        />
      </ViroNode>
    </ViroNode>
  );
}
