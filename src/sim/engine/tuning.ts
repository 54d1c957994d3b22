/** The range's tuning: metres, degrees and m/s, unless a name or a comment says otherwise. */
import { conf } from '#/core/conf';
import { roundTo } from '#/core/math';
import type { Vec3 } from './vectors';

/** Each particle draws its own value from such a range. */
type Spread = [low: number, high: number];

const { challenges } = conf.sim;

/** Keeps a stepped setting free of binary dust. */
export const round = (value: number): number => roundTo(value, 3);

// Weapon and magazine
export const WEAPON_ENABLED = true;
export const WEAPON_ANIMATE = true;
export const WEAPON_FADE_MS = 350;
/** Magnifications of a replica's sight on a weapon that has no scope of its own. */
export const SIGHT_SCOPE_LEVELS: readonly number[] = [2, 4];
export const SHOT_VIBRATE_MS = 240;
export const ROUND_SIZE = 10;
export const RELOAD_DELAY_MS = 500;
export const SHOT_LOG_MAX = 50;
export const TAUNT_MISS_STREAK = 3;

// Camera pose and tracking
export const WEAPON_POSE_TAU_MS = 48;
export const WEAPON_POSE_DEADBAND_POS_M = 0.002;
export const WEAPON_POSE_DEADBAND_ROT_DEG = 0.05;
export const WEAPON_SETTLE_MS = 700;
export const TRACK_RECOVER_MS = 1200;
export const WARN_FLAT_DEG = 65;
export const WARN_FLAT_HYST = 12;
export const FLAT_SAMPLE_MS = 200;

// Where a shot starts
/** The muzzle on the screen: this far ahead, at this height of a view whose half angle has this tangent. */
export const ANCHOR = { fwdM: 0.5, ndcY: -1 / 3, tanHalfV: 7 / 13 };
export const ANCHOR_BELOW_M = -ANCHOR.ndcY * ANCHOR.fwdM * ANCHOR.tanHalfV;
/** From the camera down to the ground. */
export const floorDropForShotHeight = (muzzleM: number): number => muzzleM + ANCHOR_BELOW_M;
export const SHOOTER_H_DEFAULT = 1.45;
export const SHOOTER_H_MIN = 1.3;
export const SHOOTER_H_MAX = 1.7;
export const SHOOTER_H_STEP = 0.05;
/** From the feet of the shooter's figure. */
export const SHOOTER_MUZZLE: Vec3 = [0.08, 1.47, -0.52];
export const SHOOTER_MUZZLE_REF_M = SHOOTER_MUZZLE[1];
/** Until the field is anchored. */
export const SHOT_ORIGIN = SHOOTER_MUZZLE;

// The shooter's figure in the walk and drone views
export const SHOOTER_ENABLED = true;
export const SHOOTER_SCALE0 = 0.00986;
export const shooterScaleForHeight = (muzzleM: number): number => (SHOOTER_SCALE0 * muzzleM) / SHOOTER_MUZZLE_REF_M;
export const SHOOTER_YAW = 180;
export const SHOOTER_CLIP = 'Pistol Idle';

// Field and sky
export const FIELD_W = 100;
export const FIELD_D = 100;
export const FIELD_NEAR0 = 2.6;
export const FIELD_BACK0 = 6;
export const GRID_MARKS: readonly number[] = [0, 10, 20, 30, 40, 50, 60, 70, 80, 90, 100];
export const SKY_360_ENABLED = true;
export const SKY_360_YAW = 0;
/** The box that stands in for the sky picture. */
export const ENCL_W = 130;
export const ENCL_H = 60;
export const ENCL_L = 140;
export const ENV_ENABLED = false;
export const ENV_KEY = 'panoramas';
export const BB_TRACER_ENABLED = true;
/** Far larger than life, or it could not be seen. */
export const BB_RADIUS = 0.045;
export const TARGET_MARK_RADIUS = 0.02;

// Ranges of the settings
export const FPS_MIN = 250;
export const FPS_MAX = 500;
export const HOP_MIN = 0;
export const HOP_MAX = 100;
export const BB_WEIGHTS: readonly number[] = [0.2, 0.23, 0.25, 0.28, 0.3, 0.32, 0.36, 0.4, 0.43, 0.45, 0.46, 0.48];
export const ZERO_MIN = 5;
export const ZERO_MAX = 70;
export const ZERO_STEP = 5;
export const WIND_KMH_MIN = 0;
export const WIND_KMH_MAX = 40;
export const WIND_KMH_STEP = 1;
export const WIND_MPH_MIN = 0;
export const WIND_MPH_MAX = 25;
export const WIND_MPH_STEP = 1;

