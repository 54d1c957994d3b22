import type { AnimationStep, Material } from '#/platform/ar/contract';
import { registerAnimations, registerMaterials } from '#/platform/ar/sceneKit';
import { ARC_COLORS, SOLDIER_DEMAT_MS, WEAPON_FADE_MS } from '#/sim/engine/tuning';
import { darkColors, tokens } from '#/ui/theme';

const flat = (color: string): Material => ({ color, writesDepth: false });
const glowing = (color: string): Material => ({ ...flat(color), blend: 'add' });
const ground = (color: string): Material => ({ ...flat(color), blend: 'alpha', doubleSided: true, ground: true });

const MEADOW = '#4D7316';
const NIGHT_MEADOW = '#2C420E';
const ICE = '#bfe3ff';
const RED = '#e0574f';

/** Labels stand before the dark tree line in either theme. */
export const LABEL_COLOR = darkColors.fg;

/** The colour follows the shot's place in the log, the newest being 0. */
export const arcMaterial = (place: number) => `hx_sim_arc_c${place % ARC_COLORS.length}`;

function materials(): Record<string, Material> {
  const { amber, green } = tokens.color;
  return {
    hx_sim_floor: ground(MEADOW),
    hx_sim_floor_zombie: ground(NIGHT_MEADOW),
    hx_sim_ground: ground(MEADOW),
    hx_sim_ground_zombie: ground(NIGHT_MEADOW),
    hx_sim_grid: glowing(ICE),
    hx_sim_traj: glowing(amber),
    hx_sim_arc: flat(amber),
    hx_sim_shadow: { ...flat('#ffffff'), blend: 'alpha' },
    hx_sim_bb: glowing('#ffd36b'),
    hx_sim_ricochet: glowing('#ffe9b0'),
    hx_sim_sky: { color: '#05080c', doubleSided: true },
    hx_sim_bull: glowing(RED),
    hx_sim_hit: glowing(green),
    hx_sim_beam: { ...glowing(ICE), doubleSided: true },
    hx_hp_bg: flat('#0a0f14'),
    hx_hp_hi: flat(green),
    hx_hp_mid: flat(amber),
    hx_hp_lo: flat(RED),
    // Added to a bright sky they would all be white, and the legend tells them by their colour.
    ...Object.fromEntries(ARC_COLORS.map((color, place) => [arcMaterial(place), flat(color)])),
  };
}

const recoilBack: AnimationStep = { to: { positionZ: 0.04, rotateX: 6 }, durationMs: 45, easing: 'easeOut' };
const recoilReturn: AnimationStep = { to: { positionZ: 0, rotateX: 0 }, durationMs: 150, easing: 'easeIn' };

const ANIMATIONS: Record<string, readonly AnimationStep[]> = {
  // An animation starts over only under another name, so shots take these two in turn.
  recoilKickA: [recoilBack, recoilReturn],
  recoilKickB: [recoilBack, recoilReturn],
  weaponFadeIn: [{ to: { opacity: 1 }, durationMs: WEAPON_FADE_MS, easing: 'linear' }],
  hx_demat: [
    { to: { opacity: 0, scaleX: 0.85, scaleY: 0.9, scaleZ: 0.85 }, durationMs: SOLDIER_DEMAT_MS, easing: 'easeIn' },
  ],
  hx_mat: [{ to: { opacity: 1 }, durationMs: SOLDIER_DEMAT_MS, easing: 'easeOut' }],
  hx_beam: [{ to: { opacity: 0, scaleY: 1.7 }, durationMs: SOLDIER_DEMAT_MS, easing: 'easeOut' }],
};

let registered = false;

/** Once for the app's run, in the colours of the theme that is active then. */
export function ensureSimMaterials(): void {
  if (registered) return;
  registerMaterials(materials());
  registerAnimations(ANIMATIONS);
  registered = true;
}
