/** Lights in a square: pressing one flips it and its neighbours, and all shall be on. */
import { PUZZLE_100_MECHANISM_TITLES, type Puzzle100Difficulty } from './levels'
import { puzzle100Hash, puzzle100PickDistinct } from './seeds'
import { wordsOf, type LightCell, type Puzzle100Level } from './state'

/**
 * Kept by side, because the search asks for the masks again at every state it visits.
 */
const masks = new Map<number, number[]>()

/** For each light, the bits that a press flips. */
function puzzle100ToggleMasks(size: number): number[] {
  const knownMasks = masks.get(size)
  if (knownMasks) return knownMasks
  const made = Array.from({ length: size * size }, (_, index) => {
    const [row, column] = [Math.floor(index / size), index % size]
    // The checks below keep a press from reaching over an edge. On a side of 3, light 4 flips bits
    // 1, 3, 4, 5 and 7, mask 186; light 0 flips bits 0, 1 and 3, mask 11.
    let mask = 1 << index
    if (row > 0) mask |= 1 << (index - size)
    if (row < size - 1) mask |= 1 << (index + size)
    if (column > 0) mask |= 1 << (index - 1)
    if (column < size - 1) mask |= 1 << (index + 1)
    return mask
  })
  masks.set(size, made)
  return made
}

/**
 * A side of 3 gives 511. States go through 32-bit operators, so a side above 5 would not fit.
 */
const allOn = (size: number) => 2 ** (size * size) - 1

/**
 * With exclusive or, the order of presses does not matter, and a second press on a light undoes
 * the first. An index off the board flips nothing.
 */
export const puzzle100Toggle = (state: number, size: number, index: number): number => state ^ (puzzle100ToggleMasks(size)[index] ?? 0)

/** The fewest presses that put all lights on; none when they are, or never can be. */
export function puzzle100SolveLights(state: number, size: number): number[] {
  const goal = allOn(size)
  const start = Number(state) || 0
  if (start === goal) return []
  // Holds each state seen, with the press that first led to it; the undefined at the start ends
  // the walk back.
  const cameBy = new Map<number, { from: number; index: number } | undefined>([[start, undefined]])
  const queue = [start]
  // The queue grows while it is walked, so states come by their number of presses, and the first
  // way found to the goal is a shortest one.
  for (const from of queue) {
    for (const [index, mask] of puzzle100ToggleMasks(size).entries()) {
      const next = from ^ mask
      if (cameBy.has(next)) continue
      cameBy.set(next, { from, index })
      if (next !== goal) {
        queue.push(next)
        continue
      }
      const presses: number[] = []
      for (let step = cameBy.get(goal); step; step = cameBy.get(step.from)) presses.unshift(step.index)
      return presses
    }
  }
  return []
}

const LABELS = ['core', 'bridge', 'circuit', 'node', 'lattice'] as const
const ICONS = ['lightning', 'spark_star', 'target'] as const

export function puzzle100BuildMechanism(
  levelNumber: number,
  difficulty: Puzzle100Difficulty,
): Omit<Puzzle100Level, 'id' | 'levelNumber' | 'difficultyId'> {
  const { mechanismSize: size, minimumPresses, maximumPresses, extraMoves } = difficulty
  const seed = puzzle100Hash(`puzzle-mechanism-${levelNumber}`)
  // Bounds of 3 and 5 with a seed of 7 give 3 + 7 % 3 = 4 presses.
  const presses = minimumPresses + (seed % (maximumPresses - minimumPresses + 1))
  const scramble = puzzle100PickDistinct(presses, size * size, seed + 31)
  // Pressing on from the solved board makes sure that it can be solved: the same presses lead
  // back. They are distinct, since two on one light would cancel out.
  const initialState = scramble.reduce((state, index) => puzzle100Toggle(state, size, index), allOn(size))
  const shortest = puzzle100SolveLights(initialState, size)
  // On a side of four, where eight presses may cancel out, six of those do the same as the other
  // two. The way found can thus be shorter than the scramble, and the move limits are counted from
  // it.
  const solution = shortest.length ? shortest : scramble
  const cells = Array.from({ length: size * size }, (_, index): LightCell => ({
    id: `light-${index + 1}`,
    index,
    label: `puzzle100Page.${LABELS[index % LABELS.length]!}`,
    icon: ICONS[index % ICONS.length]!,
  }))
  // The title stands after the spread, so it wins over any that `wordsOf` brings.
  return {
    kind: 'mechanism',
    ...wordsOf('lights'),
    title: { key: `puzzle100Page.${PUZZLE_100_MECHANISM_TITLES[seed % PUZZLE_100_MECHANISM_TITLES.length]!}` },
    board: { type: 'light-grid', size, cells },
    mechanism: {
      size,
      initialState,
      goalState: allOn(size),
      solution,
      minimumMoves: solution.length,
      maximumMoves: solution.length + extraMoves,
    },
    options: [],
    answerId: '',
    cellOptions: false,
  }
}