// Targets and their editor
export const TARGET_DIST_MIN = 5;
export const TARGET_DIST_MAX = 70;
export const TARGET_DIST_STEP = 1;
export const TARGET_DIST_DEFAULT = 25;
export const TARGET_LAT_MAX = 25;
export const TARGET_LAT_STEP = 1;
export const TARGET_LAT_DEFAULT = 0;
export const TARGET_BASE_MIN = 1;
export const TARGET_BASE_MAX = 8;
export const TARGET_BASE_STEP = 0.5;
export const TARGET_BASE_DEFAULT = 3;
export const TARGET_MAX = 8;
export const TARGET_MARKS_MAX = 40;
/** For a soldier without a skin, or with one that no model has. */
export const DEFAULT_HUMANOID_KEY = 'gen_airsofer__m4';
/** For the soldiers of the editor and of the patterns. */
export const LIST_HUMANOID_KEY = 'gen_airsofer__none';
export const MOTION_TICK_MS = 40;
export const FIGURE_DROP_DELAY_MS = 500;

// Walk view; speeds are per tick of a fully deflected stick
export const WALK_EYE_H = 1.7;
export const WALK_SPEED = 0.2;
export const WALK_ROT_SPEED = 2;
export const WALK_ROT_SIGN = -1;
export const WALK_PITCH_SPEED = 2;
export const WALK_PITCH_SIGN = 1;
export const WALK_PITCH_MIN = -85;
export const WALK_PITCH_MAX = 88;
export const WALK_INVERT_FWD = false;
export const WALK_INVERT_STRAFE = false;
export const WALK_REACH = 130;
export const WALK_GRID_STEP = 10;
export const WALK_BACK = 15;

// Drone view; speeds likewise
export const DRON_ALT_START = 14;
export const DRON_ALT_MIN = 0;
export const DRON_ALT_MAX = 30;
export const DRON_ALT_SPEED = 0.4;
export const DRON_MOVE_SPEED = 0.6;
export const DRON_YAW_SPEED = 2.2;
export const DRON_X_LIMIT = 55;
export const DRON_Z_MIN = -110;
export const DRON_Z_MAX = 15;
export const DRON_YAW_SIGN = 1;
export const DRON_FWD_SIGN = 1;
export const DRON_STRAFE_SIGN = 1;
export const DRON_ALT_SIGN = 1;
export const DRON_MAX_ARCS = 30;
export const ARC_COLORS = ['#d9a441', '#57f08a', '#3a9ad0', '#c579d6', '#e0663f', '#5bd6c2', '#e8e45b', '#8ef0b0'];

// Wind particles
export const WIND_PARTICLES_ENABLED = true;
export const WIND_BOX: Vec3 = [20, 12, 26];
export const WIND_BOX_UP = 2.5;
/** Per second. */
export const WIND_RATE: Spread = [77, 109];
export const WIND_MAX = 448;
/** Milliseconds. */
export const WIND_LIFETIME: Spread = [4500, 6000];
export const WIND_FALL: Spread = [-0.8, -0.35];
export const WIND_DRIFT_FACTOR = 0.28;
export const WIND_DRIFT_JITTER = 0.25;
export const WIND_BASE_SIZE = 0.035;
export const WIND_SCALE: Spread = [0.5, 1.2];
export const WIND_OPACITY = 0.9;
export const WIND_BLEND = 'Alpha';

// Ricochets
export const RICOCHET_ENABLED = true;
export const RICOCHET_MAX = 4;
export const RICOCHET_FADE_S = 0.1;
export const RICOCHET_JITTER_DEG = 6;
export const RICOCHET_MIN_SPEED = 0.6;
/** Drawn radius per metre of distance. */
export const RICOCHET_APPARENT = 0.0016;
export const RICOCHET_R_MIN = 0.005;
export const RICOCHET_R_MAX = 0.05;

// Balloons
export const POP_COUNT = 120;
export const POP_LIFE_MS = 1500;
export const POP_MAX = 3;
export const BALLOON_RESPAWN_MS = 1000;

