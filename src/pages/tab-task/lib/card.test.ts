import { beforeEach, expect, it, vi } from 'vitest'
import { siteRoot } from '@/utils/server-address'
import { normalizeTaskCard } from './card'
import { noteOf } from './card-words'

const NOW = Date.parse('2026-03-10T12:00:00+08:00')
beforeEach(() => void vi.useFakeTimers({ now: NOW }))

it.each([
  [{ end_time: '2026-03-10 11:59:59', can_participate: true }, 'ended'],
  [{ end_time: '0000-00-00 00:00:00', can_participate: true }, 'available'],
  [{ task_locked: 1 }, 'locked'],
  [{ task_locked: 1, user_task_status: 10 }, 'claimable'],
  [{ participate_status: 'can_participate', user_task_status: 11 }, 'completed'],
  [{ status_text: '审核中' }, 'claimed'],
  [{}, 'available'],
])('reads the task %j as %s', (task, status) => {
  expect(normalizeTaskCard(task).status).toBe(status)
})

it.each([
  [{ user_task_status: 10, status_text: '已完成' }, 'claimable'],
  [{ status_text: '审核通过' }, 'completed'],
  [{ status: 'submitted' }, 'reviewing'],
  [{ user_task_status: 5 }, 'claimed'],
  [{}, 'available'],
])('reads the part %j as %s', (record, status) => {
  expect(normalizeTaskCard(record, { userRecord: true }).status).toBe(status)
})

it.each([
  [99, 'L0', ''],
  [199, 'L2', '赚'],
  [200, 'L3', '爆'],
])('puts a reward of %i on level %s', (reward_integral, level, badge) => {
  expect(normalizeTaskCard({ reward_integral })).toMatchObject({ level, badge })
})

it('takes each value from the first place that has it', () => {
  const card = normalizeTaskCard({
    id: 31,
    task_id: 7,
    record_id: 31,
    merchant_id: 3,
    brand_logo: ' ',
    logo: '../../static/a.png',
    is_new: 1,
    created_at: '2026-03-01 08:00:00',
    is_hot: '1',
    marketing_badge: [{ text: '双倍' }, {}],
    task_config: '{"complete_rule":{"target":2},"target_url":"/pages/Mall/index"}',
    current_progress: 5,
    user_task_status: 1,
    user_has_task: true,
  })
  expect(card).toMatchObject({
    taskId: 7,
    brand_id: 3,
    cardImage: `${siteRoot}/static/a.png`,
    cardImageKind: 'brand-logo',
    progressTarget: 2,
    progressPercent: 100,
    actionLabelKey: 'taskPage.goExchange',
    record_id: 31,
  })
  expect(card.marketingBadges.map(({ text }) => text)).toEqual(['热门', '双倍'])
  expect(noteOf(card)).toBe('品牌 · 完成 2 / 2')
})
