import { expect, it } from 'vitest'
import { pointsTask, taskPath } from './tasks'

it('shows what a task is about and how far it is', () => {
  const icons = ['daily_checkin', 'wecom_add', 'game_play', ''].map((category_code) => pointsTask({ category_code }).icon)
  expect(icons).toEqual(['calendar', 'personadd', 'gift', 'flag'])
  const states = [10, 6, 5, undefined].map((user_task_status) => pointsTask({ user_task_status }))
  expect(states.map(({ done, reviewing }) => [done, reviewing])).toEqual([
    [true, false],
    [false, true],
    [false, false],
    [false, false],
  ])
  expect(pointsTask({ reward_integral: 0, reward: 30 }).reward).toBe(0)
  expect(pointsTask({ task_type: 'ad', integral: 5 })).toMatchObject({ reward: 5, inAdCoins: true })
  expect(taskPath(pointsTask({ id: 5 }), 7)).toBe('/pages/task/detail?id=5&brand_id=7')
  expect(taskPath(pointsTask({ id: 5, page_path: '/pages/x' }), 7)).toBe('/pages/x')
})
