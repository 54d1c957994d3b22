/*
 * Draws what takes the place of a model that has not been revealed yet: an alpha-blended box
 * labelled with three measures, and a pulsing orb that reveals the model when pressed. Both
 * components read the subject and the controls from their stores, so a change of scale or heading
 * redraws them. The materials and the animation are registered when the module loads, because the
 * elements refer to them by name.
 */
import { conf } from '#/core/conf';
import type { Vector } from '#/platform/ar/contract';
import { ArBox, ArNode, ArSphere, ArText, registerAnimations, registerMaterials } from '#/platform/ar/sceneKit';
import { beyond, groundPush, prismCentre, prismLabels, prismWorldDims } from '#/sim/ar/viewer/measures';
import { reveal, useCtrl, useSubject } from '#/sim/ar/viewer/state';
import { onScene } from '#/sim/hud/hudStyle';

const { prismOpacity, labelScale } = conf.arReveal;
/** How much nearer to the camera than the model the orb floats. */
const ORB_AHEAD_M = 0.35;
/** Our letters are wide: at full size they would leave a phone's screen. */
const LETTER_FIT = 0.55;

// Neither material writes depth, so these see-through surfaces do not hide what is drawn behind or
// inside them.
registerMaterials({
  hx_reveal_prism: { color: onScene.bravo, lit: true, blend: 'alpha', doubleSided: true, writesDepth: false },
  hx_reveal_orb: { color: onScene.green, blend: 'add', writesDepth: false },
});
registerAnimations({
  orbPulse: [{ to: { scaleX: 1.35, scaleY: 1.35, scaleZ: 1.35, opacity: 0.55 }, durationMs: 950, easing: 'easeInOut' }],
});

function Measure({ axis, metres, position }: { axis: string; metres: number; position: Vector }) {
  return (
    <ArText
      text={`${axis} ${metres.toFixed(2)} m`}
      position={position}
      billboard
      scale={labelScale * LETTER_FIT}
      fontSize={36}
      color={onScene.fg}
      outline={onScene.dim}
    />
  );
}

/** The room that the hidden model will take, with its real measures. */
export function PrismBox() {
  const subject = useSubject();
  const ctrl = useCtrl();
  const { w, h, d } = prismWorldDims(subject, ctrl.scale);
  // The printed numbers come from prismLabels, while the box itself is drawn with w, h and d.
  const { x, y, z } = prismLabels(subject, { w, h, d });
  // The labels are children of this node, so their positions count from the centre of the box and
  // turn with it.
  return (
    <ArNode position={prismCentre(subject, ctrl)} rotation={[0, ctrl.faceYaw + ctrl.rotY, 0]}>
      <ArBox width={w} height={h} length={d} opacity={prismOpacity} material="hx_reveal_prism" />
      <Measure axis="X" metres={x} position={[0, -h / 2 - 0.12, d / 2 + 0.05]} />
      <Measure axis="Y" metres={y} position={[w / 2 + 0.05, h / 3, 0]} />
      <Measure axis="Z" metres={z} position={[-w / 2 - 0.15, -h / 2 - 0.12, 0]} />
    </ArNode>
  );
}

export function RevealOrb() {
  const ctrl = useCtrl();
  const { h } = prismWorldDims(useSubject(), ctrl.scale);
  // The orb hangs 0.6 of the box's height above the model's height, but at least 0.25 m: h = 2
  // gives 1.2 m, and h = 0.3 gives 0.25 m instead of 0.18 m.
  const position = beyond(ctrl.faceYaw, groundPush(ctrl) - ORB_AHEAD_M, ctrl.height + Math.max(0.6 * h, 0.25));
  return (
    <ArNode position={position} billboard onPress={reveal}>
      <ArNode animation={{ name: 'orbPulse', loop: true }}>
        <ArSphere radius={0.09} material="hx_reveal_orb" />
      </ArNode>
      <ArText
        text="◈  MATERIALIZAR"
        position={[0, -0.24, 0]}
        scale={0.3 * LETTER_FIT}
        fontSize={34}
        color={onScene.fg}
        outline={onScene.bg}
      />
    </ArNode>
  );
}
