/*
 * Runs the recorder against a mock engine on fake timers. Closing the stage has to stop and keep
 * the clip, and after a failure the recorder has to be ready for another start. The recorder's
 * store outlives each test, so a test must leave it idle for the next.
 */
import { closeStage, openStage } from '#/core/navigation/stage';
import { keepClip } from '#/platform/sharing/keepClip';
import { navRef } from '#/sim/ar/handles';
import { recorder, startRec, stopRec } from './recording';

jest.mock('#/platform/sharing/keepClip', () => ({ keepClip: jest.fn() }));
// Permission is refused throughout, so the tests also show that filming goes on without it.
jest.mock('#/platform/media/microphone', () => ({ microphone: { requestPermission: async () => false } }));

const CLIP = { path: 'ar-1.mp4', mimeType: 'video/mp4' };
const engine = { project: jest.fn(), resetAnchors: jest.fn(), startRecording: jest.fn(), stopRecording: jest.fn() };
const idleWith = (message: string | null) => ({ recording: false, busy: false, message });

beforeEach(() => {
  jest.useFakeTimers();
  navRef.current = engine;
  // A start takes 100 ms, so a stage closed at 50 ms interrupts it, while one closed at 500 ms
  // finds the recording running.
  engine.startRecording.mockReset().mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 100)));
  engine.stopRecording.mockReset().mockResolvedValue(CLIP);
  jest.mocked(keepClip).mockReset().mockResolvedValue('gallery');
  openStage('asset');
});
afterEach(() => jest.useRealTimers());

test.each([50, 500])('closing the stage %d ms after the long press stops and saves the clip', async (ms) => {
  void startRec();
  await jest.advanceTimersByTimeAsync(ms);
  closeStage();
  // In the 50 ms case the start has 50 ms left, and the stop follows when it is through.
  await jest.advanceTimersByTimeAsync(100);
  expect(jest.mocked(keepClip).mock.calls).toEqual([[CLIP]]);
  expect(recorder.get()).toEqual(idleWith('GUARDADO EN GALERÍA'));
  await jest.advanceTimersByTimeAsync(4000);
  expect(recorder.get()).toEqual(idleWith(null));
});

const broken = new Error('broken');

test.each<[string, () => unknown, string]>([
  ['the start fails', () => engine.startRecording.mockRejectedValue(broken), 'ERROR AL GRABAR'],
  [
    'the engine gives up while it starts',
    () => engine.startRecording.mockImplementation(async (_, onError) => onError(broken)),
    'ERROR AL GRABAR',
  ],
  ['the stop fails', () => engine.stopRecording.mockRejectedValue(broken), 'ERROR AL GRABAR'],
  ['the gallery fails', () => jest.mocked(keepClip).mockRejectedValue(broken), 'CLIP GUARDADO (LOCAL)'],
])('it is ready again when %s', async (_, arrange, message) => {
  arrange();
  void startRec();
  await jest.advanceTimersByTimeAsync(100);
  // If the start failed, nothing is recording and this returns at once, so the message from the
  // start stays.
  await stopRec();
  expect(recorder.get()).toEqual(idleWith(message));
});
