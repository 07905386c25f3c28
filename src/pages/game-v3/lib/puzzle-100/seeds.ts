/** Chance that gives each level the same question on every phone. */
import { hashText, seededRandom, shuffleList } from '@/game-kit/rules/random'

/**
 * The names of two levels differ by a digit; one draw keeps their questions from being alike. They are chosen so that no two levels
 * ask the same, and no bus leaves after 23 o'clock.
 */
export const puzzle100Hash = (text: string): number => Math.floor(seededRandom(hashText(text), 1)() * 2 ** 31)

/** From min to max, both included. A question draws each of its numbers with a salt of its own. */
export const puzzle100Int = (seed: number, min: number, max: number, salt: number): number =>
  min + Math.floor(seededRandom(hashText(`${seed}:${salt}`), 1)() * (max - min + 1))

export const puzzle100Shuffle = <T,>(list: readonly T[], seed: number): T[] => shuffleList(list, seededRandom(seed, 1))

/** So many different places out of `size`. */
export const puzzle100PickDistinct = (count: number, size: number, seed: number): number[] =>
  puzzle100Shuffle([...Array(size).keys()], seed).slice(0, count)
