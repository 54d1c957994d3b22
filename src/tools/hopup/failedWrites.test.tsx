/** @jest-environment jsdom */
import { press, renderScreen, shownText, type } from '#/app/testing/render';
import { markSeen } from '#/core/seen';
import * as repository from '#/equipment/registry/repository';
import { HopUpAdvanced } from './HopupAdvanced';
import { HopUpTool } from './HopupLab';

/**
 * What the mocked writes reject with; the screens are expected to show the text below instead of
 * this message.
 */
const FULL = new Error('Error code 13: database or disk is full');
const FAILED = 'Storage is full';

/**
 * One press of OK has to clear the text, so a second alert waiting behind the first would fail
 * here.
 */
async function expectOneAlert() {
  expect(shownText()).toContain(FAILED);
  await press('OK');
  expect(shownText()).not.toContain(FAILED);
}

test('the lab tells of a memory or a reading that it could not write', async () => {
  await markSeen('hopup_intro');
  await renderScreen('UtilityTool', HopUpTool, { params: { tool: 'hopup' } });
  // Saved before the writes are made to fail, because the later steps work on the one memory this
  // leaves.
  await press('SAVE');
  expect(shownText()).not.toContain(FAILED);

  jest.spyOn(repository, 'setHopMemories').mockRejectedValue(FULL);
  jest.spyOn(repository, 'setSetup').mockRejectedValue(FULL);
  await press('UPDATE');
  await expectOneAlert();
  await press('DERIVE FPS BY BB WEIGHT');
  await expectOneAlert();
  await press('MEMORIES · 1');
  await press('Forget this memory');
  await expectOneAlert();
});

test('a setting that cannot be written is told of once, not at each keystroke', async () => {
  await renderScreen('UtilityTool', HopUpAdvanced, { params: { tool: 'hopup-adv' } });
  jest.spyOn(repository, 'setSetup').mockRejectedValue(FULL);
  // Three edits in a row may leave a single alert, and a failure after it is dismissed has to be
  // told again.
  for (const text of ['5', '5.9', '5.95']) await type('BB Ø', text);
  await expectOneAlert();
  await type('BB Ø', '6');
  await expectOneAlert();
});
