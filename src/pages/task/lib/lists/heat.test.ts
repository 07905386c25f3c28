import { expect, it } from 'vitest'
import { hotShareFacts, participantsOf, rateOf, rewardOf, stateOf } from './heat'

it('reads the figures of a task under each of their names', () => {
  const task = { id: 1, participants: 0, join_count: 12, reward_integral: 0, points: 30, status: 'claimed' }
  expect([participantsOf(task), rewardOf(task), rateOf(task), rateOf({ id: 1, completion_rate: '62%' }), stateOf(task).label]).toEqual([
    12,
    30,
    '',
    '62%',
    'taskPopularPage.stAvailable',
  ])
  expect(hotShareFacts([task])).toBeUndefined()
  expect(hotShareFacts([task, { id: 2, cover_image: 'https://a.test/b.png', reward_integral: 20 }])).toEqual({
    image: 'https://a.test/b.png',
    participants: 0,
    reward: 20,
  })
})
