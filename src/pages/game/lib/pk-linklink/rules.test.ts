import { expect, it } from 'vitest'
import type { LinkBoard } from '@/game-kit/rules/link'
import { seededRandom } from '@/game-kit/rules/random'
import {
  beginDuel,
  dealStraightBoard,
  drawRivalGains,
  findStraightPair,
  isCleared,
  mixStraightBoard,
  PAIRS,
  rivalScoreAt,
  tapDuelTile,
} from './rules'

const read = (...rows: string[]): LinkBoard => rows.map((row) => [...row].map((icon) => ({ icon, removed: icon === '.' })))
const tap = (duel: ReturnType<typeof beginDuel>, ...cells: [number, number][]) =>
  cells.map(([row, col]) => tapDuelTile(duel, { row, col })).at(-1)
const icons = Array.from({ length: 2 * PAIRS }, (_, i) => String(i % PAIRS))

it('joins two of a kind in one free line only, and keeps the second tile of a wrong pair', () => {
  const duel = beginDuel(read('abba', 'cdcd', 'c..c'))
  expect(tap(duel, [0, 0], [0, 3])).toMatchObject({ type: 'refused', reason: 'blocked' })
  expect(duel.selected).toEqual({ row: 0, col: 3 })
  expect(tap(duel, [0, 3])).toEqual({ type: 'released' })
  expect(tap(duel, [0, 1], [0, 2])).toMatchObject({ type: 'linked', gain: 10 })
  expect(tap(duel, [0, 0], [0, 3])).toMatchObject({ type: 'linked', gain: 15 })
  expect(tap(duel, [2, 0], [2, 3])).toMatchObject({ gain: 20 })
  expect(tap(duel, [1, 0], [1, 1])).toMatchObject({ reason: 'different' })
  // Nothing is between a corner and itself, but neither is there a pair.
  expect(tap(duel, [0, 0])).toBeUndefined()
  expect(duel).toMatchObject({ score: 45, pairs: 3, combo: 0, bestCombo: 3 })
})

it('deals only boards that can be cleared, and mixes them into such', () => {
  for (let seed = 1; seed <= 500; seed++) {
    const random = seededRandom(seed, 1)
    const duel = beginDuel(dealStraightBoard(icons, random))
    for (let pairs = seed % PAIRS; pairs; pairs--) findStraightPair(duel.board)!.forEach((cell) => tapDuelTile(duel, cell))
    mixStraightBoard(duel.board, random)
    for (let pair = findStraightPair(duel.board); pair; pair = findStraightPair(duel.board)) pair.forEach((cell) => tapDuelTile(duel, cell))
    expect([isCleared(duel), duel.pairs, duel.bestCombo], `seed ${seed}`).toEqual([true, PAIRS, PAIRS])
  }
})

it('lets a steady player win about every second duel', () => {
  const random = seededRandom(7, 1)
  const duel = beginDuel(dealStraightBoard(icons, random))
  // One tap in three seconds brings a pair, and every tenth goes wrong.
  for (let second = 3; second <= 120; second += 3) {
    if (second % 30 === 0) {
      duel.combo = 0
      continue
    }
    if (isCleared(duel)) duel.board = dealStraightBoard(icons, random)
    findStraightPair(duel.board)!.forEach((cell) => tapDuelTile(duel, cell))
  }
  const duels = Array.from({ length: 1000 }, () => rivalScoreAt(drawRivalGains(120, random), 120))
  const won = duels.filter((score) => duel.score > score).length / duels.length
  expect([duel.score, won > 0.35, won < 0.65]).toEqual([1080, true, true])
})

it('stops the rival while it is frozen', () => {
  const gains = [20, 0, 30, 40, 49]
  expect([1, 1.5, 4.4, 7.5].map((elapsed) => rivalScoreAt(gains, elapsed))).toEqual([0, 20, 20, 139])
  expect(rivalScoreAt(gains, 7.5, { from: 1.5, to: 6 })).toBe(69)
})
