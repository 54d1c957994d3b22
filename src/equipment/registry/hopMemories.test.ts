import {
  HOP_MEMORY_CAP,
  type HopMemory,
  isHopMemoryStale,
  removeHopMemory,
  sanitizeHopMemories,
  upsertHopMemory,
} from './hopMemories';

const memory = (bbMassG: number, distM: number, day = 1): HopMemory => ({
  bbMassG,
  distM,
  hopPct: 40,
  fps: 330,
  savedAt: `2026-01-${String(day).padStart(2, '0')}T10:00:00.000Z`,
});

test.each([
  [0.25, 40.03, 1],
  [0.25, 40.05, 1],
  [0.25, 40.06, 2],
  [0.2501, 40, 1],
  [0.2502, 40, 2],
])('%f g at %f m beside 0.25 g at 40 m leaves %i memories', (bbMassG, distM, count) => {
  const list = upsertHopMemory([memory(0.25, 40)], memory(bbMassG, distM, 2));
  expect(list).toHaveLength(count);
  expect(list[count - 1]).toEqual(memory(bbMassG, distM, 2));
});

test('a full list gives up its oldest memory for a new slot only', () => {
  const full = Array.from({ length: HOP_MEMORY_CAP }, (_, index) => memory(0.2, 20 + index, 12 - index));
  const added = upsertHopMemory(full, memory(0.3, 10, 20));
  expect(added).toEqual([...full.slice(0, -1), memory(0.3, 10, 20)]);
  expect(upsertHopMemory(full, memory(0.2, 25, 20))).toHaveLength(HOP_MEMORY_CAP);
  expect(upsertHopMemory(full, memory(0.3, 10, 0))).toEqual(full);
  expect(removeHopMemory(full, 0.4, 20)).toBe(full);
  expect(removeHopMemory(full, 0.2, 20)).toEqual(full.slice(1));
});

test('only clean memories are read', () => {
  const good = memory(0.25, 40);
  const bad = [{ hopPct: 100.5 }, { fps: 0 }, { bbMassG: '0.25' }, { savedAt: '' }, { distM: Number.NaN }];
  const stored = [
    null,
    7,
    ...bad.map((fields) => ({ ...good, ...fields })),
    { ...good, extra: 1 },
    memory(0.25, 40, 9),
  ];
  expect(sanitizeHopMemories([...stored, { ...memory(0.2, 30), hopPct: 0 }])).toEqual([
    { ...memory(0.2, 30), hopPct: 0 },
    good,
  ]);
  expect(sanitizeHopMemories({ length: 1 })).toEqual([]);
});

test('a memory is stale when the speed has moved by more than half an fps', () => {
  expect([undefined, 330.5, 330.6, 329.4].map((fps) => isHopMemoryStale(memory(0.25, 40), fps))).toEqual([
    false,
    false,
    true,
    true,
  ]);
});
