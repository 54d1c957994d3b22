/*
 * Draws a helmeted figure as one string of SVG, with the head facing the viewer or turned to the
 * side. Each arm is given by its elbow and wrist, and an arm left out hangs at rest. `figure`
 * joins the parts from back to front, so that later parts cover earlier ones; an arm's `front`
 * decides how late its glove and forearm are painted. The gloves come from `HANDS` and follow the
 * forearm unless the arm sets its own turn.
 */
import { HANDS, type HandName } from './hands';
import { area, COLORS, limb, merged, type Piece, type Point, path, place, stroke } from './shapes';

const C = COLORS;
export const HAND_SCALE = 1.4;

/** The middle of the figure's shoulders is at 0,0; its right side is on the viewer's left. */
const SHOULDER = { right: [-49, 16], left: [49, 16] } as const satisfies Record<string, Point>;

export type Arm = {
  elbow: Point;
  wrist: Point;
  hand?: HandName;
  /** Degrees clockwise from fingers up; by default the hand goes on where the forearm points. */
  turn?: number;
  /** Shows the other side of the hand than the drawing has. */
  mirror?: boolean;
  /** What lies before the chest, the head and the thing that is held. */
  front?: 'hand' | 'forearm';
};

type Side = keyof typeof SHOULDER;

const RESTING: Record<Side, Arm> = {
  right: { elbow: [-72, 84], wrist: [-70, 180] },
  left: { elbow: [72, 84], wrist: [70, 180] },
};

const TORSO: Piece = {
  d: 'M-20 -12C-34 -4 -56 -4 -60 14L-52 60L-50 156H50L52 60L60 14C56 -4 34 -4 20 -12Z',
  fill: C.shirt,
};

const vest = () =>
  merged(
    [
      {
        d: 'M-33 -6H-18Q-16 12 0 12Q16 12 18 -6H33L36 34Q46 40 45 56L43 128Q42 134 36 134H-36Q-42 134 -43 128L-45 56Q-46 40 -36 34Z',
        fill: C.vest,
      },
    ],
    2.4,
  ) +
  merged([{ d: 'M-15 34H15V50H-15Z', fill: C.helmet }], 1.2) +
  [-28, 0, 28]
    .map((x) => merged([{ d: `M${x - 11.5} 72H${x + 11.5}V116Q${x} 122 ${x - 11.5} 116Z`, fill: C.pouch }], 1.6))
    .join('') +
  stroke('M-38 84H-18M-10 84H10M18 84H38', C.line, 2);

const hips = () =>
  merged([{ d: 'M-50 140H50L54 400H-54Z', fill: C.shirtShade }]) +
  merged([{ d: 'M-51 138H51V152H-51Z', fill: C.helmetShade }], 2.4);

const neck = () => merged([{ d: 'M-15 -40H15V-6Q0 6 -15 -6Z', fill: C.skinShade }], 2.4);

/**
 * For the front view; `headSide` places its one eye itself.
 */
export const EYES: readonly [Point, Point] = [
  [-16, -66],
  [16, -66],
];

const CALM = 'M-7 -38Q0 -35 7 -38';

const headFront = (mouth: string) =>
  merged([
    { d: 'M-37 -70Q-45 -74 -45 -63Q-43 -50 -34 -51Z', fill: C.skin },
    { d: 'M37 -70Q45 -74 45 -63Q43 -50 34 -51Z', fill: C.skin },
    { d: 'M-34 -84H34V-56C34 -38 18 -24 0 -24C-18 -24 -34 -38 -34 -56Z', fill: C.skin },
  ]) +
  stroke('M-34 -60Q-30 -34 -12 -27M34 -60Q30 -34 12 -27', C.helmetShade, 4) +
  stroke(mouth, C.line, 2.6) +
  merged([{ d: 'M-32 -75H32Q33 -55 20 -55Q8 -55 4 -63H-4Q-8 -55 -20 -55Q-33 -55 -32 -75Z', fill: C.lens }], 2.4) +
  EYES.map(([x, y]) => `<circle cx="${x}" cy="${y}" r="3.8" fill="${C.line}"/>`).join('') +
  merged([
    {
      d: 'M-42 -74C-46 -108 -24 -124 0 -124C24 -124 46 -108 42 -74Q41 -70 36 -72Q30 -80 0 -80Q-30 -80 -36 -72Q-41 -70 -42 -74Z',
      fill: C.helmet,
    },
  ]) +
  merged([{ d: 'M-8 -104H8L6 -88H-6Z', fill: C.helmetShade }], 1.4);

/** Looking to the viewer's right. */
const headSide = () =>
  merged([
    {
      d: 'M-26 -84H30L33 -66L42 -52Q42 -48 35 -48L35 -42Q37 -38 34 -35Q34 -25 22 -25Q6 -25 -4 -38L-26 -46Z',
      fill: C.skin,
    },
  ]) +
  stroke('M24 -39H34', C.line, 2.6) +
  stroke('M-6 -60Q-2 -36 16 -26', C.helmetShade, 4) +
  merged([{ d: 'M-14 -70Q-16 -80 -6 -78Q2 -76 -2 -66Q-4 -56 -10 -57Q-15 -60 -14 -70Z', fill: C.skin }], 2) +
  merged([{ d: 'M8 -75H37Q39 -56 28 -56Q14 -56 12 -66L-2 -70V-75Z', fill: C.lens }], 2.4) +
  `<circle cx="28" cy="-66" r="3.8" fill="${C.line}"/>` +
  merged([
    {
      d: 'M-42 -62C-50 -104 -26 -124 2 -124C28 -124 44 -106 43 -80Q42 -76 36 -77L4 -80Q-4 -80 -8 -74L-16 -62Q-20 -56 -30 -56Q-41 -56 -42 -62Z',
      fill: C.helmet,
    },
  ]);

