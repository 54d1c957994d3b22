/*
 * Turns a table of hand-placed poses into one SVG string for each signal. A scene gives joints and
 * hands for `figure` to draw, plus optional markup that is painted before or after the body. The
 * path strings and fragments ahead of the table are built once, when the module loads, and
 * `signalPictures` then joins the layers. Everything shares one coordinate system with y growing
 * downwards, in which elbows under `right` have a negative x and those under `left` a positive
 * one. Nothing ties a prop or an arrow to the hand it belongs to except matching numbers, so move
 * them together.
 */
import type { Signal } from '#/tools/cards/signals';
import { EYES, figure, HAND_SCALE, type Pose } from './figure';
import { RING } from './hands';
import { arc, arrow, burst, circling, person, prop, symbol, via } from './marks';
import { area, COLORS, merged, type Piece, type Point, place, rod, stroke } from './shapes';

const C = COLORS;

/** Left edge, upper edge and width of what is shown; every picture is 4 by 3. */
export type Frame = readonly [x: number, y: number, width: number];
/**
 * Nothing here cuts `svg` to `frame`. The pillar in `around`, for one, runs down to y 220 while
 * its frame ends at 134.5, so whoever shows the picture has to crop it.
 */
export type Picture = { frame: Frame; svg: string };

/**
 * SVG paints in document order, so `behind` is covered by the body and `over` covers it. An object
 * in the hands goes into `held` instead, which is part of the pose, because `figure` has to fit it
 * in between body and hands.
 */
type Scene = Pose & { frame: Frame; behind?: string; over?: string };

/**
 * The height is three quarters of the width: 300 wide is 225 high, so this shows x from -150 to
 * 150 and y from -134 to 91.
 */
const NEAR: Frame = [-150, -134, 300];
/**
 * Ends at x 122, which leaves the spare room on the left, beside the `right` arm.
 */
const BESIDE: Frame = [-222, -134, 344];
const FAR_BESIDE: Frame = [-266, -140, 366];
/**
 * Reaches x 236, for side views with something held out to the right.
 */
const AHEAD: Frame = [-120, -140, 356];
/**
 * Even on both sides, -220 to 220, for scenes that use both arms.
 */
const WIDE: Frame = [-220, -140, 440];

/**
 * An SVG arc that ends where it starts is not drawn, so the circle stops 0.1 short and Z closes
 * the gap. It hangs below its starting point: from y -26 with radius 17 it reaches y 8, where the
 * stem begins.
 */
const VENUS = 'M0 -26a17 17 0 1 1 -0.1 0ZM0 8V34M-12 21H12';
const MARS = 'M-6 -10a17 17 0 1 1 -0.1 0ZM7 -6L24 -24M6 -25H25V-6';
const CHEVRONS = 'M-20 -8L0 -22L20 -8M-20 10L0 -4L20 10M-20 28L0 14L20 28';
/**
 * Centred on the origin, so `symbol` puts its middle exactly on the given point. At the default
 * (108, -88), with strokes 8 wide, it reaches x 142 and y -122, just inside `NEAR`.
 */
const RETICLE = 'M0 -20a20 20 0 1 1 -0.1 0ZM0 -30V-12M0 12V30M-30 0H-12M12 0H30';
/**
 * The control points at y -32 and 32 pull the lids only half as far, to -16 and 16.
 */
const EYE = 'M-30 0Q0 -32 30 0Q0 32 -30 0ZM0 -4a4 4 0 1 1 -0.1 0Z';
const RECEIVED =
  'M-20 -24H20Q30 -24 30 -14V10Q30 20 20 20H2L-14 34V20H-20Q-30 20 -30 10V-14Q-30 -24 -20 -24ZM-11 -3L-3 6L12 -10';
/**
 * Meant to be filled, not stroked. The toes end 0.1 to the right of their start with the same
 * sweep flag as the other circles, which puts each toe above its starting point instead of below.
 */
const PAW =
  'M0 2C10 2 18 12 18 20C18 28 8 28 0 25C-8 28 -18 28 -18 20C-18 12 -10 2 0 2ZM-22 8a6 8 0 1 1 .1 0ZM22 8a6 8 0 1 1 .1 0ZM-8 -4a6 9 0 1 1 .1 0ZM9 -4a6 9 0 1 1 .1 0Z';
