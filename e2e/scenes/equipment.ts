/*
 * Drives the app through the screens for a replica's logs, acoustic calibration, shot setup, sight
 * and transfer, so that each state can be photographed. The constants hold data that would be slow
 * to type: some scenes write it straight into the registry file, then walk to the screen that
 * reads it. A call to picture() saves a step under the scene's name, and the runner takes one more
 * picture when show() returns, so the last click decides what the scene's main picture shows.
 * Scenes without a `from` start as the signed-in sample player.
 */
import { back, button, field, openRoute } from '../app';
import { openHistory } from '../registry';
import { withRegistryFile } from '../registryFile';
import type { Scene } from '../scene';

/**
 * Each INSERT joins its VALUES to the rows of marcadora, so one replica gets three chrono rows and
 * two precision rows. A second replica would get the same ids again. The UPDATE has no WHERE, and
 * the scene then finds the replica by its new name.
 */
const A_SEASON = `
  UPDATE marcadora SET name = 'M4 CQB', brand = 'Nordwind';
  INSERT INTO chrono_session (id, marcadora_id, fps, bb_mass_g, measured_at, notes)
    SELECT column1, id, column2, 0.2, column3, column4 FROM marcadora, (VALUES
      ('a', 338, '2026-09-05T10:00:00.000Z', 'New spring'), ('b', 333, '2026-10-10T10:00:00.000Z', NULL),
      ('c', 326, '2026-11-14T10:00:00.000Z', NULL));
  INSERT INTO precision_session (id, marcadora_id, group_cm, bb_weight_g, impacts_detected, shots_declared)
    SELECT column1, id, column2, column3, 9, 10 FROM marcadora, (VALUES ('a', 4.2, 0.28), ('b', 7, 0.2));`;

/**
 * With the scope's clickValue of 0.25 moa, 12 clicks up make 3 moa and -3 clicks of windage make
 * -0.75 moa.
 */
const ZERO = { distM: 20, elevClicks: 12, windageClicks: -3, fps: 330, hopPct: 30, bbMassG: 0.25, heightCm: 3 };
const SCOPE = { heightCm: 3, unit: 'moa', clickValue: 0.25, zeros: [ZERO] };

/**
 * A sine that fades by a factor of e every 50 samples: it starts at 0 and has shrunk to under 1%
 * by sample 239. No random noise is used, so the drawn curve is the same in each run.
 */
const RINGING = Array.from({ length: 240 }, (_, at) => Math.exp(-at / 50) * Math.sin(at));
/**
 * The template is the same ringing without its sign. At 14,700 samples a second, 240 samples last
 * about 16 ms.
 */
const CALIBRATION = {
  shot: { template: RINGING.map(Math.abs), rateHz: 14_700 },
  clip: RINGING,
  micSource: 'voice_recognition',
  calibratedAt: '2026-11-14T10:00:00.000Z',
};

/**
 * For each entry the scene opens `log`, presses `add` and fills the fields whose labels are the
 * keys of `texts`. `step` names the two pictures, as in chrono-form and chrono, so it must be
 * unique: the runner refuses to overwrite a picture.
 */
const FORMS = [
  { log: 'Chrono log', step: 'chrono', add: 'Log a chrono', texts: { FPS: '324' } },
  { log: 'Maintenance & parts', step: 'maintenance', add: 'Log maintenance', texts: { COST: '12.50' } },
  {
    log: 'BB tests',
    step: 'bbs',
    add: 'Log a BB test',
    texts: { BRAND: 'Nordwind', 'BB MASS': '0.28', GROUPING: '6.4' },
  },
  { log: 'Usage', step: 'usage', add: 'Log usage', texts: { GAME: 'Fog Valley', 'ROUNDS (est.)': '30000' } },
];