// Zombies
export const ZOMBIE_RISE_STAGGER_MS = 1000;
export const ZOMBIE_RISE_JITTER_MS = 450;
export const ZOMBIE_REVEAL_WARM_MS = 140;
export const ZOMBIE_SPAWN_PRIME_MS = 50;
export const ZOMBIE_STANDUP_MS = 4000;
export const ZOMBIE_REPLACE_RISE_MS = 300;
export const ZOMBIE_DEATH_CLIPS = [{ name: 'Falling Forward Death', ms: 2542 }];
export const ZOMBIE_DEATH_TAIL_MS = 250;
export const ZOMBIE_WALK_AFTER_MS = challenges.zombie.walkAfterMs;
export const ZOMBIE_WALK_SPEED = challenges.zombie.walkSpeed;
export const ZOMBIE_RUN_SPEED = challenges.zombie.runSpeed;
export const ZOMBIE_ATTACK_DIST = challenges.zombie.attackDist;
export const ZOMBIE_MAX_MOVING = challenges.zombie.maxMoving;
export const ZOMBIE_TERMINAL_DIST = 3;
export const ZOMBIE_TERMINAL_SPEED = 0.8;
export const ZOMBIE_ATTACK_MS = 1600;
export const ZOMBIE_BEHAVIOR_TICK_MS = 150;
export const ZOMBIE_REACTION_CLIP = 'zombie reaction hit';
export const ZOMBIE_REACTION_MS = 1830;
export const ZOMBIE_IDLE_CLIP = 'zombie idle (2)';
export const ZOMBIE_IDLE_MS = 4000;
export const ZOMBIE_WALK_CLIPS = ['walking', 'walking (2)'];
export const ZOMBIE_RUN_CLIP = 'zombie running';
export const ZOMBIE_ATTACK_CLIPS = ['zombie headbutt', 'zombie punching', 'zombie punching (2)'];
export const ZOMBIE_FIRE_POS = { lateral: -7, dist: 12 };
export const ZOMBIE_FIRE_LIGHT = { color: '#FF7A1E', intensity: 900, attenStart: 2, attenEnd: 22 };
export const ZOMBIE_FIRE_FLAME = {
  sprite: 0.55,
  emission: [55, 75] as Spread,
  maxParticles: 64,
  lifetime: [500, 1000] as Spread,
  rise: [1.4, 2.6] as Spread,
  spread: 0.3,
  base: [0.28, 0.1, 0.28] as Vec3,
  colorHot: '#FFF0B0',
  colorMid: '#FF6A1A',
  colorEmber: '#7A1200',
};

// Soldiers
export const HUMANOID_IDLE_CLIP = 'idle';
export const HUMANOID_WALK_CLIP = 'walk';
export const HUMANOID_TURN_CLIP = 'turn';
export const TAUNT_CLIP = 'taunt';
export const TAUNT_MS = 3800;
export const SOLDIER_TURN_MS = 1000;
export const SOLDIER_PATROL_YAW = 90;
export const SOLDIER_BEHAVIOR_TICK_MS = 100;
export const SOLDIER_HIT_CLIP_MS: Partial<Record<string, number>> = {
  head: 2500,
  chest: 4042,
  groin: 2875,
  leg_l: 3000,
  leg_r: 3000,
};
export const SOLDIER_HIT_CLIP_FALLBACK_MS = 4042;
export const SOLDIER_DEATH_TAIL_MS = 300;
export const SOLDIER_DEMAT_MS = 450;
export const SAFE_STATIC_CHARACTERS = challenges.safeStaticCharacters;