/**
 * Already in picture coordinates, so it is not placed. The overlapping circles all turn the same
 * way, and the default fill rule therefore joins them into one cloud without holes. The lowest
 * reaches y 80, and the can in `gas`, whose top is at y 74, is painted over it.
 */
const SMOKE =
  'M112 52a14 14 0 1 1 -0.1 0ZM122 26a18 18 0 1 1 -0.1 0ZM104 4a20 20 0 1 1 -0.1 0ZM126 -20a24 24 0 1 1 -0.1 0ZM98 -42a24 24 0 1 1 -0.1 0ZM128 -66a26 26 0 1 1 -0.1 0ZM92 -84a26 26 0 1 1 -0.1 0ZM120 -106a24 24 0 1 1 -0.1 0Z';

/**
 * Drawn around its own origin and moved by `place`: the muzzle at x 150 lands at 174 in the
 * `rifle` scene.
 */
const RIFLE =
  'M-64 -14L-20 -18V-26H40V-18H104V-12H150V-5H104V4H58L62 40L46 43L38 6H24L16 30H0L4 6L-20 4L-58 18L-64 16Z';
const SHOTGUN = 'M-64 0L-12 -18H164V-9H154V0H152V6H92V-2H34L28 6L12 8L-58 24L-64 22Z';
/**
 * The barrel ends at x 170 between y -12 and -4. Placed at (30, 76) that becomes x 200 and y 64 to
 * 72, which is why the burst in `automatic` sits at (206, 68). Move one and the other must follow.
 */
const MACHINE_GUN =
  'M-74 -14H-20L-14 -22H70V-16H112V-12H170V-4H118L132 34H124L108 -2H74V8H66V44H18V10H10L4 32H-14L-8 8L-20 6L-74 14Z';
/**
 * A `Piece` and not a plain path, because only `width` makes `merged` stroke the line instead of
 * filling it. The rim runs from y 6 to 138, so its centre is (0, 72), the same as that of the
 * arrow's arc in `vehicle`.
 */
const WHEEL: Piece = { d: 'M0 6a66 66 0 1 1 -0.1 0ZM-66 76H66M0 76V140', width: 11, fill: C.prop };
/**
 * Fits the frame that `window` draws from (-238, -100) to (-158, -10): 8 units remain along each
 * edge and between the panes.
 */
const PANES = 'M-230 -92H-202V-59H-230ZM-194 -92H-166V-59H-194ZM-230 -51H-202V-18H-230ZM-194 -51H-166V-18H-194Z';
/**
 * The order matters: the lines lie on the body, and the top piece comes last to cover the body's
 * upper edge. `ammo` shifts it by -110, the x of the wrist, and paints it behind the fist.
 */
const magazine =
  prop('M-42 -102L-8 -110Q0 -56 34 -6L4 14Q-34 -38 -42 -102Z') +
  stroke('M-31 -92Q-22 -42 6 -4M-18 -95Q-9 -48 20 -10', C.line, 2.4) +
  merged([{ d: 'M-46 -111L-7 -120L-5 -108L-43 -99Z', fill: C.lens }], 2.4);

/**
 * Both halves come from one call so that they share an ellipse. `around` paints the far half, then
 * the pillar, then the figure and the near half. The centre, x -190, is the middle of the pillar's
 * front, which spans -216 to -164.
 */
const aroundPillar = circling([-190, 56], 60, 20);
/**
 * Shares its x, -86, with the wrist in `rally` and lies 100 units above it.
 */
const overHead = circling([-86, -196], 62, 18);

const [[eyeX, eyeY]] = EYES;
/**
 * Works backwards from where the ring must end up to where the wrist must be. With made-up
 * numbers, an eye at 20, a ring offset of 10 and a scale of 0.5 put the wrist at 15. The offset is
 * neither turned nor mirrored, so this fits only a hand with `turn: 0` and no `mirror`, as in
 * `sniper`.
 */
const RING_AT_EYE: Point = [eyeX - RING[0] * HAND_SCALE, eyeY - RING[1] * HAND_SCALE];

