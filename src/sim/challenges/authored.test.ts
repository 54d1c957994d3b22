/** @jest-environment jsdom */
import { challengePropsStore } from '#/sim/engine/field/props';
import { propSnapStore, targetsStore } from '#/sim/engine/targets/targetState';
import { packModels } from '#/sim/packs/packModels';
import { retryChallenge, startChallenge } from './attempt';
import { dyingStore, soldierClipStore } from './combatStores';
import { packLevel } from './testing/levels';
import { playToTheEnd, shootAt, wait } from './testing/marksman';
import { enterSeededRange } from './testing/visit';

jest.useFakeTimers();
beforeEach(() => enterSeededRange());

const targets = targetsStore.get;
const kinds = () => targets().map(({ kind }) => kind);
/**
 * Places figures side by side from lateral -6 upward, one apart: a row of six reaches -1, a row of
 * twelve 5. The different laterals tell the figures apart.
 */
const row = (kind: string, count: number) =>
  Array.from({ length: count }, (_, n) => ({ kind, dist: 15, lateral: n - 6 }));

test('plates stand at once, figures four at a time, and nothing comes that was not placed', () => {
  const plates = [
    { kind: 'balloon', dist: 9, lateral: 3, base: 2 },
    { kind: 'range', dist: 9, lateral: 5 },
  ];
  startChallenge(packLevel({ placed: [...row('soldier', 6), ...plates] }));
  const squad = Array(4).fill('soldier');
  // Both plates and the first four soldiers, at -6 to -3, stand. Two soldiers wait in the queue.
  expect(kinds()).toEqual(['balloon', 'range', ...squad]);
  shootAt(targets()[0]);
  wait(500);
  // The balloon is gone by now, so index 1 is no longer the range figure but the first soldier.
  shootAt(targets()[1]);
  wait(5000);
  expect(kinds()).toEqual(['range', ...squad]);
  // The soldier that came for the fallen one is the fifth in the row, at -6 + 4 = -2.
  expect(targets().at(-1)?.lateral).toBe(-2);

  // Neither the queue nor a BB still in the air carries over into a retry.
  shootAt(targets()[1]);
  retryChallenge();
  wait(5000);
  expect(kinds()).toEqual(['balloon', 'range', ...squad]);
  // Eight targets take one shot each. The balloon is worth 1, and the range figure and the six
  // soldiers are worth 5 each, which makes 36.
  expect(playToTheEnd()).toMatchObject({ shotsUsed: 8, hits: 1 + 7 * 5 });
});

test('on a zombie level every killed figure is a goal, also beyond the tenth', () => {
  startChallenge(packLevel({ type: 'zombie', placed: row('zombie', 12), stars: [8, 10, 12] }));
  // A placed zombie is a soldier target with another skin, so code that looks at the kind alone
  // can't tell the two apart.
  expect(targets()[0]).toMatchObject({ kind: 'soldier', skin: 'zombie' });
  // Goals are kills here, so twelve kills count 12 and not five each, and just reach the third
  // threshold.
  expect(playToTheEnd()).toMatchObject({ hits: 12, total: 12, shotsUsed: 12, stars: 3, passed: true });
});

// A clip is listed by its name or as an object with a name. The model that lists a death clip
// falls by it, and the one without a list falls by the hit clip.
test.each([
  [['idle', { name: 'death' }], 'death'],
  [undefined, 'hit'],
])("a pack's figure with the clips %j falls by %s", (clips, clip) => {
  const entry = { key: 'guard', glb: 'guard.glb', sha1: 'x', clips };
  // Has to be registered before the start, as the level refers to the model only by its key.
  packModels.set('guard', { packId: 'pack', entry, uri: '', lodUris: [] });
  startChallenge(packLevel({ placed: [{ kind: 'registry', registryKey: 'guard', dist: 10, lateral: 0 }] }));
  shootAt(targets()[0]);
  wait(500);
  expect(dyingStore.get()).toMatchObject([{ clip }]);
});

