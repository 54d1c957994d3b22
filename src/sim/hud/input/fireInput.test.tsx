/** @jest-environment jsdom */
import { button, press, render, settle, shownText } from '#/app/testing/render';
import { conf } from '#/core/conf';
import { closeStage, openStage } from '#/core/navigation/stage';
import type { Marcadora } from '#/equipment/registry/repository';
import * as equipment from '#/equipment/registry/store';
import type { ChunkListener } from '#/platform/media/contract';
import { microphone } from '#/platform/media/microphone';
import { createDecimator } from '#/platform/media/microphoneDecimator';
import { setSimShotSuppressed } from '#/sim/engine/shot/shotState';
import { triggerShot } from '#/sim/engine/shot/triggerShot';
import { SIM_SOURCE_CUSTOM, simSourceStore } from '#/sim/engine/state';
import { calmLane, clangingLane, type Recording, record } from '../../../../scripts/samples/recordings/lane';
import { calibrate } from '../../../../scripts/samples/recordings/session';
import { FireInputSection } from './FireInputSection';

jest.mock('#/sim/engine/shot/triggerShot', () => ({ triggerShot: jest.fn() }));
jest.mock('#/sim/engine/shot/shotState', () => ({ setSimShotSuppressed: jest.fn() }));

const LANE = calmLane();
const acousticJson = JSON.stringify(calibrate(LANE).marcadora);

const openMicrophones = new Set<{ onChunk: ChunkListener; onError(message: string): void }>();
let now = 0;

beforeEach(async () => {
  now += 10_000;
  jest.clearAllMocks();
  jest.spyOn(Date, 'now').mockImplementation(() => now);
  jest.spyOn(equipment, 'activeMarcadora').mockReturnValue({ acousticJson } as Marcadora);
  jest.spyOn(microphone, 'isAvailable').mockReturnValue(true);
  jest.spyOn(microphone, 'usedSource').mockReturnValue(9);
  jest.spyOn(microphone, 'requestPermission').mockResolvedValue(true);
  jest.spyOn(microphone, 'open').mockImplementation((_format, onChunk, onError) => {
    const opened = { onChunk, onError };
    openMicrophones.add(opened);
    return () => void openMicrophones.delete(opened);
  });
  await render(<FireInputSection />);
});

/** Plays recordings one after another, with the clock running along. */
function hear(...recordings: Recording[]): Promise<void> {
  const { stream } = conf.chronograph;
  const decimate = createDecimator(LANE.rate, stream, (raw, startSample) => {
    now += stream.chunkMs;
    for (const { onChunk } of openMicrophones) onChunk(raw, startSample);
  });
  const length = (LANE.rate * stream.chunkMs) / 1000;
  return settle(() => {
    for (const { samples } of recordings) {
      for (let from = 0; from < samples.length; from += length) decimate(samples.subarray(from, from + length));
    }
  });
}

function pressKey(key: string, afterMs: number, repeat = false): Promise<void> {
  now += afterMs;
  return settle(() => document.body.dispatchEvent(new KeyboardEvent('keydown', { key, repeat, bubbles: true })));
}

const isShotSoundOff = () => jest.mocked(setSimShotSuppressed).mock.lastCall?.[0];

test("each of the replica's shots fires once, and no other sound does", async () => {
  await press('Acoustic');
  await hear(record(clangingLane(), { hits: [false, false] }), record(LANE, { hits: [true, false, true], take: 5 }));
  expect(triggerShot).toHaveBeenCalledTimes(3);
  expect(shownText()).toContain('Listening · Mic unprocessedDetected 3');
  expect(isShotSoundOff()).toBe(true);

  await press('Key');
  expect([openMicrophones.size, isShotSoundOff()]).toEqual([0, false]);
  expect(shownText()).toContain('ListeningDetected 0');
});

test('a key fires once for each press, 90 ms apart at least', async () => {
  await press('Key');
  await pressKey('Enter', 0);
  await pressKey('Enter', 89);
  await pressKey('AudioVolumeUp', 1);
  await pressKey('MediaPlayPause', 500, true);
  await pressKey('a', 500);
  expect(triggerShot).toHaveBeenCalledTimes(2);
  expect(shownText()).toContain('Listening · Last key 79Detected 2');
});

test.each([
  [['Acoustic', 'Acoustic'], 1],
  [['Acoustic', 'Touch', 'Acoustic'], 1],
  [['Acoustic', 'Key'], 0],
])('taps on %j during the permission prompt open %i microphones', async (taps, opened) => {
  let grant = () => {};
  jest.spyOn(microphone, 'requestPermission').mockReturnValue(new Promise((resolve) => (grant = () => resolve(true))));
  for (const tap of taps) await press(tap);
  await settle(grant);
  expect(openMicrophones.size).toBe(opened);
  await press('Touch');
  expect(openMicrophones.size).toBe(0);
});

test.each([
  ['Calibrate this marker', () => jest.spyOn(equipment, 'activeMarcadora').mockReturnValueOnce(null)],
  ['permission denied', () => jest.spyOn(microphone, 'requestPermission').mockResolvedValueOnce(false)],
  ['permission denied', () => jest.spyOn(microphone, 'requestPermission').mockRejectedValueOnce(new Error('broken'))],
  ['capture unavailable', () => jest.spyOn(microphone, 'isAvailable').mockReturnValueOnce(false)],
])('a failed start says "%s", and another tap tries again', async (text, spoil) => {
  spoil();
  await press('Acoustic');
  expect(shownText()).toContain(text);
  expect(shownText()).not.toContain('Listening');
  await press('Acoustic');
  expect(shownText()).not.toContain(text);
  expect(shownText()).toContain('Listening');
});

test('a replica chosen while the microphone listens is the one to listen for', async () => {
  jest.spyOn(equipment, 'marcadoraById').mockReturnValue({ acousticJson: null } as Marcadora);
  await press('Acoustic');
  await settle(() => simSourceStore.set('unlearned'));
  expect(shownText()).toContain('Calibrate this marker');
  await settle(() => simSourceStore.set(SIM_SOURCE_CUSTOM));
  expect(shownText()).toContain('Listening');
});

test('a microphone that is lost is not shown as listening, and the shot has its sound again', async () => {
  await press('Acoustic');
  await settle(() => [...openMicrophones][0].onError('Unplugged'));
  expect(shownText()).toContain('capture unavailable');
  expect([openMicrophones.size, isShotSoundOff()]).toEqual([0, false]);
});

test('closing the stage or removing the section ends microphone and keys', async () => {
  for (const source of ['Acoustic', 'Key']) {
    for (const end of [() => settle(closeStage), () => render(<FireInputSection />)]) {
      openStage('sim');
      await press(source);
      await end();
      await pressKey('Enter', 500);
      expect([openMicrophones.size, button('Touch').getAttribute('aria-checked')]).toEqual([0, 'true']);
    }
  }
  expect(triggerShot).not.toHaveBeenCalled();
});
