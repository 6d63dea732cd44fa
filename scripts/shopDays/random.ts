/**
 * Turns a seed into repeatable choices. All of them advance one shared state, so the order of the
 * calls decides the results as much as the seed.
 */
export type Random = ReturnType<typeof createRandom>;

/** Pseudo-random choices (mulberry32), so a day can be repeated with its seed. */
export function createRandom(seed: number) {
  let state = seed >>> 0;

  function next(): number {
    state = (state + 0x6d2b79f5) >>> 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  }

  // Both ends are included: whole(0, 1) gives 0 or 1, as next() stays below 1.
  const whole = (from: number, to: number) => from + Math.floor(next() * (to - from + 1));
  return {
    whole,
    chance: (share: number) => next() < share,
    pick: <T>(list: readonly T[]): T => list[whole(0, list.length - 1)]!,
  };
}
