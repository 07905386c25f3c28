/** Chance that can be repeated: the same seed gives the same game. */

/** Gives a fraction from 0 up to 1, as `Math.random` does. */
export type Random = () => number

/** Where a generator stands: 32 bits, for games that keep it with their board. */
export interface RandomState {
  state: number
}

/** The next fraction of the mulberry32 generator. */
export function drawRandom(from: RandomState): number {
  from.state = (from.state + 0x6d2b79f5) >>> 0
  let mixed = Math.imul(from.state ^ (from.state >>> 15), from.state | 1)
  mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
  return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
}

/** A state of 0 would begin like many others, so each game names the number that takes its place. */
export function seededRandom(seed: number, insteadOfZero: number): Random {
  const from = { state: seed >>> 0 || insteadOfZero }
  return () => drawRandom(from)
}

/** The next state of the second generator, which multiplies and counts on. */
export const nextState = (state: number): number => (Math.imul(1664525, state) + 1013904223) >>> 0

/** Its fractions follow from those states. */
export function linearRandom(seed: number): Random {
  let state = seed >>> 0
  return () => (state = nextState(state)) / 2 ** 32
}

/** A seed out of a text: 32-bit FNV-1a over its code units. */
export function hashText(text: string): number {
  let hash = 0x811c9dc5
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), 0x01000193)
  return hash >>> 0
}

/** A copy in random order. */
export function shuffleList<T>(list: readonly T[], random: Random = Math.random): T[] {
  const shuffled = [...list]
  for (let last = shuffled.length - 1; last > 0; last--) {
    const other = Math.floor(random() * (last + 1))
    ;[shuffled[last], shuffled[other]] = [shuffled[other]!, shuffled[last]!]
  }
  return shuffled
}
