import { expect, it } from 'vitest'
import { passes, REWARD_RANGES, weekRange } from './creator-task'

it('begins the week on Monday, by the clocks of China', () => {
  const at = (time: string) => weekRange(Date.parse(`${time}+08:00`))
  expect(at('2024-06-05T12:00')).toBe('6.3 - 6.9')
  expect(at('2024-06-09T23:59')).toBe('6.3 - 6.9')
  expect(at('2024-07-01T00:00')).toBe('7.1 - 7.7')
  expect(at('2024-05-29T08:00')).toBe('5.27 - 6.2')
})

it('keeps the edges of a range of rewards in the middle one', () => {
  const ranges = (reward_amount: number) =>
    REWARD_RANGES.filter((reward) => passes({ id: 1, title: '', reward_amount }, 'all', { type: '', reward, priority: '' }))
  expect([99, 100, 500, 501].map(ranges)).toEqual([['0-100'], ['100-500'], ['100-500'], ['500+']])
})