/**
 * The `Record` type makes a missing or misspelt id a type error, and the order of the keys is the
 * order of the pictures. In `there`, the small circle is drawn against the direction of the pin's
 * outline, and that is what leaves it open as a hole. With the same sweep flag as the outline it
 * would be filled in.
 */
const SCENES: Record<Signal['id'], Scene> = {
  adult: {
    frame: FAR_BESIDE,
    right: { elbow: [-106, -20], wrist: [-140, -84], hand: 'flat', turn: -90, mirror: true },
    behind: person(-200, -69, 1),
  },
  child: {
    frame: FAR_BESIDE,
    right: { elbow: [-96, 62], wrist: [-142, 28], hand: 'flat', turn: -90, mirror: true },
    behind: person(-200, 44, 0.72),
  },
  female: {
    frame: NEAR,
    right: { elbow: [-90, 82], wrist: [-30, 74], hand: 'cupped', turn: 62, mirror: true, front: 'forearm' },
    over: symbol(VENUS),
  },
  male: {
    frame: NEAR,
    right: { elbow: [-80, 88], wrist: [-4, 42], hand: 'chin', turn: 0, mirror: true, front: 'forearm' },
    over: symbol(MARS),
  },
  commander: {
    frame: NEAR,
    right: { elbow: [-84, 88], wrist: [2, 62], hand: 'threeFingers', turn: 78, mirror: true, front: 'forearm' },
    left: { elbow: [84, 72], wrist: [74, 142] },
    over: symbol(CHEVRONS),
  },
  sniper: {
    frame: NEAR,
    right: { elbow: [-94, 58], wrist: RING_AT_EYE, hand: 'ring', turn: 0, front: 'forearm' },
    over: symbol(RETICLE),
  },
  breacher: {
    frame: AHEAD,
    side: true,
    right: { elbow: [-88, 40], wrist: [-38, 62], hand: 'fist', turn: 160, front: 'forearm' },
    left: { elbow: [98, 22], wrist: [104, 60], hand: 'fist', turn: 180, front: 'hand' },
    held: prop('M-70 78H156V114H-70Z') + prop('M156 70H172V122H156Z'),
    over: burst([176, 96], 70, 5, 10, 28),
    behind: prop('M204 -110H226V140H204Z'),
  },
  suspect: {
    frame: [-240, -134, 340],
    right: { elbow: [-98, 50], wrist: [-122, -6], hand: 'thumbUp', turn: -90, mirror: true },
    behind: person(-186, -100, 1, C.alert),
  },
  hostage: {
    frame: NEAR,
    mouth: 'M-5 -39Q0 -44 5 -39Q0 -34 -5 -39Z',
    right: { elbow: [-92, 74], wrist: [6, 46], hand: 'grasping', turn: 2, mirror: true, front: 'forearm' },
    behind: person(74, -112, 1.15, C.alert),
  },
  dog: {
    frame: BESIDE,
    right: { elbow: [-98, 48], wrist: [-106, -8], hand: 'dog', turn: 0, mirror: true },
    over: place(area(PAW, C.ghost), [86, -96]),
  },
  me: {
    frame: NEAR,
    right: { elbow: [-106, 72], wrist: [-80, 40], hand: 'pointing', turn: 84, mirror: true, front: 'forearm' },
    over: burst([8, 34], 60, 3, 6, 20),
  },
  you: {
    frame: [-72, -146, 392],
    side: true,
    left: { elbow: [104, 10], wrist: [140, 0], hand: 'pointing', turn: 90 },
    behind: person(272, -100, 1),
  },

  automatic: {
    frame: AHEAD,
    side: true,
    right: { elbow: [-92, 52], wrist: [-30, 78], hand: 'fist', turn: 70, front: 'forearm' },
    left: { elbow: [102, 4], wrist: [94, 46], hand: 'fist', turn: 184, front: 'hand' },
    held: place(prop(MACHINE_GUN), [30, 76]),
    over: burst([206, 68], 60, 5, 8, 24),
  },
  pistol: {
    frame: [-240, -134, 340],
    right: { elbow: [-98, 44], wrist: [-108, -24], hand: 'pistol', turn: -90 },
  },
  rifle: {
    frame: AHEAD,
    side: true,
    right: { elbow: [-100, 44], wrist: [-18, 40], hand: 'fist', turn: 60, front: 'forearm' },
    left: { elbow: [96, 70], wrist: [112, 36], hand: 'fist', turn: 0, front: 'hand' },
    held: place(prop(RIFLE), [24, -2]),
  },
  shotgun: {
    frame: AHEAD,
    side: true,
    right: { elbow: [-100, 54], wrist: [-24, 44], hand: 'fist', turn: 60, front: 'forearm' },
    left: { elbow: [96, 76], wrist: [134, 44], hand: 'fist', turn: 0, front: 'hand' },
    held: place(prop(SHOTGUN), [24, 4]),
    over: arrow(via(96, 70, 176, 70), { both: true }),
  },

  vehicle: {
    frame: NEAR,
    right: { elbow: [-104, 62], wrist: [-72, 92], hand: 'fist', turn: 14, front: 'forearm' },
    left: { elbow: [104, 62], wrist: [72, 92], hand: 'fist', turn: -14, front: 'forearm' },
    held: merged([WHEEL], 2.4),
    over: arrow(arc([0, 72], 42, 42, -140, -40), { both: true }),
  },
  door: {
    frame: FAR_BESIDE,
    right: { elbow: [-100, 40], wrist: [-120, -10], hand: 'pointing', turn: -40 },
    behind:
      prop('M-236 -104H-156V220H-236Z') +
      prop('M-226 -92H-166V0H-226ZM-226 16H-166V220H-226Z', 1.6) +
      arrow(via(-252, 110, -252, -122, -140, -122, -140, -80)),
  },
  window: {
    frame: FAR_BESIDE,
    right: { elbow: [-100, 40], wrist: [-120, -4], hand: 'pointing', turn: -36 },
    behind:
      prop('M-238 -100H-158V-10H-238Z') +
      merged([{ d: PANES, fill: C.lens }], 1.6) +
      arrow(via(-150, 8, -254, 8, -254, -118, -140, -118, -140, -80)),
  },
  around: {
    frame: FAR_BESIDE,
    right: { elbow: [-110, -34], wrist: [-166, -82], hand: 'pointing', turn: 186 },
    behind:
      aroundPillar.far +
      prop('M-216 24H-164V220H-216Z') +
      prop('M-216 24L-204 10H-152L-164 24ZM-164 24L-152 10V220H-164Z', 1.6),
    over: aroundPillar.near,
  },

  ammo: {
    frame: BESIDE,
    right: { elbow: [-96, 62], wrist: [-110, 16], hand: 'fist', turn: 0 },
    behind: place(magazine, [-110, 0]),
  },
  cover: {
    frame: [-190, -190, 340],
    right: { elbow: [-112, -40], wrist: [-66, -122], hand: 'flat', turn: 90, front: 'forearm' },
    over: arrow(via(0, -180, 0, -150)),
  },
  down: {
    frame: WIDE,
    right: { elbow: [-88, 46], wrist: [-110, 10], hand: 'flat', turn: -90, mirror: true },
    left: { elbow: [88, 46], wrist: [110, 10], hand: 'flat', turn: 90, mirror: true },
    over: arrow(via(-160, 44, -160, 120)) + arrow(via(160, 44, 160, 120)),
  },
  enter: {
    frame: [-90, -140, 356],
    side: true,
    left: { elbow: [102, 24], wrist: [144, 18], hand: 'flat', turn: 90, mirror: true },
    behind: prop('M150 -124H262V240H150Z') + area('M164 -110H248V240H164Z', C.line),
    over: arrow(via(176, -24, 226, -24)),
  },
  go: {
    frame: [-90, -160, 370],
    side: true,
    left: { elbow: [106, 2], wrist: [156, -10], hand: 'flat', mirror: true },
    over: arrow(arc([30, 10], 150, 140, -98, -28)),
  },
  silence: {
    frame: NEAR,
    right: { elbow: [-84, 72], wrist: [-21, 46], hand: 'pointing', turn: 0, front: 'forearm' },
  },
  stop: {
    frame: [-196, -192, 350],
    right: { elbow: [-98, -26], wrist: [-92, -76], hand: 'open' },
  },
  watch: {
    frame: NEAR,
    right: { elbow: [-84, 72], wrist: [-12, 43], hand: 'twoFingers', turn: 0, front: 'forearm' },
    over: symbol(EYE, [106, -90]),
  },
  there: {
    frame: [-90, -140, 380],
    side: true,
    left: { elbow: [104, 4], wrist: [146, -18], hand: 'pointing' },
    over: area('M258 -20Q230 -60 230 -82A28 28 0 0 1 286 -82Q286 -60 258 -20ZM258 -93a11 11 0 1 0 .1 0Z', C.ghost),
  },
  hurry: {
    frame: BESIDE,
    right: { elbow: [-104, 40], wrist: [-100, -20], hand: 'fist' },
    over: arrow(via(-166, -104, -166, 20), { both: true }),
  },
  disregard: {
    frame: [-200, -230, 400],
    right: { elbow: [-86, -70], wrist: [10, -140], hand: 'open', front: 'forearm' },
    left: { elbow: [86, -70], wrist: [-10, -140], hand: 'open', front: 'forearm' },
    over:
      arrow(arc([0, -70], 166, 144, -160, -125), { both: true }) +
      arrow(arc([0, -70], 166, 144, -20, -55), { both: true }),
  },
  unable: {
    frame: [-224, -140, 448],
    mouth: 'M-7 -36H7',
    right: { elbow: [-84, 66], wrist: [-116, 20], hand: 'cupped', turn: -80 },
    left: { elbow: [84, 66], wrist: [116, 20], hand: 'cupped', turn: 80 },
    over: place(stroke('M-20 -20L20 20M20 -20L-20 20', C.ghost, 11), [164, -92]),
  },
  hear: {
    frame: [-190, -134, 300],
    right: { elbow: [-108, 44], wrist: [-84, -20], hand: 'cupped', turn: 4 },
    over: [30, 48, 66].map((r) => merged([rod(arc([-112, -64], r, r, 150, 210), 6, C.motion)], 2)).join(''),
  },
  message: {
    frame: BESIDE,
    right: { elbow: [-98, 50], wrist: [-110, -6], hand: 'thumbUp', turn: -90 },
    over: symbol(RECEIVED, [85, -98]),
  },
  gas: {
    frame: [-138, -134, 300],
    right: { elbow: [-100, 54], wrist: [-50, -4], hand: 'back', turn: 76, mirror: true, front: 'forearm' },
    behind: area(SMOKE, C.ghost) + prop('M100 74H126V130H100Z'),
  },

  wedge: {
    frame: WIDE,
    right: { elbow: [-92, 60], wrist: [-128, 100], hand: 'open' },
    left: { elbow: [92, 60], wrist: [128, 100], hand: 'open' },
  },
  line: {
    frame: [-244, -160, 488],
    right: { elbow: [-100, 12], wrist: [-138, 10], hand: 'flat', mirror: true },
    left: { elbow: [100, 12], wrist: [138, 10], hand: 'flat', mirror: true },
  },
  single_file: {
    frame: BESIDE,
    right: { elbow: [-104, 40], wrist: [-104, -20], hand: 'flat', turn: 0 },
    over: arrow(via(-160, -90, -160, 0)),
  },
  column: {
    frame: WIDE,
    right: { elbow: [-108, 30], wrist: [-110, -26], hand: 'flat', turn: 0 },
    left: { elbow: [108, 30], wrist: [110, -26], hand: 'flat', turn: 0 },
    over: arrow(via(-170, -90, -170, 0)) + arrow(via(170, -90, 170, 0)),
  },
  rally: {
    frame: [-210, -236, 380],
    right: { elbow: [-98, -30], wrist: [-86, -96], hand: 'pointing', turn: 0 },
    behind: overHead.far,
    over: overHead.near,
  },
};

/**
 * Whatever remains after taking out `frame`, `behind` and `over` is the pose for `figure`. The
 * empty defaults matter: without them a scene that lacks a layer would get the word "undefined" in
 * its markup.
 */
export const signalPictures = () =>
  Object.entries(SCENES).map(([id, { frame, behind = '', over = '', ...pose }]): [string, Picture] => [
    id,
    { frame, svg: behind + figure(pose) + over },
  ]);
