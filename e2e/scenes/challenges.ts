import type { Page } from '@playwright/test';
import {
  aimAtTarget,
  awaitAttack,
  header,
  livingTargets,
  offerBrokenUpdate,
  openLauncher,
  pick,
  resultCard,
  shootAt,
  showPacks,
  skipTime,
  startLevel,
} from '../challenges';
import { openRange } from '../range';
import { control } from '../rangeHud';
import type { Scene } from '../scene';

const leave = (page: Page) => header(page).getByRole('button').click();

async function shootNearest(page: Page, times: number, height?: number): Promise<void> {
  for (let shot = 0; shot < times; shot++) await shootAt(page, (await livingTargets(page))[0], height);
}

const inLauncher = (name: string, show: Scene['show']): Scene => ({
  name: `Challenges-${name}`,
  from: 'guest',
  async show(page, studio) {
    await openRange(page);
    await openLauncher(page);
    await show(page, studio);
  },
});

export const scenes: Scene[] = [
  inLauncher('levels', async (page, { picture }) => {
    await startLevel(page, 'BALLOONS', 'ROOKIE', '01');
    await shootNearest(page, 6);
    await picture('balloons');
    await control(page, 'EXIT').click();
    await picture('quit');
    await control(page, 'STAY').click();
    await skipTime(page, 300_000);
    await picture('cleared');
    await resultCard(page).getByRole('button', { name: 'EXIT' }).click();
    await picture('categories');
    await pick(page, 'BALLOONS');
    await picture('tiers');
    await pick(page, 'ROOKIE');
    await picture('rookie');
    await pick(page, 'BACK', 'ELITE');
    await picture('elite');
    await startLevel(page, '01');
    await control(page, 'MIRA').click();
    await picture('scope');
    await leave(page);
    await startLevel(page, 'FIGURES', 'ROOKIE', '01');
    await shootNearest(page, 1, 1.3);
  }),
  inLauncher('zombies', async (page, { picture }) => {
    await startLevel(page, 'ZOMBIE', 'OPERATOR', '01');
    await aimAtTarget(page, (await livingTargets(page))[0], 1);
    await picture('risen');
    await awaitAttack(page);
    await resultCard(page).waitFor();
  }),
  inLauncher('packs', async (page, { picture }) => {
    await showPacks(page);
    await picture('offered');
    await pick(page, 'DOWNLOAD');
    await startLevel(page, 'The Depot', '01');
    await picture('gate');
    await leave(page);
    await showPacks(page);
    await startLevel(page, 'The Depot', '02');
    await picture('fence');
    await leave(page);
    await offerBrokenUpdate(page);
    await showPacks(page);
    await pick(page, 'The Depot', 'UPDATE');
  }),
];
