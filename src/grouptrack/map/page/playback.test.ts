import type { PlaybackTime, PlaybackTrack } from '#/grouptrack/map/contract';
import { createPlayback } from './playback';

const track = (...times: number[]): PlaybackTrack => ({
  id: '',
  color: '',
  isSelf: false,
  pts: times.map((t) => [0, 0, t]),
});

function start(tracks: PlaybackTrack[]) {
  const pending = new Map<number, FrameRequestCallback>();
  let requests = 0;
  let now = 0;
  globalThis.requestAnimationFrame = (callback) => {
    pending.set(++requests, callback);
    return requests;
  };
  globalThis.cancelAnimationFrame = (request) => void pending.delete(request as number);
  /** Frames of a 60 Hz screen. */
  const frames = (count: number) => {
    for (let frame = 0; frame < count; frame++) {
      now += 1000 / 60;
      const due = [...pending.values()];
      pending.clear();
      for (const callback of due) callback(now);
    }
  };
  const view = { engage: jest.fn(), disengage: jest.fn(), draw: jest.fn() };
  const told: PlaybackTime[] = [];
  const clock = createPlayback(view, (time) => told.push(time));
  clock.playbackLoad(tracks);
  return { clock, frames, view, told };
}

test('a second at 60× is a minute, drawn thirty times and told five', () => {
  const { clock, frames, view, told } = start([track(1100, 1500), track(), track(1000, 1200)]);
  clock.playbackSpeed(0);
  clock.playbackPlay();
  clock.playbackPlay();
  frames(60);
  expect(view.draw).toHaveBeenCalledTimes(30);
  expect(told.slice(2)).toHaveLength(5);
  frames(1);
  clock.playbackPause();
  frames(60);
  expect(told.at(-1)).toMatchObject({ t: expect.closeTo(1060), from: 1000, to: 1500, playing: false });
});

test('the end is told once, playing then begins anew, and stopping brings the overview back', () => {
  const { clock, frames, view, told } = start([track(1000, 1500)]);
  clock.playbackSeek(0);
  expect(told.at(-1)?.t).toBe(1000);
  clock.playbackPlay();
  clock.playbackSeek(1490);
  frames(60);
  expect(told.filter(({ ended }) => ended)).toMatchObject([{ t: 1500, playing: false }]);
  expect(view.draw).toHaveBeenLastCalledWith(1500, true);
  clock.playbackPlay();
  expect(told.at(-1)).toMatchObject({ t: 1000, playing: true });
  clock.playbackStop();
  frames(60);
  expect(told.at(-1)).toMatchObject({ t: 1000, playing: false });
  expect([view.engage, view.disengage].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});

test('without points there is nothing to play or seek', () => {
  const { clock, told } = start([track()]);
  clock.playbackPlay();
  clock.playbackSeek(5);
  expect(told).toEqual([{ type: 'pb', t: 0, from: 0, to: 0, playing: false, ended: false }]);
});
