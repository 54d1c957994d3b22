import { radians } from '../kit/maths';
import type { Stops } from './paint';

/** The stops are by degrees from the horizon. */
export interface Theme {
  air: Stops;
  cloudLit: Stops;
  cloudShade: Stops;
  meadow: Stops;
  /** The colour of the floor that the range lays over the meadow. */
  floor: string;
  /** The sun or the moon; its `radius` is in degrees. */
  orb: { bearing: number; elevation: number; radius: number; colour: string; mottling: number };
  glow: { colour: string; strength: number; degrees: number };
  /** The elevation above which stars show in full, and how brightly. */
  stars: { above: number; brightness: number };
  /** From the deepest shade to full light. */
  rock: Stops;
  snow: Stops;
  haze: string;
  /** From far to near. */
  woods: [string, string, string];
  straw: string;
  tuft: string;
}

export const DUSK: Theme = {
  air: { 0: '#ffd9a0', 5: '#fdc490', 10: '#eba08c', 17: '#a27e9e', 27: '#535c90', 50: '#2a3868', 90: '#1b2650' },
  cloudLit: { 0: '#fff0c8', 12: '#ffd0a0', 28: '#f5a48e', 60: '#a87c96' },
  cloudShade: { 0: '#eeae92', 12: '#c28492', 28: '#6f6090', 60: '#3c4272' },
  meadow: { 0: '#2c4c3c', 0.9: '#34543c', 2.4: '#6c8846', 5: '#5c7c3c', 14: '#3c6032', 30: '#244434', 90: '#1a3230' },
  floor: '#4D7316',
  // On the key light's bearing.
  orb: { bearing: radians(135), elevation: 8.5, radius: 2, colour: '#fff6dc', mottling: 0 },
  glow: { colour: '#ffcc84', strength: 0.9, degrees: 24 },
  stars: { above: 60, brightness: 0.6 },
  rock: { 0: '#545888', 0.45: '#70699c', 0.55: '#b088a0', 1: '#dca094' },
  snow: { 0: '#9490c0', 0.45: '#b0a4cc', 0.55: '#f8c8b8', 1: '#ffe4c8' },
  haze: '#e2a89c',
  woods: ['#4c5c7a', '#35505f', '#24423f'],
  straw: '#c0ac6c',
  tuft: '#0c1a30',
};

export const DARK: Theme = {
  air: { 0: '#6f9c94', 5: '#4f8084', 11: '#2c4c68', 20: '#1c2c50', 45: '#10183a', 90: '#0a0f28' },
  cloudLit: { 0: '#86b0a4', 12: '#628898', 60: '#2c3c60' },
  cloudShade: { 0: '#4c7880', 12: '#263c5c', 60: '#121a38' },
  meadow: { 0: '#0c1c26', 0.9: '#14282c', 2.4: '#345448', 6: '#24423a', 14: '#182e2c', 90: '#0a1820' },
  floor: '#2C420E',
  orb: { bearing: radians(6), elevation: 20.3, radius: 2, colour: '#e4f2e4', mottling: 0.22 },
  glow: { colour: '#8cb8bc', strength: 0.55, degrees: 6 },
  stars: { above: 22, brightness: 1 },
  rock: { 0: '#182844', 0.45: '#203452', 0.55: '#304c68', 1: '#406078' },
  snow: { 0: '#344c70', 0.45: '#405c80', 0.55: '#6c94a8', 1: '#94b8c0' },
  haze: '#4c7c84',
  woods: ['#203c50', '#162c3c', '#0c1c26'],
  straw: '#5c8478',
  tuft: '#040820',
};
