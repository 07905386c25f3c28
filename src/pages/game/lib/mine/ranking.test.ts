import { expect, it } from 'vitest'
import { prizeOf, readBoard } from './ranking'

it('reads places and scores under all their names', () => {
  const { entries, mine } = readBoard({
    data: [
      { id: 3, name: '阿栗', best_score: 900, headimgurl: '/a.png' },
      { user_id: 4, score: 0, best_score: 900 },
    ],
    my_rank: { rank: 4 },
    myScore: 12,
  })
  expect(entries).toMatchObject([
    { user_id: 3, nickname: '阿栗', avatar: '/a.png', score: 900 },
    { user_id: 4, score: 0 },
  ])
  expect(mine).toEqual({ rank: 4, score: 12, gap: 0 })
  expect(readBoard([{ id: 1, points: 7 }])).toMatchObject({ entries: [{ user_id: 1, score: 7 }], mode: 'friends' })
})

it('names prizes for the first three of that period only', () => {
  const rewards = { all: { 2: 300, 4: 10 } }
  expect([prizeOf(rewards, 'all', 2), prizeOf(rewards, 'all', 4), prizeOf(rewards, 'weekly', 2)]).toEqual([300, 0, 0])
})
