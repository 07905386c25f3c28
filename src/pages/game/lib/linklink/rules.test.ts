import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { dealPairs, isCleared, mixPairs, pairLevelAfter, takePair, tapPair, type PairGame } from './rules'

const begin = (board: string, more: Partial<PairGame> = {}): PairGame => ({ ...dealPairs([], Math.random), board: [...board], ...more })

it('scores more for each pair in a row, up to twice as much', () => {
  const game = begin('aabbccddeeffgghhiijjkkllmm')
  for (let tile = 0; tile < game.board.length; tile++) tapPair(game, tile)
  expect([game.score, game.bestCombo, isCleared(game)]).toEqual([1650 + 2 * 200, 13, true])
  expect(tapPair(game, 0)).toBeUndefined()
})

it('keeps the second of two different tiles', () => {
  const game = begin('abab', { combo: 2 })
  expect([tapPair(game, 0), tapPair(game, 1)]).toEqual([{ type: 'selected' }, { type: 'different', tiles: [0, 1] }])
  expect([game.selected, game.combo, tapPair(game, 3)]).toEqual([1, 0, { type: 'matched', tiles: [1, 3], gain: 100 }])
})

it('takes a pair away for a hint, even the last one, and forgets it was held', () => {
  const game = begin('aabb', { matched: [0, 1], selected: 3, combo: 4 })
  expect(takePair(game)).toMatchObject({ tiles: [2, 3], gain: 50 })
  expect([isCleared(game), game.selected, game.combo, game.hints]).toEqual([true, undefined, 4, 2])
  expect(takePair(game)).toBeUndefined()
})

it('mixes only what is left', () => {
  const game = begin('aabcdbcd', { matched: [0, 1], shuffles: 1 })
  const random = seededRandom(6, 1)
  expect([mixPairs(game, random), mixPairs(game, random)]).toEqual([true, false])
  expect(game.board.slice(0, 2)).toEqual(['a', 'a'])
  expect([...game.board].sort().join('')).toBe('aabbccdd')
})

it('plays the hardest again after the hardest', () => {
  expect(['easy', 'medium', 'hard'].map((id) => pairLevelAfter(id).id)).toEqual(['medium', 'hard', 'hard'])
})