export const scenes: Scene[] = [
  {
    name: 'Logs',
    from: 'guest',
    // The replica has to exist before the SQL runs: on an empty table the UPDATE and the INSERT
    // ... SELECT change nothing and raise no error.
    async show(page, { picture }) {
      await button(page, 'Unnamed marker').waitFor();
      await withRegistryFile(page, (db) => db.exec(A_SEASON));
      await openHistory(page, 'M4 CQB');
      await button(page, 'MARKSMANSHIP').click();
      await picture('precision');
      await back(page);
      for (const { log, step, add, texts } of FORMS) {
        await button(page, log).click();
        await button(page, add).click();
        for (const [label, text] of Object.entries(texts)) await field(page, label).fill(text);
        await picture(`${step}-form`);
        await button(page, 'SAVE').click();
        await picture(step);
        // Leaves the log just saved to, so that the next round finds the button of its own log.
        await back(page);
      }
    },
  },
  {
    name: 'MarcadoraAcoustic-calibrated',
    from: 'guest',
    // Only acoustic_json is written, so the replica keeps the name that the clicks below look for.
    async show(page) {
      await button(page, 'Unnamed marker').waitFor();
      await withRegistryFile(page, (db) =>
        db.run('UPDATE marcadora SET acoustic_json = ?', [JSON.stringify(CALIBRATION)]),
      );
      for (const name of ['MY EQUIPMENT', 'Unnamed marker', 'ACOUSTIC']) await button(page, name).click();
    },
  },
  {
    name: 'MarcadoraSetup-refused',
    async show(page, { picture }) {
      for (const name of ['MY EQUIPMENT', 'Unnamed marker', 'SHOT SETUP']) await button(page, name).click();
      await field(page, 'FPS').fill('480');
      // The negative mass is there for the picture. It is replaced by 0.20 before SAVE SETUP, so
      // the later screens work with a saved setup of 480 and 0.20.
      await field(page, 'BB MASS').fill('-5');
      await picture('form');
      await field(page, 'BB MASS').fill('0.20');
      await button(page, 'SAVE SETUP').click();
      await openRoute(page, 'Utilities');
      await picture('hub');
      await button(page, 'Effective range').click();
      await page.getByRole('switch').click();
      await page.getByRole('textbox', { name: 'CHRONO BB' }).fill('-1');
      await picture('reading');
      await openRoute(page, 'Equipment');
      for (const name of ['Unnamed marker', 'HISTORY', 'BB tests', 'Log a BB test']) await button(page, name).click();
      // The scene ends on the unsaved form, with the negative speed still in its field.
      await field(page, 'FPS').fill('-300');
    },
  },
  {
    name: 'MarcadoraSight-scope',
    from: 'guest',
    async show(page, { picture }) {
      await button(page, 'Unnamed marker').waitFor();
      await withRegistryFile(page, (db) => db.run('UPDATE marcadora SET sight_json = ?', [JSON.stringify(SCOPE)]));
      for (const name of ['MY EQUIPMENT', 'Unnamed marker', 'SIGHT']) await button(page, name).click();
      await picture('zeros');
      await button(page, 'REMOVE SCOPE').click();
      await picture('remove');
      // More than one EDIT may match, and Playwright refuses to click a locator that matches
      // several elements, hence last().
      await button(page, 'EDIT').last().click();
    },
  },
  {
    name: 'Transfer-offer',
    async show(page, { picture }) {
      for (const name of ['MY EQUIPMENT', 'Unnamed marker', 'TRANSFER / BACK UP', 'GENERATE CODE']) {
        await button(page, name).click();
      }
      // The button's text has the code on its first line, with the hint below. It must be read
      // here, before back() leaves the screen, because the claim form needs it further down.
      const [code] = (await button(page, 'TAP TO COPY').innerText()).split('\n');
      await picture('code');
      await back(page);
      await picture('pending');
      await back(page);
      await picture('list');
      await button(page, 'Receive a transfer').click();
      await page.getByLabel('CLAIM CODE').fill(code);
      await button(page, 'PREVIEW').click();
      // Stops at the offer without accepting it, so nothing is imported and the picture shows the
      // choice.
      await button(page, 'ACCEPT & IMPORT').waitFor();
    },
  },
  {
    name: 'Utilities-replicas',
    from: 'guest',
    async show(page) {
      await openRoute(page, 'Utilities');
      // The start screen has a button with this same name, as other scenes show by waiting for it,
      // so last() picks one match.
      await button(page, 'Unnamed marker').last().click();
    },
  },
];
