import { Color } from 'three';
import { clamp } from './maths';

/** Written in sRGB; `Color` holds them linear, as glTF wants. They lean cool because the key light is very yellow. */
export const PALETTE = {
  sand: new Color('#c4b79c'),
  khaki: new Color('#958c70'),
  earth: new Color('#6b6150'),
  olive: new Color('#566052'),
  webbing: new Color('#737b66'),
  charcoal: new Color('#2f343d'),
  steel: new Color('#4d5666'),
  leather: new Color('#5c4a40'),
  skin: new Color('#d9a58c'),
  /** Only for armbands, goggles, muzzles and small marks. */
  signal: new Color('#ff6a24'),
  lens: new Color('#ffc24a'),
  chalk: new Color('#e6e6e6'),
  rust: new Color('#a8503c'),
  teal: new Color('#3f7488'),
  needleDark: new Color('#17343f'),
  needle: new Color('#2b5852'),
  needleTip: new Color('#688f64'),
  bark: new Color('#5e4740'),
  rock: new Color('#84889a'),
  pallor: new Color('#a9c49a'),
  bruise: new Color('#6b4a66'),
  denim: new Color('#56648c'),
  /** What occlusion multiplies towards: blue, never black. */
  shade: new Color('#4a5070'),
};

export const mix = (from: Color, to: Color, share: number) => from.clone().lerp(to, clamp(share));
