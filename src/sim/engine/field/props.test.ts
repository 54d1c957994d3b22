import { audio } from '#/sim/audio/bus';
import * as registry from '#/sim/registry/registry';
import {
  type ChallengeProp,
  challengePropsStore,
  challengeWallBoxes,
  stopRegistryAmbient,
  syncRegistryAmbient,
} from './props';

const place = (...props: Partial<ChallengeProp>[]) =>
  challengePropsStore.set(props.map((prop, id) => ({ id, kind: 'registry', dist: 40, lateral: 2, ...prop })));

afterEach(() => jest.restoreAllMocks());

test('only solid props stop shots', () => {
  place(
    { kind: 'tank', facing: 'front' },
    { kind: 'tank' },
    { kind: 'pine', registryKey: 'tank_02' },
    { registryKey: 'gen_airsofer__m4' },
    { registryKey: 'of a pack' },
    { registryKey: 'tank_02' },
  );
  expect(challengeWallBoxes()).toEqual([
    { dist: 40, lateral: 2, base: 0, halfW: 1.8, height: 3 },
    { dist: 40, lateral: 2, base: 0, halfW: 3.15, height: 3 },
    expect.objectContaining({ halfW: registry.registryByKey('tank_02')?.halfW, sound: 'sim.impact.wall' }),
  ]);

  place({ kind: 'containers' });
  const yard = challengeWallBoxes();
  expect(yard).toHaveLength(58);
  expect(yard[0]).toEqual({ dist: 18, lateral: 14, base: 0, halfW: 2, height: 7.7, sound: 'sim.impact.plate' });
});

test('a loop runs once, for as long as a prop of its model stands', () => {
  jest
    .spyOn(registry, 'registryByKey')
    .mockReturnValue({ ...registry.REGISTRY[0], key: 'mill', sounds: { ambient: true } });
  const start = jest.spyOn(audio, 'startLoop');
  const stop = jest.spyOn(audio, 'stop');

  place({ registryKey: 'mill' }, { registryKey: 'mill' });
  syncRegistryAmbient();
  place({ registryKey: 'mill' });
  syncRegistryAmbient();
  expect([start.mock.calls, stop.mock.calls]).toEqual([[['sim.registry.mill.ambient', { restart: false }]], []]);

  place({ kind: 'wall' });
  syncRegistryAmbient();
  stopRegistryAmbient();
  expect(stop.mock.calls).toEqual([['sim.registry.mill.ambient']]);
});