test('props with a span go back and forth', () => {
  const truck = { kind: 'truck', dist: 60, lateral: 0 };
  const props = [
    { ...truck, behavior: 'sentinel', spanM: 0 },
    { ...truck, behavior: 'circuit', spanM: 9, gait: 'run' },
  ];
  // A sentinel with a span of 0 stays where it is: it gets no phase and no entry among the moved
  // props.
  startChallenge(packLevel({ placed: row('range', 1), props }));
  wait(2000);
  expect(challengePropsStore.get().map(({ id, phase }) => [id, phase])).toEqual([
    [0, undefined],
    [1, 0.7],
  ]);
  // The second truck is 4.5 m beyond its place at 60, which is half of its span of 9. The 0 digits
  // of closeTo allow a difference of less than 0.5.
  expect(propSnapStore.get()).toEqual({ 1: { dist: expect.closeTo(64.5, 0), lateral: 0, base: 0 } });
});

describe('a choreography', () => {
  /** Each clip with its facing and the place where it began. */
  function perform(figure: object, ms: number): string[] {
    startChallenge(packLevel({ placed: [{ dist: 20, lateral: 0, ...figure }] }));
    const seen: string[] = [];
    // Starts as undefined, so a figure that has no clip record, like the static one, adds nothing
    // to the list.
    let last: unknown;
    for (let passed = 0; passed < ms; passed += 50) {
      const [target] = targets();
      const record = soldierClipStore.get()[target.id];
      const place = `${Math.round(target.lateral) + 0}/${Math.round(target.dist)}`;
      // Compares the records themselves and not their contents, so the same clip begun anew at the
      // same yaw makes a new entry.
      if (record !== last) seen.push(`${record.clip}${record.loop ? '' : ' once'} ${record.yaw}° ${place}`);
      last = record;
      wait(50);
    }
    return seen;
  }

  // Headings and yaws run against each other: yaw is 180 minus heading. Heading 0 leads away from
  // the player, from 20 to 24, and is shown as 180°, while heading 180 faces the player at 0°. The
  // last clip name belongs to no clip, though every plain object inherits a property of that name.
  // The figure has to idle then.
  const steps = [
    { kind: 'move', heading: 0, dist: 4, gait: 'run' },
    { kind: 'move', heading: 270, dist: 3 },
    { kind: 'turn', heading: 180 },
    { kind: 'hold', ms: 500, clip: 'salute' },
    { kind: 'hold', clip: 'constructor' },
  ];

  // An approach stops at 6, so one that starts there never moves. A sentinel walks half its span
  // to either side, 3 for a span of 6. A circuit without a span goes 5 nearer and then 5 farther,
  // from 15 to 25.
  test.each<[string, object, string[]]>([
    ['static', {}, []],
    ['an approach', { behavior: 'approach' }, ['walk 0° 0/20', 'idle 0° 0/6']],
    ['an approach from too near', { behavior: 'approach', dist: 6 }, []],
    [
      'a sentinel',
      { behavior: 'sentinel', spanM: 6 },
      [
        'walk 90° 0/20',
        'turn once 270° 3/20',
        'walk 270° 3/20',
        'turn once 90° -3/20',
        'walk 90° -3/20',
        'walk 90° 0/20',
      ],
    ],
    [
      'a circuit',
      { behavior: 'circuit' },
      ['walk 0° 0/20', 'turn once 180° 0/15', 'walk 180° 0/15', 'turn once 0° 0/25'],
    ],
    [
      'a script',
      { behavior: 'choreo', choreo: { steps } },
      [
        'run 180° 0/20',
        'walk 270° 0/24',
        'turn once 0° -3/24',
        'salute once 0° -3/24',
        'idle once 0° -3/24',
        'idle 0° -3/24',
      ],
    ],
    [
      "a zombie's script",
      { kind: 'zombie', behavior: 'choreo', choreo: { steps: steps.slice(1, 3) } },
      ['walking 270° 0/20', 'zombie idle (2) once 0° -3/20', 'zombie idle (2) 0° -3/20'],
    ],
  ])('%s', (_, figure, expected) => {
    // In this time the sentinel completes one round and begins the next, which is why its last
    // entry is back at 0/20.
    expect(perform(figure, 12_400)).toEqual(expected);
  });
});
