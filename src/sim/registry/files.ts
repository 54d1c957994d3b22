import type { AssetRef } from '#/platform/media/contract';
import truck from '../../../assets/registry/models/bundeswehr.glb';
import armedPlayer from '../../../assets/registry/models/gen_airsofer__m4.glb';
import player from '../../../assets/registry/models/gen_airsofer__none.glb';
import zombie from '../../../assets/registry/models/gen_chumbi__none.glb';
import soldier from '../../../assets/registry/models/gen_russian_soldier__ak47.glb';
import tank from '../../../assets/registry/models/tank_02.glb';

// The bundler takes only files that are imported by name. A test holds these lists against the folders.

/** `assets/registry/models/KEY.glb` */
export const MODEL_FILES: Readonly<Record<string, AssetRef>> = {
  'bundeswehr.glb': truck,
  'gen_airsofer__m4.glb': armedPlayer,
  'gen_airsofer__none.glb': player,
  'gen_chumbi__none.glb': zombie,
  'gen_russian_soldier__ak47.glb': soldier,
  'tank_02.glb': tank,
};

/** `assets/registry/sounds/KEY.SLOT.wav` */
export const SOUND_FILES: Readonly<Record<string, AssetRef>> = {};
