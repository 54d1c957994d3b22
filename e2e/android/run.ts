import { spawnSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { Worker } from 'node:worker_threads';
import { buildHermesBundleAsync } from '@expo/metro-config/build/serializer/exportHermes';
import { EASY, markerPhoto } from '../../scripts/samples/photos/photos';
import { playGame } from '../../scripts/samples/tracks/game';
import { startRelay } from '../../server/relay/relay';
import { startServer } from '../../server/server';
import type { Aruco } from '../../src/chrono/vision/contract';
import type { ErrorReport } from '../../src/core/diagnostics/sinks';
import { TABS } from '../../src/core/navigation/tabs';
import type { appendBatch as AppendBatch } from '../../src/grouptrack/tracks/trackStore';
import { TOOLS } from '../../src/tools/toolKeys';
import { checkArCore } from './arCoreChecks';
import { glUse } from './gl';
import { pressKey } from './keys';
import { deliverInPocket, locationTasks } from './locationTasks';
import { intents, navigationBar, type Surroundings, screenHolds } from './nativeModules';
import { nameOf, startPhone, type View } from './phone';
import { pushChannels, tapNotification } from './push';
import { playedEffects } from './speaker';

// Exports the Android bundle, runs it on a simulated phone, opens every screen and presses what is on it. Whatever the
// app throws, logs as an error or reports to its server is a failure.

interface Navigation {
  isReady(): boolean;
  navigate(route: string, params?: object): void;
  getCurrentRoute(): { key: string; name: string; params?: object } | undefined;
  getRootState(): { routeNames: string[] };
}

const VOLUME_UP = 24;
const STEPS_PER_SCREEN = 40;
/** Long enough for the app server's answer and the screen that it leads to. */
const SETTLE_MS = 40;
const PATIENCE_MS = 30_000;
/** Pressed last, because the rest is gone then. */
const WAY_OUT = /^(back|close|cancel)$/i;

const wait = (ms = SETTLE_MS) => new Promise((resolve) => setTimeout(resolve, ms));

const isEnabled = ({ props }: View) => !(props.accessibilityState as { disabled?: boolean } | undefined)?.disabled;

function exportBundle(folder: string): string {
  // Node can't run the engine's bytecode, and a report needs the functions' full names.
  const options = ['--platform', 'android', '--no-bytecode', '--no-minify', '--output-dir', folder];
  const { status, stderr } = spawnSync('npx', ['expo', 'export', ...options], {
    stdio: ['ignore', 'ignore', 'pipe'],
    env: { ...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' },
  });
  if (status !== 0) throw new Error(`The app did not bundle\n${stderr}`);
  const { fileMetadata } = JSON.parse(readFileSync(join(folder, 'metadata.json'), 'utf8'));
  return readFileSync(join(folder, fileMetadata.android.bundle), 'utf8');
}

/** An endless loop in the app stops this thread too, so another one keeps the time. It wants to hear of every step. */
function startWatchdog(): Worker {
  const code = `let timer;
    require('node:worker_threads').parentPort.on('message', (step) => {
      clearTimeout(timer);
      timer = setTimeout(() => {
        require('node:fs').writeSync(2, 'FAILED: the app hangs after "' + step + '"\\n');
        process.kill(process.pid, 'SIGKILL');
      }, ${2 * PATIENCE_MS});
    });`;
  return new Worker(code, { eval: true, execArgv: [] });
}

async function main(): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), 'halvorex-'));
  process.on('exit', () => rmSync(folder, { recursive: true, force: true }));
  const bundle = exportBundle(folder);
  const server = await startServer();
  const relay = await startRelay();
  const watchdog = startWatchdog();

  let lastStep = '';
  const begin = (step: string) => {
    lastStep = step;
    watchdog.postMessage(step);
  };
  let problems: string[] = [];
  const note = (problem: unknown) => {
    const text = String((problem as Error | undefined)?.stack ?? problem);
    problems.push(`after "${lastStep}": ${text.slice(0, 1500)}`);
  };
  process.on('uncaughtException', note);
  process.on('unhandledRejection', note);

  const user: Surroundings['user'] = { allowsLocation: true, allowsCamera: true };
  let onError = note;
  const surroundings = { apiUrl: server.url, relayUrl: relay.url, storage: `${pathToFileURL(folder)}/`, user };
  const phone = startPhone(bundle, surroundings, (text) => onError(text));
  const navigation = phone.driver.navigationRef as Navigation;
  const route = () => (navigation.isReady() ? navigation.getCurrentRoute() : undefined);

  async function until<Found>(what: string, find: () => Found | undefined | false): Promise<Found> {
    for (const deadline = Date.now() + PATIENCE_MS; Date.now() < deadline; await wait()) {
      const found = find();
      if (found) return found;
    }
    throw new Error(`Waited in vain for ${what}`);
  }

  async function press(name: string, text?: string): Promise<void> {
    const button = await until(name, () => phone.buttons().find((one) => isEnabled(one) && nameOf(one).includes(name)));
    begin(name);
    phone.press(button, text);
    await wait();
  }

  async function open(name: string, params?: object): Promise<void> {
    for (; phone.isModalOpen(); await wait()) phone.pressBack();
    navigation.navigate('Base');
    await wait();
    begin([name, ...Object.values(params ?? {})].join(' '));
    navigation.navigate(name, params);
    await wait(2 * SETTLE_MS);
    if (route()?.name !== name) throw new Error(`${name} led to ${route()?.name}`);
  }

  /** Presses each button once, in the order in which they come to light. */
  async function explore(name: string, params?: object): Promise<void> {
    const seen = new Set<string>();
    const pressed = new Set<string>();
    await open(name, params);
    let here = route()?.key;
    for (let step = 0; step < STEPS_PER_SCREEN; step++) {
      const [unfilled] = phone.text().match(/.{0,40}\{\w+\}/) ?? [];
      if (unfilled) note(`A placeholder shows: ${unfilled}`);
      const buttons = new Map(phone.buttons().map((button) => [nameOf(button), button]));
      for (const label of buttons.keys()) seen.add(label);
      const left = [...seen].filter((label) => buttons.has(label) && !pressed.has(label));
      const next = left.find((label) => !WAY_OUT.test(label)) ?? left[0];
      const button = buttons.get(next);
      if (button) {
        begin(next);
        pressed.add(next);
        phone.press(button);
      } else if (phone.isModalOpen()) phone.pressBack();
      else break;
      await wait();
      if (route()?.key !== here) {
        await open(name, params);
        here = route()?.key;
      }
    }
  }

  const count = { passed: 0, failed: 0 };
  async function check(name: string, job: () => Promise<void>): Promise<void> {
    await job().catch(note);
    await wait();
    for (const { errors } of server.reports.splice(0)) {
      for (const { level, tag, message, stack } of errors as ErrorReport[]) {
        // The server may refuse what was typed.
        const refused = stack?.startsWith('ApiError');
        if (level === 'error' && !refused) problems.push(`${tag}: ${stack ?? message}`);
      }
    }
    count[problems.length === 0 ? 'passed' : 'failed']++;
    if (problems.length > 0) console.log([`FAILED ${name}`, ...problems.slice(0, 5)].join('\n  '));
    problems = [];
    if (!navigation.isReady()) {
      phone.openApp();
      await until('the app after a crash', navigation.isReady);
    }
  }

  await check('start', async () => {
    phone.openApp();
    await press('Understood');
    await press('TURN ON DIAGNOSTICS');
  });
  await check('marker vision', async () => {
    const vision = phone.driver.HalvorexAruco as Aruco;
    const { jpeg } = await markerPhoto(1, { ...EASY, width: 300, height: 400, sidePx: 60 });
    const { markers } = await vision.detect(jpeg.toString('base64'), 'DICT_4X4_50');
    if (markers[0]?.id !== 7) throw new Error('The marker was not found');
    await vision.generate(7, 700, 'DICT_4X4_50');
  });
  await check('back button', async () => {
    await open('About');
    phone.pressBack();
    await until('the home screen', () => route()?.name === 'Base');
  });
  await check('sign-in', async () => {
    await open('Auth');
    await press('EMAIL', server.samples.player);
    await press('PASSWORD', server.samples.password);
    await press('SIGN IN');
    await until('the home screen', () => route()?.name === 'Base');
  });
  await check('push', async () => {
    await until('the channels', () => pushChannels.includes('transactional'));
    tapNotification({ screen: 'Utilities' });
    await until('the screen that was named', () => route()?.name === 'Utilities');
  });
  await check('a choice of four', async () => {
    await open('ProfileComplete');
    await press('ADD PHOTO');
    await press('Choose from library');
    await press('CHANGE PHOTO');
    await press('Cancel');
    await press('CHANGE PHOTO');
    await press('Remove photo');
    await until('the empty frame', () => phone.text().includes('ADD PHOTO'));
  });
  await check('compass without the permission', async () => {
    user.allowsLocation = false;
    await open('UtilityTool', { tool: 'compass' });
    await until('the reason', () => phone.text().includes('Location permission off')).finally(() => {
      user.allowsLocation = true;
    });
    await press('RETRY');
    await until('where its back points', () => phone.text().includes('303°'));
  });
  await check('reports of what nobody caught', async () => {
    begin('an uncaught error');
    const isReported = (message: string) => JSON.stringify(server.reports).includes(message);
    // The runtime's own handler logs the error as it ends the app.
    const reportedAtTheEnd = await new Promise((resolve) => {
      onError = () => resolve(isReported('thrown on purpose'));
      phone.throwUncaught(new Error('thrown on purpose'));
    });
    onError = note;
    if (!reportedAtTheEnd) note('The app ended before its report had arrived');
    phone.rejectUnhandled(new Error('rejected on purpose'));
    await until('the report of a rejection', () => isReported('rejected on purpose'));
    server.reports.length = 0;
  });
  await check('the emergency numbers of where the phone is', async () => {
    await open('Emergency');
    await until('its country', () => phone.text().includes('By your location'));
  });
  let replica: object | undefined;
  await check('first replica', async () => {
    await open('Equipment');
    await press('Unnamed marker');
    replica = await until('its details', () => route()?.params);
  });

  await check('rangefinder and its marker', async () => {
    await open('UtilityTool', { tool: 'chrono' });
    await press('Close');
    await press('CALIBRATE');
    await press('DOWNLOAD MARKER');
    await press('PDF + SHARE');
    await until('the PDF', () => phone.text().includes('PDF ready'));
    await press('SAVE PNG');
    await until('the picture', () => phone.text().includes('Saved to the gallery'));
    await press('Close');
    // The card of the rangefinder comes after those of shot and plate.
    const calibrate = phone.buttons().findLast((button) => nameOf(button) === 'CALIBRATE');
    if (calibrate) phone.press(calibrate);
    await until('the viewfinder', () => phone.text().includes('KNOWN DISTANCE'));
    await wait();
    await press('CALIBRATE');
    await press('CAPTURE');
    await until('the distance', () => phone.text().includes('2.00 m'));
  });

  await check('the screen stays awake while the chronograph listens', async () => {
    await open('UtilityTool', { tool: 'chrono' });
    await press('CALIBRATE');
    // The first of that name is the tab.
    phone.press(phone.buttons().filter((button) => nameOf(button) === 'CALIBRATE')[1]);
    await until('the hold on the screen', () => screenHolds.size === 1);
    await press('STOP');
    await until('the end of the hold', () => screenHolds.size === 0);
  });

  await check('the range', async () => {
    await open('Base');
    for (const isFirstVisit of [true, false]) {
      glUse.picturesUploaded = 0;
      await press('SHOOTING SIMULATOR');
      if (isFirstVisit) await press('UNDERSTOOD');
      await until('the sky', () => glUse.picturesUploaded > 0);
      await until('the targets', () => (phone.driver.arFigures as { drawCalls: number }).drawCalls >= 10);
      if (!navigationBar.hidden || glUse.sensorListeners !== 1)
        note('The range has not taken the screen and the sensor');
      await until('the closed range', () => {
        if (navigationBar.hidden) phone.pressBack();
        return !navigationBar.hidden;
      });
      await wait();
      const { pictures } = glUse;
      await wait(200);
      if (glUse.pictures > pictures || glUse.sensorListeners > 0) note('The closed range goes on');
    }
  });

  await check('the volume key fires, and is given back when the range closes', async () => {
    await press('SHOOTING SIMULATOR');
    const isShown = (name: string) => phone.buttons().some((button) => nameOf(button) === name);
    await until('the HUD', () => isShown('SETTINGS') || isShown('DONE'));
    if (isShown('DONE')) await press('DONE');
    // The tab bar and the fire button have these names too, but are covered by then.
    for (const name of ['SETTINGS', 'TRIGGER', 'Key']) await press(name);
    playedEffects.length = 0;
    await until('the sound of a shot', () => pressKey(VOLUME_UP) && playedEffects.length > 0);
    await until('the closed range', () => {
      if (navigationBar.hidden) phone.pressBack();
      return !navigationBar.hidden;
    });
    if (pressKey(VOLUME_UP)) note('The closed range still takes the volume key');
  });

  await checkArCore({ phone, user, check, until, press, open });

  await check('a recording opens on the map', async () => {
    await open('GroupTracks');
    const appendBatch = await until('the track store', () => phone.driver.appendBatch as typeof AppendBatch);
    const startT = Math.floor(Date.now() / 1000);
    await appendBatch('game', playGame({ members: 3, minutes: 20, startT, stepSec: 15 }));
    await open('GroupTracks');
    await press('3 operators');
    await press('EXPORT GPX');
    await press('VIEW PATH');
    await until('the transport bar', () => phone.text().includes('300×'));
    await explore('GroupTrackMap', { groupId: 'game', name: '' });
  });

  await check('a group is shared from the pocket', async () => {
    await open('GroupGps');
    await press('GROUP NAME', 'North');
    user.allowsLocation = 'approximate';
    await press('CREATE GROUP');
    await press('ALLOW ALL THE TIME');
    await until('the wish for the precise location', () => phone.text().includes('Allow the precise one')).finally(
      () => {
        user.allowsLocation = true;
      },
    );
    await until('the way to the settings', () => intents.includes('the settings'));
    await press('ALLOW ALL THE TIME');
    await press('ALLOW IN BACKGROUND');
    await press('REVIEW');
    await until('the battery dialog and list', () =>
      /REQUEST_IGNORE.* package:app.halvorex,.*_SETTINGS/.test(`${intents}`),
    );
    await press('START SHARING');
    await until('the task', () => locationTasks.size === 1 && phone.text().includes('TRANSMITTING'));
    await deliverInPocket(41.25, 2);
    const published = relay.events().find(({ content }) => content.includes('41.25'));
    if (!published) throw new Error('Nothing was published');
    if (published.content.includes('hdg')) throw new Error('A phone that lies still has a heading');
    await press('SHARE QR');
    await press('Close');
    await press('FINALISE');
    await press('FINALISE');
    await until('the end of the task', () => locationTasks.size === 0 && route()?.name === 'GroupGps');
  });

  const roster = [{ user_id: 1, callsign: 'ROOK', name: 'Sam Weller', role: 'operator' }];
  await check('RosterBroadcast', () => explore('RosterBroadcast', { publicId: 'game', gameTitle: '', roster }));

  for (const tool of TOOLS) await check(`UtilityTool ${tool}`, () => explore('UtilityTool', { tool }));
  // Without a group, the last two go back at once.
  const elsewhere = ['Tabs', 'RosterBroadcast', 'UtilityTool', 'Auth', 'GroupLive', 'GroupTrackMap'];
  for (const name of navigation.getRootState().routeNames) {
    if (!elsewhere.includes(name)) await check(name, () => explore(name, replica));
  }
  // The last tab has the button that signs out.
  for (const name of [...TABS, 'Auth']) await check(name, () => explore(name));
  // The compiler may take longer than any step of the app.
  await watchdog.terminate();
  // Node takes more of the language than the phone's engine does.
  await check('bytecode', async () => {
    await buildHermesBundleAsync({ projectRoot: '.', filename: 'bundle.js', code: bundle, map: null });
  });

  console.log(`${count.passed} passed, ${count.failed} failed`);
  process.exit(count.failed > 0 ? 1 : 0);
}

main().catch((error) => {
  console.error(error);
  process.exit(1);
});
