import { expect, type Page } from '@playwright/test';
import { toDeg } from '../src/core/math';
import type { SimTarget, TargetKind } from '../src/sim/engine/records';
import { shotLocalPath } from '../src/sim/engine/shot/flight';
import { firstCrossing } from '../src/sim/engine/shot/paths';
import { aimAt, fire, rangeReady, simState } from './range';
import { control } from './rangeHud';

/** Heights above the target's base. */
const HEAD: Record<TargetKind, number> = { balloon: 0, range: 1.765, soldier: 1.64, zombie: 1.62 };

export const launcher = (page: Page) => page.getByTestId('challenge-launcher');
export const header = (page: Page) => page.getByTestId('challenge-header');
export const resultCard = (page: Page) => page.getByTestId('challenge-result');

const attemptPhase = (page: Page) => page.evaluate<string>('halvorex.range.challengeStore.get().phase');

/** Presses the launcher's entries whose texts begin so. */
export async function pick(page: Page, ...starts: string[]): Promise<void> {
  for (const start of starts) {
    await launcher(page)
      .getByRole('button', { name: new RegExp(`^${start}`) })
      .click();
  }
}

export async function startLevel(page: Page, ...starts: string[]): Promise<void> {
  await pick(page, ...starts);
  // Takes no touch for a moment, lest a double tap should fire.
  await header(page).getByRole('button').click({ trial: true });
  await rangeReady(page);
}

export const openLauncher = (page: Page) => control(page, '★ CHALLENGES').click();

/** From the launcher's first list. No control leads there. */
export async function showPacks(page: Page): Promise<void> {
  await launcher(page).getByText('BALLOONS').waitFor();
  await page.evaluate('halvorex.showScenarios()');
}

/** Deadlines and walks follow the date. Timers and frames keep their pace, which Playwright's clock would not let them. */
export const skipTime = (page: Page, ms: number) =>
  page.evaluate(`{ const { now } = Date; Date.now = () => now() + ${ms}; }`);

/** Nearest first. */
export const livingTargets = (page: Page) =>
  page.evaluate<SimTarget[]>(`halvorex.range.targetsStore.get()
    .filter(({ id }) => !(halvorex.range.targetHpStore.get()[id]?.cur <= 0))
    .sort((a, b) => a.dist - b.dist)`);

/** For a target that stands still, in still air. */
export async function aimAtTarget(page: Page, target: SimTarget, height = HEAD[target.kind]): Promise<void> {
  const { cal } = await simState(page);
  const az = toDeg(Math.atan2(target.lateral, target.dist));
  const range = Math.hypot(target.lateral, target.dist);
  let elev = 0;
  for (let round = 0; round < 5; round++) {
    const shot = { ...cal, az: 0, elev, cant: 0, head: 0, cross: 0, launchH: cal.shooterMuzzleM };
    const crossing = firstCrossing(shotLocalPath(shot, [0, cal.shooterMuzzleM, 0]).pts, range);
    elev += crossing ? toDeg(Math.atan2(target.base + height - crossing.point[1], range)) : 2;
  }
  await aimAt(page, az, elev);
}

export async function shootAt(page: Page, target: SimTarget, height?: number) {
  await aimAtTarget(page, target, height);
  const { hit } = await fire(page);
  // A balloon bursts, and may end the attempt, only when the BB arrives.
  if (hit?.kind === 'balloon') {
    await page.waitForFunction(`__simState().targets.every(({ id }) => id !== ${hit.targetId})`);
  }
  return hit;
}

export async function shootAll(page: Page): Promise<void> {
  while ((await attemptPhase(page)) === 'active') {
    const [target] = await livingTargets(page);
    if (target) await shootAt(page, target);
    else await page.waitForTimeout(100);
  }
}

/** Lets the zombies come, until one of them strikes out. */
export async function awaitAttack(page: Page): Promise<void> {
  const phases = 'Object.values(halvorex.range.zombieClipStore.get()).map(({ phase }) => phase)';
  await expect(async () => {
    await skipTime(page, 3000);
    expect(await page.evaluate(phases)).toContain('attacking');
  }).toPass({ intervals: [200] });
}

/** Makes the server offer a newer sample pack, whose file is no archive. */
export async function offerBrokenUpdate(page: Page): Promise<void> {
  const packs = [{ id: 'depot', name: 'The Depot', version: '1.1' }];
  await page.context().route('**/packs', (route) => route.fulfill({ json: { packs } }));
  await page.context().route('**/packs/depot/file', (route) => route.fulfill({ body: 'cut short' }));
}
