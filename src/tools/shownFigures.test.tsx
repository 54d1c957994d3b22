/** @jest-environment jsdom */

import { field, press, renderScreen, settle, shownText, type } from '#/app/testing/render';
import { updateHopupConfig } from '#/ballistics/hopupStore';
import { markSeen } from '#/core/seen';
import { addChrono, getBaselineChrono } from '#/equipment/registry/logs';
import { create, list, setHopMemories, setStatus } from '#/equipment/registry/repository';
import { activeMarcadora, refresh, setActive } from '#/equipment/registry/store';
import { unitsStore } from '#/i18n/current';
import { t } from '#/i18n/t';
import { BatteryTool } from './calculators/BatteryTool';
import { EnergyTool } from './calculators/EnergyTool';
import { RangeTool } from './calculators/RangeTool';
import { HopUpTool } from './hopup/HopupLab';
import { Utilities } from './Utilities';

test.each([
  ['energy', EnergyTool],
  ['range', RangeTool],
] as const)('the %s tool gives no energy for a negative speed or mass', async (tool, Tool) => {
  await renderScreen('UtilityTool', Tool, { params: { tool } });
  // The energy of 0.20 g at 330 fps, or 100.58 m/s: 0.0001 × 100.58² = 1.01 J.
  expect(shownText()).toContain('1.01');
  // Squaring hides the sign of a speed, so -330 would give 1.01 again; a negative mass would give
  // -1.01, which contains the same text. The check below catches both.
  for (const [fps, massG] of [
    ['-330', '0.20'],
    ['330', '-0.20'],
  ]) {
    await type(t('en', 'tools.velocity_fps'), fps);
    await type(t('en', 'tools.bb_mass'), massG);
    expect(shownText()).not.toContain('1.01');
  }
});

test('the lab keeps what was typed for a replica without a setup, but not the figures of the one before', async () => {
  await refresh();
  const dmr = await create({ setup: { fps: 480, bbMassG: 0.28 } });
  const blank = await create();
  await refresh();
  await setActive(dmr.id);
  await markSeen('hopup_intro');
  await renderScreen('UtilityTool', HopUpTool, { params: { tool: 'hopup' } });
  const shot = () => [field('FPS').value, field(t('en', 'tools.bb_g')).value];
  expect(shot()).toEqual(['480', '0.28']);
  // Nothing has been typed yet, so the figures of the first replica give way to 330 and 0.20.
  await settle(() => setActive(blank.id));
  expect(shot()).toEqual(['330', '0.20']);

  await settle(() => setActive(dmr.id));
  await type('FPS', '400');
  await settle(() => setActive(blank.id));
  // The typed 400 outlives the change of replica. The mass wasn't typed, so it returns to 0.20 and
  // doesn't keep the 0.28 of the other replica.
  expect(shot()).toEqual(['400', '0.20']);
});

test('a memory of 25 m stays the one of 25 m for a player who measures in yards', async () => {
  // 25 m is 27.34 yd and shows as 27, but 27 yd is 24.69 m. Converting the shown figure back would
  // turn the memory into one for another distance.
  const memory = { bbMassG: 0.25, distM: 25, hopPct: 40, fps: 330, savedAt: '2026-12-01' };
  const { id } = await create();
  await setHopMemories(id, () => [memory]);
  await refresh();
  await setActive(id);
  await markSeen('hopup_intro');
  unitsStore.set('imperial');
  await renderScreen('UtilityTool', HopUpTool, { params: { tool: 'hopup' } });
  await press('MEMORIES · 1');
  await press('0.25 g · 27 ydHOP-UP 40%');
  expect(field('TARGET').value).toBe('27');
  await press('UPDATE');
  // Still a single memory at exactly 25 m: the update found the old one and replaced it.
  expect(activeMarcadora()?.hopMemories.map(({ distM }) => distM)).toEqual([25]);

  // The 27 yd that the lab opens with are those that a player types.
  await renderScreen('UtilityTool', HopUpTool, { params: { tool: 'hopup' } });
  await press('SAVE');
  // Going by way of 30 makes 27 a figure that was typed. It now means 24.69 m, so the update adds
  // a second memory beside the one of 25 m.
  for (const yards of ['30', '27']) await type('TARGET', yards);
  await press('UPDATE');
  expect(activeMarcadora()?.hopMemories).toHaveLength(2);
  // The units outlive a test, and the later ones in this file would otherwise run in yards.
  await settle(() => unitsStore.set('metric'));
});

