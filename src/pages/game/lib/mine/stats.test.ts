import { expect, it } from 'vitest'
import { achievementsIn, categoryShares, hallStatsOf, memberStatsOf } from './stats'

it('counts a reached target no further, and keeps a bar within its ends', () => {
  const row = { type: 'signin_streak', name: 'a', target_value: 10, current_value: 13, progress: 140, is_completed: 1 }
  expect(achievementsIn({ data: { list: [row, { ...row, type: 'milestone_x', target_value: 0, progress: -5 }] } })).toMatchObject([
    { current_value: 10, progress: 100, done: true, icon: 'celebrate' },
    { current_value: 13, progress: 0, icon: 'coin_bag' },
  ])
})

it('takes figures only from an answer that has them', () => {
  expect(memberStatsOf({ data: { total_games: 0 } })).toEqual({ total_games: 0 })
  expect(memberStatsOf({ data: {} })).toBeUndefined()
})

it('shows the kinds of which there are games', () => {
  const games = ['luck', 'luck', 'luck', 'social', 'puzzle'].map((category, i) => ({ code: `g${i}`, category }))
  const hall = hallStatsOf({ list: { g0: { my_plays: 2 }, g1: { my_plays: 1 }, g3: { my_plays: 0 } } })
  expect(categoryShares(games, hall).map(({ key, played, total }) => [key, played, total])).toEqual([
    ['luck', 2, 3],
    ['social', 0, 1],
  ])
})
