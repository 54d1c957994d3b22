/*
 * Checks the audio bus against a fake driver, first with players for every sound and then with a
 * separate path for short effects. The fake voices record what was done to them in plain state
 * objects, which the tests also change to move a playback on. Clock and scheduling both follow the
 * fake timers, so parking, warming and coalescing can be stepped to the millisecond.
 */
import { AudioBus, type SoundSpec } from './bus';
import type { AudioDriver, AudioVoice } from './driver';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

function fakeVoice() {
  const state = { playing: false, position: 0, volume: 1, loop: false, released: false, restarts: 0 };
  const change = (fields: Partial<typeof state>) => void Object.assign(state, fields);
  const voice: AudioVoice = {
    play: () => change({ playing: true }),
    restart: () => change({ playing: true, position: 0, restarts: state.restarts + 1 }),
    pause: () => change({ playing: false }),
    seekTo: (position) => change({ position }),
    setVolume: (volume) => change({ volume }),
    setLoop: (loop) => change({ loop }),
    replace() {},
    currentTime: () => state.position,
    onEnd() {},
    release: () => change({ released: true }),
  };
  return { state, voice };
}

/**
 * Fills in each partial spec as a pooled "shot" of the group "sim". The states are listed in the
 * order in which the bus creates its voices, and debug is on because events are logged only then.
 */
function setUp(specs: Partial<SoundSpec>[], changes: Partial<AudioDriver> = {}) {
  const voices: ReturnType<typeof fakeVoice>['state'][] = [];
  const events: string[] = [];
  const driver: AudioDriver = {
    available: () => true,
    create() {
      const { state, voice } = fakeVoice();
      voices.push(state);
      return voice;
    },
    setMode() {},
    now: () => Date.now(),
    schedule: (job, ms) => void setTimeout(job, ms),
    ...changes,
  };
  const bus = new AudioBus(driver, { debug: true, logger: (event) => events.push(event) });
  bus.registerMany(specs.map((spec) => ({ name: 'shot', group: 'sim', kind: 'pooled', src: 'shot.wav', ...spec })));
  return { bus, voices, events };
}

/**
 * Loads stay pending until endLoad resolves them by their number, so a test can choose what
 * happens in between.
 */
function setUpEffects(specs: Partial<SoundSpec>[]) {
  const loads: ((id: number) => void)[] = [];
  const sfx = {
    loadSfx: () => new Promise<number>((resolve) => loads.push(resolve)),
    playSfx: jest.fn(),
    unloadSfx: jest.fn(),
  };
  async function endLoad(nth: number, id: number): Promise<void> {
    loads[nth](id);
    // Lets the code that awaits the load run before the test goes on.
    await jest.advanceTimersByTimeAsync(0);
  }
  return { ...setUp(specs, { sfx }), sfx, loads, endLoad };
}