test('a reading counts once it is typed to its end', async () => {
  const { id } = await create();
  await addChrono(id, { fps: 345, bbMassG: 0.2, isBaseline: true });
  await refresh();
  await setActive(id);
  await markSeen('hopup_intro');
  await renderScreen('UtilityTool', HopUpTool, { params: { tool: 'hopup' } });
  // A chrono reading acts in three places: the lab's speed, the setup of the replica and its
  // baseline in the log. They have to change together.
  const inForce = async () => [
    field('FPS').value,
    activeMarcadora()?.setup.chronoFps,
    (await getBaselineChrono(id))?.fps,
  ];
  // Steps on the way to a reading, an empty field among them. The field shows what was typed while
  // all three places keep 345.
  for (const text of ['34', '3', '', '3', '35']) {
    await type('CHRONO FPS', text);
    expect([field('CHRONO FPS').value, ...(await inForce())]).toEqual([text, '345', 345, 345]);
  }
  // A field has to hold the focus before it can lose it. On leaving, the unfinished 35 gives way
  // to the reading in force.
  await settle(() => field('CHRONO FPS').focus());
  await settle(() => field('CHRONO FPS').blur());
  expect(field('CHRONO FPS').value).toBe('345');

  await type('CHRONO FPS', '350');
  // A full reading counts at once, and the logged 345 is no longer the baseline, as it doesn't
  // match the new speed.
  expect(await inForce()).toEqual(['350', 350, undefined]);
});

test('the hub knows the strongest figures of a replica to the decimal, and without one those of the lab', async () => {
  const shot = () => [field('FPS').value, field(t('en', 'tools.bb_g')).value];
  // The setup gives 480 fps with 0.28 g, about 3.00 J, against 1.01 J for the chrono reading, so
  // the setup is shown.
  const setup = { fps: 480, bbMassG: 0.28, chronoFps: 330.4, chronoMassG: 0.2 };
  const dmr = await create({ setup });
  // A close call that needs the decimal: 279 fps with 0.28 g is 1.0124 J and 330.4 fps with 0.20 g
  // is 1.0142 J. Rounded to 330 fps the reading would have 1.0117 J and lose.
  const rifle = await create({ setup: { ...setup, fps: 279 } });
  await refresh();
  await setActive(dmr.id);
  await renderScreen('Utilities', Utilities);
  expect(shot()).toEqual(['480', '0.28']);
  await settle(() => setActive(rifle.id));
  expect(shot()).toEqual(['330.4', '0.20']);

  // With all replicas archived the hub has none to go by and shows the figures of the lab, which
  // the config change below then moves.
  for (const { id } of await list()) await setStatus(id, 'archived');
  await settle(refresh);
  expect(shot()).toEqual(['330', '0.20']);
  await settle(() => updateHopupConfig({ chronoFps: 350 }));
  expect(shot()).toEqual(['350', '0.20']);
});

test('the battery tool takes no discharge rate for a charge rate, and 2.200 mAh for what they are', async () => {
  await renderScreen('UtilityTool', BatteryTool, { params: { tool: 'battery' } });
  const warning = t('en', 'tools.bat_discharge_rate');
  // 6.50 A at 5C means a capacity of 1300 mAh: 1.3 Ah × 5.
  await type('C-RATE', '5');
  expect([shownText().includes('MAX (5C)6.50 A'), shownText().includes(warning)]).toEqual([true, false]);
  await type('C-RATE', '25');
  expect([shownText().includes('MAX (25C)— A'), shownText().includes(warning)]).toEqual([true, true]);
  await type('C-RATE', '2');
  // 32.5 A into 1.3 Ah is 25C again, now reached through the current, so the charging time gives
  // way to the warning although the rate field says 2.
  await type('CHARGE CURRENT (A)', '32.5');
  expect([shownText().includes('(to 100%)—'), shownText().includes(warning)]).toEqual([true, true]);
  // The dot parts the thousands here: 2.200 is read as 2200 mAh, and 2.2 Ah × 2 gives 4.40 A.
  await type('CAPACITY (mAh)', '2.200');
  expect(shownText()).toContain('MAX (2C)4.40 A');
});