// Props: how each model is drawn, and the box in which it stops shots. The models are built to these figures.
export const WALL_SCALE = 0.033;
export const WALL_ANCHOR_Y = 0.08;
export const WALL_HALF_W = 3.306435;
export const WALL_HEIGHT = 2.7112767;
export const WALL_BASE_Y = 0;
export const TANK_SCALE = 1;
export const TANK_ANCHOR_Y = 0.27;
export const TANK_YAW_SIDE = 90;
export const TANK_YAW_FRONT = 0;
export const TANK_OCC_HALF_W_SIDE = 3.15;
export const TANK_OCC_HALF_W_FRONT = 1.8;
export const TANK_OCC_HEIGHT = 3;
export const TRUCK_SCALE = 0.040123;
export const TRUCK_ANCHOR_Y = 0.5819;
export const TRUCK_YAW = 90;
export const TRUCK_OCC_HALF_W = 3.6;
export const TRUCK_OCC_HEIGHT = 2.75;
export const TOWER_SCALE = 0.69;
export const TOWER_ANCHOR_Y = -0.794;
export const TOWER_YAW = 0;
export const BRIDGE_SCALE = 0.318;
export const BRIDGE_ANCHOR_Y = 0;
export const BRIDGE_YAW = 90;
export const PINE_SCALE = 0.039;
export const PINE_ANCHOR_Y = 0;
export const PINE_YAW = 0;
export const PINE_REF_HEIGHT_M = 12;
export const TREE_SWAY_MAX_DEG = 5;
export const TREE_SWAY_WIND_FULL_MPS = 8;
export const TREE_SWAY_MS = [2400, 2800, 3200];
export const TREE_SWAY_SIGN_X = 1;
export const TREE_SWAY_SIGN_Z = -1;
export const BUNKER_SCALE = 0.668;
export const BUNKER_ANCHOR_Y = 0.297;
export const BUNKER_YAW = 0;
export const CQB_SCALE = 0.7;
export const CQB_ANCHOR_Y = 0.006;
export const CQB_YAW = 0;
export const CONTAINERS_SCALE = 32;
export const CONTAINERS_ANCHOR_Y = 0;
export const CONTAINERS_YAW = -90;
export const CONTAINERS_OCC_HALF_W = 2;
// biome-ignore format: the yard row by row
export const CONTAINERS_OCCLUDERS: readonly [dist: number, lateral: number, height: number][] = [
  [-22, 12, 7.7], [-22, 20, 2.6], [-22, 16, 2.6], [-22, 4, 2.6], [-22, 8, 2.6],
  [-18, -16, 2.6], [-18, 16, 2.6], [-18, 12, 7.7], [-18, 20, 2.6], [-18, 8, 2.6],
  [-14, 8, 5.1], [-14, -16, 2.6], [-14, 12, 5.2], [-14, 16, 2.6],
  [-10, -16, 5.2], [-10, -20, 5.2], [-10, -12, 2.5], [-10, 28, 2.6], [-10, 32, 5.3], [-10, 36, 2.6],
  [-10, 8, 5.1], [-10, -24, 2.6], [-10, 16, 5.2],
  [-6, -20, 2.6],
  [-2, -20, 5.2], [-2, 28, 2.6], [-2, 32, 2.6], [-2, 40, 2.6],
  [2, 12, 5.2], [2, 8, 5.2], [2, 4, 5.4],
  [10, 8, 7.8], [10, 0, 7.8], [10, 4, 5.2], [10, 24, 2.6], [10, 28, 2.6],
  [14, -20, 10.3], [14, -12, 10.4], [14, -16, 15.6], [14, -24, 2.6], [14, -28, 5.1], [14, 24, 2.6],
  [14, 28, 2.6],
  [18, -20, 10.3], [18, -12, 10.4], [18, -8, 5.2], [18, -16, 15.6], [18, -24, 2.6], [18, 24, 13],
  [18, 20, 7.8], [18, 28, 10.4], [18, 32, 5.2], [18, -28, 5.1],
  [22, 24, 13], [22, 20, 7.8], [22, 28, 10.4], [22, 32, 5.1], [22, 36, 2.6],
];

// Challenges; a limit of 0 is no limit
export const PROP_MOUNT_STEP_MS = challenges.propMountStepMs;
export const PROP_CULL_MAX_DIST_M = challenges.propCullMaxDistM;
export const PROP_BUDGET_MAX = challenges.propBudgetMax;
export const AUTHORED_SQUAD_MAX = challenges.authoredSquadMax;
export const CHALLENGE_UNLOCK_ALL = true;

// Lights
export const SIM_LIGHT_AMBIENT = { color: '#fff3e4', intensity: 280 };
export const SIM_LIGHT_DIRECTIONAL = { color: '#ffe1ae', intensity: 1150, direction: [-0.5, -0.62, -0.5] as Vec3 };
export const SIM_LIGHT_FILL = { color: '#9fb6d9', intensity: 360, direction: [0.45, -0.35, 0.55] as Vec3 };
export const ZOMBIE_LIGHT_AMBIENT = { color: '#6A74A0', intensity: 420 };
export const ZOMBIE_LIGHT_DIRECTIONAL = { color: '#AAB0D8', intensity: 820, direction: [0, -1, -0.4] as Vec3 };

// Sound
export const SFX_ATTEN = { full: 5, far: 55, min: 0.12, curve: 0.6 };
export const ZOMBIE_AMBIENT_VOL_FAR = 0.3;
export const ZOMBIE_AMBIENT_ATTEN = { full: 3, far: 30, min: 0.12, max: 1, curve: 0.5 };
export const REGISTRY_AMBIENT_VOL = 0.5;

// Debug trace of the camera's pose, in milliseconds
export const SIM_TRACE = false;
export const SIM_TRACE_MS = 5000;
export const SIM_TRACE_WIN = 300;
