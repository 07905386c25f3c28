/*
 * Checks the scoring and the reading of addresses without a page or a server: presses are folded
 * into counts, and queries and game lists go in as plain objects.
 */
import { expect, it } from 'vitest'
import { gameTypeIn, newCounts, press, readSetup, type Key } from './rules'

it('counts points for the coin and the way up alone', () => {
  const keys: Key[] = ['up', 'coin', 'coin', 'left', 'right', 'down']
  // One star at 1 and two coins at 5 make 11; the two sides count as 2 delivered, the puddle as 1
  // collision.
  expect(keys.reduce(press, newCounts())).toEqual({ score: 11, delivered: 2, collisions: 1 })
})

it.each([
  [
    { mode: 'pk', room_code: 'A1' },
    { gameRef: 'pk', pk: true, roomCode: 'A1' },
  ],
  [
    { game_id: '12', brandId: '7', task_id: '9' },
    { gameRef: '12', pk: false, brandId: 7, taskId: 9 },
  ],
  [
    { game_id: 'slot', brand_id: '-3' },
    { gameRef: 'slot', brandId: 0 },
  ],
  [{ brand_id: '7' }, undefined],
])('reads from %j which round is meant', (query, setup) =>
  setup ? expect(readSetup(query)).toMatchObject(setup) : expect(readSetup(query)).toBeUndefined(),
)

it('finds a game by its number', () => {
  expect(gameTypeIn([{ id: 11 }, { id: 12, game_type: 'slot' }], '12')).toBe('slot')
  expect(gameTypeIn([], '12')).toBe('12')
})