/**
 * Degrees clockwise from the viewer's right, as y grows downward. A forearm that points straight
 * up gives -90, and the 90 added in `gloved` makes that 0, which is fingers up.
 */
const heading = ({ elbow, wrist }: Arm) => (Math.atan2(wrist[1] - elbow[1], wrist[0] - elbow[0]) * 180) / Math.PI;

const CUFF = 15;

function gloved(arm: Arm, side: Side): string {
  if (!arm.hand) return '';
  // The cuff keeps to this angle even where `turn` bends the hand away from the forearm.
  const along = heading(arm);
  // The drawings are right hands, so a left hand is flipped. `mirror` reverses the choice: a
  // mirrored left hand is used as drawn.
  const flip = (side === 'left') !== (arm.mirror ?? false);
  return (
    place(merged([{ d: `M${-CUFF} -14.5H-4V14.5H${-CUFF}Z`, fill: C.vest }], 2.4), arm.wrist, along) +
    place(HANDS[arm.hand], arm.wrist, arm.turn ?? along + 90, flip ? -HAND_SCALE : HAND_SCALE, HAND_SCALE)
  );
}

/**
 * Half widths. The sleeve narrows from shoulder to wrist, and both limbs use `ELBOW`, so that they
 * meet at the same width.
 */
const [UPPER, ELBOW, WRIST] = [19, 16, 13];
const upper = (arm: Arm, side: Side) => limb(SHOULDER[side], arm.elbow, UPPER, ELBOW, C.shirt);
const lower = (arm: Arm) => limb(arm.elbow, arm.wrist, ELBOW, WRIST, C.shirt);

/** Where the forearm leaves the upper arm there is no outline; bent back over it, it leaves a fold in the sleeve. */
function forearmInFront(arm: Arm, side: Side): string {
  const [[sx, sy], [ex, ey], [wx, wy]] = [SHOULDER[side], arm.elbow, arm.wrist];
  // A patch without outline, over the 35% of the upper arm next to the elbow, hides the forearm's
  // line there. It widens to 16 + 3 * 0.35 = 17.05, just as the upper arm does.
  const part = 0.35;
  const joint = limb(
    arm.elbow,
    [ex + (sx - ex) * part, ey + (sy - ey) * part],
    ELBOW,
    ELBOW + (UPPER - ELBOW) * part,
    C.shirt,
  );
  const length = Math.hypot(wx - ex, wy - ey);
  // Which side of the forearm the shoulder lies on, as 1 or -1, so that `edge` runs along that
  // side.
  const inner = Math.sign((wx - ex) * (sy - ey) - (wy - ey) * (sx - ex));
  // Goes from the elbow at 0 to the wrist at 1. It divides by `length`, so the two points have to
  // differ.
  const edge = (t: number): Point => {
    const r = (inner * (ELBOW + (WRIST - ELBOW) * t + 1.5)) / length;
    return [ex + (wx - ex) * t - (wy - ey) * r, ey + (wy - ey) * t + (wx - ex) * r];
  };
  // True when the elbow is bent to less than a right angle.
  const bentBack = (wx - ex) * (sx - ex) + (wy - ey) * (sy - ey) > 0;
  // Ends 15 units short of the wrist, where the cuff begins: on a forearm 60 long, at 0.75.
  const fold = bentBack ? stroke(path([edge(0.22), edge(1 - CUFF / length)]), C.line, 3) : '';
  return merged([lower(arm)]) + area(joint.d, joint.fill) + fold;
}

export type Pose = {
  right?: Arm;
  left?: Arm;
  /** The head looks to the viewer's right. */
  side?: boolean;
  /**
   * Path data for the front view; a head turned to the side ignores it.
   */
  mouth?: string;
  /** What is held: it lies on the chest, under the hands. */
  held?: string;
};

export function figure({ right = RESTING.right, left = RESTING.left, side = false, mouth = CALM, held = '' }: Pose) {
  const arms = [
    ['right', right],
    ['left', left],
  ] as const;
  const before = arms.filter(([, arm]) => arm.front === 'forearm');
  const beside = arms.filter(([, arm]) => arm.front !== 'forearm');
  return [
    merged([TORSO, ...arms.map(([s, arm]) => upper(arm, s)), ...beside.map(([, arm]) => lower(arm))]),
    hips(),
    neck(),
    vest(),
    ...beside.map(([s, arm]) => (arm.front ? '' : gloved(arm, s))),
    side ? headSide() : headFront(mouth),
    held,
    ...beside.map(([s, arm]) => (arm.front ? gloved(arm, s) : '')),
    ...before.map(([s, arm]) => forearmInFront(arm, s) + gloved(arm, s)),
  ].join('');
}
