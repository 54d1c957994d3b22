/** Every figure's clips, under the names by which the app plays them. */
import type { Repertoire } from './bake';
import type { Bearing } from './bearings';
import { aboutTurn, handsUp, idle, salute, taunt } from './gestures';
import { death, hitInTheChest, hitInTheGroin, hitInTheHead, hitInTheLeg } from './reactions';
import { crawlUp, pushUp, sitUp } from './rising';
import { charge, fallForward, flinch, hammerBlow, haymaker, headbutt, limp, lurk, shamble } from './undead';

/**
 * The part both repertoires share. Walk, run, fire and reload come ready-made with the bearing,
 * while idle, turn and salute are built from it here.
 */
const drill = (bearing: Bearing): Repertoire => ({
  idle: idle(bearing),
  walk: bearing.walk,
  run: bearing.run,
  turn: aboutTurn(bearing),
  fire: bearing.fire,
  reload: bearing.reload,
  salute: salute(bearing),
});

/**
 * Leaves out the leg hits, which `playerClips` adds for itself; `extraClips` has none.
 */
const hits = (bearing: Bearing): Repertoire => ({
  hit_chest: hitInTheChest(bearing),
  hit_head: hitInTheHead(bearing),
  hit_groin: hitInTheGroin(bearing),
  death: death(bearing),
});

export const playerClips = (bearing: Bearing): Repertoire => ({
  ...drill(bearing),
  ...hits(bearing),
  hit_leg_l: hitInTheLeg(bearing, 'L'),
  hit_leg_r: hitInTheLeg(bearing, 'R'),
  taunt: taunt(bearing),
});

export const extraClips = (bearing: Bearing): Repertoire => ({
  ...drill(bearing),
  hands: handsUp(bearing),
  ...hits(bearing),
});

/**
 * These motions take no bearing, so they are used as they stand. The app plays them by these exact
 * names, spaces, capitals and brackets included, so a tidied key would no longer match its clip.
 */
export const ZOMBIE_CLIPS: Repertoire = {
  'zombie idle (2)': lurk,
  walking: shamble,
  'walking (2)': limp,
  'zombie running': charge,
  'zombie headbutt': headbutt,
  'zombie punching': haymaker,
  'zombie punching (2)': hammerBlow,
  'zombie reaction hit': flinch,
  'zombie stand up': pushUp,
  'zombie stand up (2)': sitUp,
  'zombie stand up (3)': crawlUp,
  'Falling Forward Death': fallForward,
};