describe('with players', () => {
  test('a pool is warmed silently, takes its voices in turn and parks them', () => {
    const { bus, voices } = setUp([{ voices: 3, volume: 0.8 }]);
    bus.preload('sim');
    expect(voices).toMatchObject(Array(3).fill({ playing: true, volume: 0 }));
    jest.advanceTimersByTime(400);
    expect(voices.some(({ playing }) => playing)).toBe(false);

    // The undefined volume in the middle stands for the spec's 0.8.
    for (const volume of [0.1, undefined, 0.3]) bus.play('shot', { volume });
    // Beyond the 0.02 s that count as the start, so the fourth play, which comes round to this
    // voice, must restart it. Its volume of 0 must not be taken for a missing one.
    voices[0].position = 0.1;
    bus.play('shot', { volume: 0 });
    expect(voices).toMatchObject([{ volume: 0, restarts: 1 }, { volume: 0.8, restarts: 0 }, { volume: 0.3 }]);
    voices[1].position = 0.5;
    // Parking is due 900 ms after the play: at 899 the voice still sounds, and one later it is
    // paused and rewound.
    jest.advanceTimersByTime(899);
    expect(voices[1].playing).toBe(true);
    jest.advanceTimersByTime(1);
    expect(voices).toMatchObject(Array(3).fill({ playing: false, position: 0 }));
  });

  test('plays are coalesced against the last accepted one, at the time when they sound', () => {
    const { bus, events } = setUp([{ coalesceMs: 50 }]);
    // The play at 30 is dropped, being 30 ms after the first. The one at 60 is measured from 0 and
    // not from the dropped one, and 110 is exactly 50 after 60, which is enough.
    for (const delayMs of [0, 30, 60, 110]) bus.play('shot', { delayMs });
    jest.advanceTimersByTime(200);
    expect(events.filter((event) => /^(play|coalesce)/.test(event))).toEqual(['play', 'coalesce.drop', 'play', 'play']);
    expect(bus.stats().drops).toBe(1);
  });

  test('at the budget a pool stays short and nothing is evicted, until a group is disposed', () => {
    // Of the 55 voices wanted, the first pool gets 46, the second the remaining 2 and the third
    // none.
    const { bus, voices } = setUp([{ voices: 46 }, { name: 'wall', voices: 8 }, { name: 'roar', group: 'zoo' }]);
    bus.preload();
    expect(bus.stats()).toMatchObject({ aliveVoices: 48, byGroup: { sim: 48, zoo: 0 } });
    expect(bus.acquire('story', 'ar')).toBeNull();
    bus.dispose('sim');
    expect(voices.every(({ released }) => released)).toBe(true);
    // The pool that got nothing at the preload loads now that there is room.
    bus.play('roar');
    const story = bus.acquire('story', 'ar');
    expect(bus.acquire('story', 'ar')).toBe(story);
    // The refused acquire had already registered "story", so there are four entries.
    expect(bus.stats()).toMatchObject({ registered: 4, byGroup: { sim: 0, zoo: 1, ar: 1 } });
  });

  test('a stopped loop goes on where it stood, unless it is restarted', () => {
    // The second spec has the same name and is ignored, so "shot" stays a loop and a plain play of
    // it makes no voice.
    const { bus, voices } = setUp([{ kind: 'loop', volume: 0.4 }, { kind: 'pooled' }]);
    bus.play('shot');
    expect(voices).toEqual([]);
    bus.startLoop('shot');
    voices[0].position = 2;
    bus.stopGroup('sim');
    expect(voices).toMatchObject([{ playing: false, loop: true, volume: 0.4 }]);
    bus.startLoop('shot');
    expect(voices[0]).toMatchObject({ playing: true, position: 2 });
    bus.startLoop('shot', { restart: true, volume: 0.9 });
    expect(voices[0]).toMatchObject({ playing: true, position: 0, volume: 0.9 });
  });

  test('voices that throw at every call reach no caller', () => {
    // Whatever member is asked for is a function that throws.
    const broken = new Proxy({} as AudioVoice, {
      get: () => () => {
        throw new Error('gone');
      },
    });
    const { bus, events } = setUp([{}, { name: 'hum', kind: 'loop' }], { create: () => broken });
    bus.play('shot');
    bus.startLoop('hum');
    bus.setVolume('hum', 1);
    bus.stopAll();
    jest.runAllTimers();
    bus.dispose();
    expect(events).toEqual(expect.arrayContaining(['play.err', 'loop.err', 'dispose']));
  });
});

describe('with the path for short effects', () => {
  test('only loops take a voice, and a sound is heard once a load has succeeded', async () => {
    const { bus, sfx, loads, endLoad } = setUpEffects([{ voices: 8 }, { name: 'hum', kind: 'loop' }]);
    bus.preload('sim');
    bus.play('shot');
    // The play during the load neither starts another load nor is made up for later.
    expect(loads).toHaveLength(1);
    // A negative id means failure, so the next play loads again.
    await endLoad(0, -1);
    bus.play('shot');
    // 0 is a valid id, and must not be taken for a missing one.
    await endLoad(1, 0);
    bus.play('shot', { volume: 0.5 });
    expect(sfx.playSfx.mock.calls).toEqual([[0, 0.5]]);
    expect(bus.stats()).toMatchObject({ aliveVoices: 1, sfxLoaded: 1 });
    bus.dispose();
    expect(sfx.unloadSfx.mock.calls).toEqual([[0]]);
    expect(bus.stats()).toMatchObject({ aliveVoices: 0, sfxLoaded: 0, registered: 2 });
  });

  test('a load that ends after the disposal is unloaded, and leaves the next one alone', async () => {
    const { bus, sfx, loads, endLoad } = setUpEffects([{}]);
    bus.preload('sim');
    bus.dispose('sim');
    bus.preload('sim');
    // The first load ends while the second is pending. Its sound is unloaded, and the mark of the
    // second must stay, or the play below would start a third load.
    await endLoad(0, 7);
    bus.play('shot');
    expect(sfx.unloadSfx.mock.calls).toEqual([[7]]);
    expect(loads).toHaveLength(2);
    await endLoad(1, 8);
    bus.play('shot');
    expect(sfx.playSfx.mock.calls).toEqual([[8, 1]]);
  });
});
