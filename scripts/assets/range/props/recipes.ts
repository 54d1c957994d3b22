/*
 * Pairs each model file with the function that builds it. The paths come from the placements
 * module, so what is built and what is placed cannot drift apart. The tank's builder is listed
 * twice, because the registry keeps its own copy, which a test compares byte for byte.
 */
import { modelRecipe } from '../kit/glb';
import type { Recipe } from '../kit/recipe';
import { bridge } from './bridge';
import { bunker } from './bunker';
import { containers } from './containers';
import { cqb } from './cqb';
import { pine } from './pine';
import { PLACEMENTS, REGISTRY_TANK_FILE, ROOM } from './placements';
import { room } from './room';
import { tank } from './tank';
import { tower } from './tower';
import { truck } from './truck';
import { wall } from './wall';

export const recipes: Recipe[] = [
  modelRecipe(PLACEMENTS.wall.file, wall),
  modelRecipe(PLACEMENTS.tank.file, tank),
  modelRecipe(REGISTRY_TANK_FILE, tank),
  modelRecipe(PLACEMENTS.truck.file, truck),
  modelRecipe(PLACEMENTS.containers.file, containers),
  modelRecipe(PLACEMENTS.pine.file, pine),
  modelRecipe(PLACEMENTS.tower.file, tower),
  modelRecipe(PLACEMENTS.bridge.file, bridge),
  modelRecipe(PLACEMENTS.bunker.file, bunker),
  modelRecipe(PLACEMENTS.cqb.file, cqb),
  modelRecipe(ROOM.file, room),
];
