/*
 * Draws each squad formation from above, out of a list of players with a place and a heading.
 * `formationPictures` makes one named picture of each squad: first the watched sectors, then the
 * arrow of march, then the bodies, so that no sector tints a player. The squads advance up the
 * picture, with x to the right and y down.
 */
import type { FormationId } from '#/tools/cards/signals';
import { arrow, via } from './marks';
import type { Frame, Picture } from './poses';
import { area, COLORS, merged, type Point, place } from './shapes';

const C = COLORS;
const FRAME: Frame = [-200, -150, 400];

/** A player from above, who faces `turn` degrees clockwise from up. */
interface Player {
  at: Point;
  turn?: number;
  leader?: boolean;
  /** The leader amid the others watches no sector of his own. */
  idle?: boolean;
}

const sector = ({ at, turn, idle }: Player) =>
  idle ? '' : place(area('M0 -6L-26 -48Q0 -62 26 -48Z', C.motion, 'opacity="0.35"'), at, turn);

/**
 * Drawn facing up and then turned as a whole. The head comes last, so that it covers arms and
 * shoulders.
 */
const body = ({ at, turn, leader }: Player) =>
  place(
    merged([{ d: 'M5 -8V-36', width: 4.5, fill: C.prop }], 2.4) +
      merged([{ d: 'M-19 1L-12 -12L3 -20M19 1L15 -8L6 -14', width: 9, fill: C.shirt }], 2.4) +
      merged([{ d: 'M-22 0Q-22 -9 -10 -9H10Q22 -9 22 0Q22 10 10 10H-10Q-22 10 -22 0Z', fill: C.shirt }], 2.4) +
      merged([{ d: 'M0 -14a13 13 0 1 1 -0.1 0Z', fill: leader ? C.glove : C.helmet }], 2.4),
    at,
    turn,
  );

/**
 * Negative turns look left. The column's last pair has 190 and 170, so each looks back and 10
 * degrees outward.
 */
const SQUADS: Record<FormationId, Player[]> = {
  wedge: [
    { at: [0, -72], leader: true },
    { at: [-59, -16], turn: -30 },
    { at: [59, -16], turn: 30 },
    { at: [-118, 40], turn: -140 },
    { at: [118, 40], turn: 140 },
  ],
  line: [
    { at: [-132, 24], turn: -70 },
    { at: [-66, 24] },
    { at: [0, 24], leader: true },
    { at: [66, 24] },
    { at: [132, 24], turn: 70 },
  ],
  single_file: [
    { at: [0, -88] },
    { at: [0, -44], turn: -60 },
    { at: [0, 0], turn: 60 },
    { at: [0, 44], turn: -60 },
    { at: [0, 88], turn: 180 },
  ],
  column: [
    { at: [-46, -72], turn: -60 },
    { at: [46, -72], turn: 60 },
    { at: [-46, 0], turn: -90 },
    { at: [46, 0], turn: 90 },
    { at: [-46, 72], turn: 190 },
    { at: [46, 72], turn: 170 },
  ],
  rally: [
    { at: [0, 0], leader: true, idle: true },
    { at: [0, -74] },
    { at: [74, 0], turn: 90 },
    { at: [0, 74], turn: 180 },
    { at: [-74, 0], turn: -90 },
  ],
};

const march = arrow(via(-164, -60, -164, -122), { width: 9 });

/**
 * A rally marches nowhere and gets no arrow. The name, such as `wedge_formation`, also becomes the
 * picture's file name.
 */
export const formationPictures = () =>
  Object.entries(SQUADS).map(([id, squad]): [string, Picture] => [
    `${id}_formation`,
    { frame: FRAME, svg: squad.map(sector).join('') + (id === 'rally' ? '' : march) + squad.map(body).join('') },
  ]);
