import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { arrange, brandTaskCardOf, DEFAULT_SETTINGS } from './brand-task'
import { useBrandTasks } from './useBrandTasks'

const now = Date.parse('2026-03-05T09:00:00+08:00')
const card = (task: object) => brandTaskCardOf(task as never, '#123456', now)

it.each([
  [{ reward: 200 }, { badge: '爆' }],
  [{ reward: 100 }, { badge: '赚' }],
  [
    { reward_integral: 99, reward: 500 },
    { badge: '', reward: 99 },
  ],
  [{ total_count: 0 }, { quotaUnlimited: true, quotaLeft: 0 }],
  [
    { total_count: 5, taken_count: 8 },
    { quotaUnlimited: false, quotaLeft: 0, participantCount: 8 },
  ],
  [
    { status: 1, end_time: '0000-00-00 00:00:00' },
    { isEnded: false, canClaim: true },
  ],
  [
    { status: 1, end_time: '2026-03-05 08:59:59' },
    { isEnded: true, canClaim: false, statusLabel: '已结束' },
  ],
  [{ status: 'available', end_time: '2026-03-05 08:59:59' }, { canClaim: true }],
  [{ status: 'in_progress' }, { canClaim: false, canGoOn: true, statusLabel: '继续' }],
  [{ title: '喝一杯' }, { canClaim: true }],
  [{ status: '3' }, { canClaim: false, statusLabel: '暂停中' }],
  [{ can_participate: true }, { canClaim: true, statusLabel: '去完成' }],
  [{ status: 1, task_locked: true }, { canClaim: false }],
  [{ status: 2, task_locked: true, user_has_task: true }, { canClaim: true }],
  [
    { is_hot: 1, marketing_badge: [{ text: '周末' }, { color: '#fff' }] },
    {
      marketingBadges: [
        { text: 'HOT', color: '#EF4444' },
        { text: '周末', color: '#123456' },
      ],
    },
  ],
])('reads %j', (task, expected) => expect(card(task)).toMatchObject(expected))

it('orders and narrows the list', () => {
  const cards = [
    card({ id: 1, reward: 199, taken_count: 9, created_at: '2026-01-01' }),
    card({ id: 2, reward: 200, taken_count: 3, created_at: '2026-01-01' }),
    card({ id: 3, reward: 5, taken_count: 5, created_at: '2025-01-01' }),
  ]
  const ids = (change: object) => arrange(cards, { ...DEFAULT_SETTINGS, ...change }).map(({ id }) => id)
  expect([ids({ sort: 'crowd' }), ids({ sort: 'new' }), ids({ sort: 'reward' }), ids({ highRewardOnly: true }), ids({})]).toEqual([
    [2, 3, 1],
    [2, 1, 3],
    [2, 1, 3],
    [2],
    [1, 2, 3],
  ])
})

it('keeps a view for each brand, and shows the tasks of the brand chosen last', async () => {
  platform.api({ 'GET /brand/list': { list: [{ id: 12, name: 'A' }] }, 'GET /tasks': { list: [{ id: 1, title: 'x' }], total: 0 } })
  const { model: page } = await openModel(useBrandTasks, { homepage_id: '4' })
  expect([page.brands.value.length, page.tasks.total.value]).toEqual([1, 1])
  const first = page.chooseBrand(12)
  page.changeSettings({ sort: 'reward' })
  await Promise.all([first, page.chooseBrand(15)])
  expect(page.settings.sort).toBe('default')
  await page.chooseBrand(12)
  expect(page.settings.sort).toBe('reward')
  expect(platform.requests.at(-1)!.data).toMatchObject({ brand_id: 12 })
})
