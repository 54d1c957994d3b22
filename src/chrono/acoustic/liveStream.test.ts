import { microphone } from '#/platform/media/microphone';
import { secureStorage } from '#/platform/storage/secureStorage';
import { StreamDetector } from './detector';
import { createPlateLearner, createShotLearner, plateSearch } from './learning';
import { createLiveStream } from './liveStream';
import { measureSearch } from './measuring';
import { getShotOffsetMs, setShotOffsetMs } from './shotOffset';

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

function withMicrophone() {
  const close = jest.fn();
  jest.spyOn(microphone, 'isAvailable').mockReturnValue(true);
  const permission = jest.spyOn(microphone, 'requestPermission').mockResolvedValue(true);
  return { ...createLiveStream(), close, permission, open: jest.spyOn(microphone, 'open').mockReturnValue(close) };
}

test('without a microphone the demo is learned and measured like real sound', async () => {
  const { state, controls } = createLiveStream();
  const fire = (impactPeak?: number) => {
    for (let shot = 0; shot < 5; shot++) {
      jest.advanceTimersByTime(400);
      controls.demoFire({ dtMs: 130, impactPeak });
      jest.advanceTimersByTime(1200);
    }
  };
  const [shots, plate] = [createShotLearner(), createPlateLearner()];
  const setup = { d: 10, offsetXm: 0, tempC: 20, massG: 0.2, diameterMm: 6 };
  await controls.start();
  controls.setOnset(shots.feed);
  fire(0);
  const marcadora = shots.profile(null);
  controls.setImpactSearch(plateSearch(marcadora, setup, (_, impact) => impact && plate.feed(impact)));
  fire();
  const diana = plate.profile(null);
  expect(diana.impact).toMatchObject({ shots: 5, resonanceHz: expect.closeTo(3500, -1) });

  const delays: unknown[] = [];
  controls.setImpactSearch(measureSearch(marcadora, diana, setup, (reading) => delays.push(reading?.dtMs)));
  fire();
  fire(0);
  expect(delays).toEqual([...Array(5).fill(expect.closeTo(129.9, 0.3)), ...Array(5).fill(undefined)]);
  expect(state.get()).toMatchObject({ running: true, isDemo: true, micSource: null, micError: null });
  expect(state.get().liveEnv).toHaveLength(140);
  controls.stop();
  expect(jest.getTimerCount()).toBe(0);
});

test('two starts open one microphone, and a stop during the question opens none', async () => {
  const { controls, open, close } = withMicrophone();
  const asking = controls.start();
  controls.stop();
  await asking;
  expect(open).not.toHaveBeenCalled();

  await Promise.all([controls.start(), controls.start()]);
  controls.stop();
  expect([open.mock.calls.length, close.mock.calls.length]).toEqual([1, 1]);
});

test('a refusal and a start that throws are told, and the next start forgets them', async () => {
  const { state, controls, open, permission } = withMicrophone();
  permission.mockResolvedValueOnce(false).mockRejectedValueOnce(new Error('no activity'));
  open.mockImplementationOnce(() => {
    throw new Error('busy');
  });
  for (const micError of ['perm', 'perm', 'init', null]) {
    await controls.start();
    expect(state.get()).toMatchObject({ micError, running: micError === null });
  }
});

test('silence is an error while it lasts, a breakdown until the next start', async () => {
  const { state, controls, open } = withMicrophone();
  await controls.start();
  const [, deliver, fail] = open.mock.calls[0];
  const hear = (level: number) => deliver(new Float32Array(1176).fill(level), 0);
  hear(0);
  jest.advanceTimersByTime(3000);
  expect(state.get().micError).toBe('init');
  hear(0.001);
  expect(state.get().micError).toBeNull();
  fail('gone');
  hear(0.001);
  expect(state.get()).toMatchObject({ micError: 'init', running: true });
});

test('the detector is deaf while it warms up, and not after a gap in the samples', () => {
  const heard: number[] = [];
  const detector = new StreamDetector(14700, ({ tMs }) => heard.push(Math.round(tMs / 100)));
  const second = (bangAt: number) =>
    new Float32Array(14700).map((_, n) => (-1) ** n * (n >= bangAt && n < bangAt + 20 ? 1 : 0.001));
  detector.push(second(1470), 0);
  detector.push(second(7350), 5 * 14700);
  expect(heard).toEqual([55]);
});

test('the fine offset is kept when it is a number', async () => {
  await setShotOffsetMs(-12.5);
  await setShotOffsetMs(Number.NaN);
  expect(await getShotOffsetMs()).toBe(-12.5);
  await secureStorage.set('halvorex.chrono.shotOffsetMs', '3 ms');
  expect(await getShotOffsetMs()).toBe(0);
});
