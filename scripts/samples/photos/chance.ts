/** Dice that always fall the same way for the same seed. */
export function chance(seed: number) {
  // Adding 1 keeps seed 0 from starting at a state of zero.
  let state = Math.imul(seed + 1, 0x9e3779b1);
  const next = () => {
    state = (state + 0x6d2b79f5) | 0;
    let bits = Math.imul(state ^ (state >>> 16), 0x85ebca6b);
    bits = Math.imul(bits ^ (bits >>> 13), 0xc2b2ae35);
    // The shift by zero makes the bits unsigned, so the result is at least 0 and below 1, which
    // keeps `oneOf` inside its list.
    return ((bits ^ (bits >>> 16)) >>> 0) / 2 ** 32;
  };
  // Each call takes one number from the shared state, so an added or reordered call changes
  // everything drawn after it.
  return {
    between: (low: number, high: number) => low + next() * (high - low),
    happens: (probability: number) => next() < probability,
    oneOf: <Item>(items: readonly Item[]) => items[Math.floor(next() * items.length)],
  };
}

export type Chance = ReturnType<typeof chance>;
