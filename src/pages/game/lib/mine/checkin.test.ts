import { expect, it } from 'vitest'
import { checkinTask, nextReward, weekStrip } from './checkin'

it.each([
  [0, false, 0, 1],
  [1, true, 1, 1],
  [4, false, 4, 5],
  [9, false, 7, 7],
])('shows a streak of %i days, signed today: %s', (streak, signed, done, today) => {
  const week = weekStrip(streak, signed)
  expect(week.filter((day) => day.done)).toHaveLength(done)
  expect(week.find(({ isToday }) => isToday)?.day).toBe(today)
})

it("shows today's eggs as the server says them, and on other days what a full streak brings", () => {
  const rewards = [
    { days: 7, points: 30 },
    { type: 'milestone', days: 3, points: 99 },
  ]
  const eggs = (streak: number) => weekStrip(streak, false, 10, rewards).map((day) => day.eggs)
  expect([eggs(2), eggs(6)[6], eggs(9)[6]]).toEqual([[0, 0, 10, 0, 0, 0, 30], 10, 10])
})

it('names the next reward of a streak', () => {
  const rewards = [
    { days: 15, reward_integral: 80 },
    { days: 3, points: 10 },
    { days: 7, points: 30 },
  ]
  expect(nextReward(rewards, 7)).toEqual({ days: 8, points: 80 })
  expect(nextReward(rewards, 15)).toBeUndefined()
})

it.each([
  [{ target: 0 }, 0, false],
  [{ target: 5, current_progress: 9 }, 100, true],
  [{ target: 5, user_task_status: 7 }, 0, true],
])('knows how far %j is', (task, percent, done) => expect(checkinTask(task)).toMatchObject({ percent, done }))
