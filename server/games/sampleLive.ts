/*
 * Provides the made-up part of the running game: zones on the quarry, ten players and where each
 * of them is at a given moment. Everything is laid out in metres east and north of the quarry's
 * middle and turned into degrees by `place`. Positions depend on the id and the time alone, so no
 * state has to be kept.
 */
import { QUARRY_POSITION } from './sampleFields';

const METRES_PER_DEGREE = 111_195;

/** The place that lies so many metres from the middle of the quarry. */
function place(east: number, north: number): [lat: number, lng: number] {
  const { lat, lng } = QUARRY_POSITION;
  // Degrees of longitude get narrower away from the equator, hence the cosine. At this latitude it
  // is about 0.768, so 100 m north are 0.0009 degrees but 100 m east are 0.00117.
  return [lat + north / METRES_PER_DEGREE, lng + east / (METRES_PER_DEGREE * Math.cos((lat * Math.PI) / 180))];
}

export const QUARRY_ZONES = [
  { kind: 'safe', points: [place(-270, -130), place(-170, -130), place(-170, -50), place(-270, -50)] },
  { kind: 'objective', points: [place(-45, -30), place(40, -40), place(55, 35), place(-30, 45)] },
  { kind: 'restricted', points: [place(150, 50), place(260, 30), place(270, 130), place(170, 140)] },
];

/** Those of the running game who have no account. */
export const MADE_UP_PLAYERS = [
  { user_id: 1, callsign: 'BADGER', name: 'Marta Soler', role: 'assault' },
  { user_id: 2, callsign: 'CINDER', name: 'Tomas Berg', role: 'support' },
  { user_id: 3, callsign: 'DRIFT', name: 'Aiko Mori', role: 'sniper' },
  { user_id: 4, callsign: 'EMBER', name: 'Luis Prado', role: 'medic' },
  { user_id: 5, callsign: 'FLINT', name: 'Nora Quist', role: 'assault' },
  { user_id: 6, callsign: 'GALE', name: 'Piotr Lis', role: 'dmr' },
  { user_id: 7, callsign: null, name: 'Ines Vidal', role: 'assault' },
  { user_id: 8, callsign: 'JACKAL', name: 'Omar Haddad', role: 'support' },
  { user_id: 9, callsign: 'KITE', name: 'Elsa Ranta', role: 'medic' },
  { user_id: 10, callsign: 'LYNX', name: 'Jon Arrieta', role: 'assault' },
];

/** Each runs a round of their own, every other one against the clock. */
export function madeUpPlace(userId: number, now: number): { lat: number; lng: number } {
  // Player 1 takes 162 seconds for a round and player 10 takes 270, so they drift apart.
  const roundMs = (150 + 12 * userId) * 1000;
  // The id also shifts the starting angle. Odd ids add to it and run counterclockwise, even ids
  // the other way.
  const angle = userId + (userId % 2 ? 1 : -1) * 2 * Math.PI * (now / roundMs);
  // The middle of the round: player 1 circles 135 m west of the quarry's middle, player 10 as far
  // east of it.
  const [east, north] = [(userId - 5.5) * 30, ((userId % 3) - 1) * 45];
  const [lat, lng] = place(east + 90 * Math.cos(angle), north + 60 * Math.sin(angle));
  return { lat, lng };
}
