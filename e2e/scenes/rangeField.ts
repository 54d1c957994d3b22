/*
 * Puts targets and props on the shooting range by writing to the app's stores from inside the
 * page, then photographs each kind. Nothing is played: the setup is replaced between pictures.
 */
import type { Page } from '@playwright/test';
import { openRange } from '../range';
import { setField } from '../rangeField';
import type { Scene } from '../scene';

type Place = [lateral: number, dist: number];

// biome-ignore format: a row of places
const PINES: Place[] = [[-6, 22], [-8, 30], [-10, 40], [-5, 50], [6, 24], [8, 33], [11, 44], [4, 66]];
// biome-ignore format: a row of places
const SQUAD: Place[] = [[-1.2, 8], [1.6, 11], [0, 17]];
const BUILT_PROPS = { wall: 20, tank: 20, truck: 20, tower: 30, bridge: 40, bunker: 25, cqb: 45, containers: 70 };

/**
 * Builds the source text of an array, as the page evaluates a string. For SQUAD and firstId 100
 * the first item has id 100, dist 8 and lateral -1.2.
 */
const standing = (kind: string, places: Place[], firstId = 0) =>
  JSON.stringify(places.map(([lateral, dist], index) => ({ id: firstId + index, kind, dist, lateral, base: 0 })));

const setProps = (page: Page, kind: string, places: Place[]) =>
  setField(page, `range.challengePropsStore.set(${standing(kind, places)})`);

export const scenes: Scene[] = [
  {
    name: 'RangeField',
    from: 'guest',
    async show(page, { picture }) {
      await openRange(page);
      await setField(page, `range.targetsStore.set(${standing('soldier', SQUAD, 100)})`);
      // set() replaces the whole list, so each picture holds one prop, centred at its own
      // distance.
      for (const [kind, dist] of Object.entries(BUILT_PROPS)) {
        await setProps(page, kind, [[0, dist]]);
        await picture(kind);
      }
      await setProps(page, 'pine', PINES);
      await picture('pines');
      // The health entries are keyed by target id, so 200 to 202 must match the firstId passed
      // here. They show full, half and quarter health.
      await setField(
        page,
        `range.challengeStore.patch({ level: { type: 'zombie' } });
        range.targetsStore.set(${standing('zombie', SQUAD, 200)});
        range.targetHpStore.set({ 200: { cur: 4, max: 4 }, 201: { cur: 2, max: 4 }, 202: { cur: 1, max: 4 } })`,
      );
    },
  },
];
