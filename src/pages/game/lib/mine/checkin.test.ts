import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { nextSigninReward, tiersIn } from '@/subjects/tasks/signin'
import { saveSession } from '@/utils/auth'
import { checkinTask, weekStrip } from './checkin'
import { useCheckin } from './useCheckin'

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

it('names the reward that comes next, by days in a row or by all days, and none that was claimed', () => {
  const rewards = tiersIn([
    { days: 15, reward_integral: 80 },
    { days: 3, points: 10, claimed: true },
    { days: 7, points: 30 },
    { days: 50, points: 100, type: 'milestone' },
  ])
  const next = (streak: number, allDays: number) => nextSigninReward(rewards, streak, allDays)
  expect([next(2, 20), next(7, 20), next(7, 45), next(15, 50)]).toEqual([
    { days: 5, points: 30 },
    { days: 8, points: 80 },
    { days: 5, points: 100 },
    undefined,
  ])
})

it.each([
  [{ target: 0 }, 0, false],
  [{ target: 5, current_progress: 9 }, 100, true],
  [{ target: 5, user_task_status: 7 }, 0, true],
])('knows how far %j is', (task, percent, done) => expect(checkinTask(task)).toMatchObject({ percent, done }))

it('signs in once more for whoever stays on the page until midnight', async () => {
  saveSession('a.b.c', { id: 7 })
  platform.api({ 'GET /signin/status': { continuous_days: 3, has_signed_today: 1 }, 'POST /signin': { points_earned: 50 } })
  const { signedToday, streak, signInFromGameCenter, refresh } = useCheckin()
  await refresh()
  expect([signedToday.value, streak.value]).toEqual([true, 3])
  await signInFromGameCenter()
  expect(platform.requests.filter(({ method }) => method === 'POST')).toHaveLength(1)
})
