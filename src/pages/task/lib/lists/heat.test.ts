import { expect, it } from 'vitest'
import { hotShareFacts, hotTask, joinedWords, stateOf } from './heat'

it('tells on a shared card what the list tells', () => {
  const task = hotTask({
    id: 1,
    participants: 0,
    join_count: 12,
    reward_integral: 0,
    points: 30,
    status: 'claimed',
    completion_rate: '62%',
  })
  expect([task.participants, task.reward_integral, task.rate, stateOf(task)]).toEqual([12, 30, '62%', 'taskPopularPage.stAvailable'])
  expect(hotShareFacts([task])).toBeUndefined()
  expect(hotShareFacts([task, hotTask({ id: 2, cover_image: 'https://a.test/b.png', reward_integral: 20 })])).toEqual({
    image: 'https://a.test/b.png',
    participants: 12,
    reward: 30,
  })
})

it.each([
  [{ participant_count: 80, participants: 7, participants_days: 7 }, '近 7 天 7 人参加'],
  [{ participant_count: 80, participants: 0, participants_days: 7 }, '80 人参加'],
  [{ participants: 80 }, '80 人参加'],
  [{ participants: 0 }, '来做第一个'],
])('says of whom the count is: %j', (counts, words) => expect(joinedWords(hotTask({ id: 1, ...counts }))).toBe(words))
