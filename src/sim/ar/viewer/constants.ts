/** The floor that is assumed where none was found lies this far from the camera's height, in metres. */
export const FLOOR_DROP = -1.4;
export const FORCE_FLOOR_DIST_M = 2.5;

/** Without it the model stands at a fixed distance before the camera. */
export const USE_PLANE_ANCHOR: boolean = true;
export const USE_REVEAL_PRISM: boolean = true;
/** A steady look at the prism reveals the model, as a tap does. */
export const REVEAL_AUTO: boolean = false;

export const SCALE_MIN = 0.001;

export const STUDIO_PREF_KEY = 'halvorex.ar.studioMode';
/** Metres and degrees for each tick of a stick that is pushed all the way. */
export const STUDIO_MOVE_SPEED = 0.03;
export const STUDIO_ROT_SPEED = 2;
export const STUDIO_MOVE_MAX = 1.6;
export const STUDIO_MOVE_INVERT_X: boolean = false;
export const STUDIO_MOVE_INVERT_Z: boolean = false;

/** Where no sensor tilts the view, it looks down by this much to have the whole model in sight. */
export const STUDIO_PITCH_DEG = -14;

export const USE_STUDIO_ROOM: boolean = true;
const STUDIO_ROOM_FOOTPRINT_UNITS = 9.958;
const STUDIO_ROOM_HEIGHT_UNITS = 3.854;
const STUDIO_ROOM_TARGET_M = 4;
const STUDIO_ROOM_CEILING_M = 2.4;
export const STUDIO_ROOM_SCALE_H = STUDIO_ROOM_TARGET_M / STUDIO_ROOM_FOOTPRINT_UNITS;
export const STUDIO_ROOM_SCALE_V = STUDIO_ROOM_CEILING_M / STUDIO_ROOM_HEIGHT_UNITS;
/** The middle of its floor as x and z, in the model's units. */
export const STUDIO_ROOM_CENTER = [0.045, -0.429] as const;
export const STUDIO_ROOM_Y = -0.15;
/** The share of a subject's lift by which the floor follows it. */
export const STUDIO_FLOAT_FLOOR_K = 0.23;
export const STUDIO_ROOM_YAW = 0;

export const PORTAL_OPEN_MS = 900;
export const PORTAL_TRAVERSAL_MS = 4500;
export const PORTAL_HOLD_MS = PORTAL_TRAVERSAL_MS;
export const PORTAL_SHUT_MS = 1200;
export const PORTAL_CLOSE_MS = PORTAL_SHUT_MS;
export const PORTAL_SPIN_MS = 2000;
/** The mouth's radius for each metre of the creature. */
export const PORTAL_MOUTH_TO_CREATURE = 0.9;
export const PORTAL_FALLBACK_CREATURE_M = 1;
