/*
 * Checks how announcement records are read, worded and sorted, and how the countdown is written.
 * The clock is frozen at `NOW` before each test, and deadlines are written relative to it, so
 * texts such as "剩余 1 天" come out the same on any day. Most cases are tables that feed a small raw
 * record to `normalizeAnnouncement` and compare a few of its fields. The sorting test normalises
 * its list first, as `orderAnnouncements` expects.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { countdownOf } from './card'
import { orderAnnouncements } from './order'
import { normalizeAnnouncement, parseTagList, splitListAndPagination } from './record'

const NOW = Date.parse('2026-05-10T12:00:00+08:00')
const HOUR = 3_600_000
/**
 * Eight hours are added because `toISOString` writes UTC: `at(0)` thus gives the Chinese wall
 * clock of `NOW`, "2026-05-10 12:00:00", without a zone.
 */
const at = (hours: number) => new Date(NOW + hours * HOUR + 8 * HOUR).toISOString().slice(0, 19).replace('T', ' ')
beforeEach(() => void vi.useFakeTimers({ now: NOW }))

it('reads anything, and leaves empty what is missing', () => {
  for (const input of [undefined, null, 5, 'text', [], { announcement: 'x' }])
    expect(normalizeAnnouncement(input)).toMatchObject({ id: 0, title: '', statusLabel: '', disabled: false, matchPercentText: '—' })
})

// The order of reasons matters: a used-up budget wins over a deadline five hours past, and a quota
// of 0 never fills. 108 hours are 4.5 days and round up to 5, while a deadline equal to now has
// already ended.
it.each([
  [{ budget_status: 2, deadline_time: at(-5) }, '预算已用尽', '预算已用尽'],
  [{ total_quota: 10, taken_count: 10 }, '名额已满', '名额已满'],
  [{ total_quota: 0, taken_count: 10 }, '', ''],
  [{ budget_status: 3, deadline_time: at(108) }, '剩余 5 天', '暂不可接单'],
  [{ status: 6, deadline_time: at(108) }, '已截止', '已截止'],
  [{ deadline_time: at(0) }, '已截止', '已截止'],
  [{ deadline_time: at(24) }, '剩余 1 天', ''],
])('tells of %j until when, and why it is closed', (record, deadlineStatusText, statusLabel) =>
  expect(normalizeAnnouncement(record)).toMatchObject({ deadlineStatusText, statusLabel, disabled: !!statusLabel }),
)

it.each([
  [{ reward_image: 12.5, reward_video: '30' }, '图文 ¥12.5 · 视频 ¥30'],
  [{ reward_commission_min: 10, reward_commission_max: 20 }, '佣金 ¥10.00-20.00'],
  [{ reward_commission_min: 15, reward_commission_max: 15 }, '佣金 ¥15'],
  [{ reward_image: 'much' }, ''],
])('says that %j pays %s', (record, text) => expect(normalizeAnnouncement(record).rewardInlineText).toBe(text))

it.each([
  [{ total_budget: 1800 }, '¥1800'],
  [{ total_budget: 1, budget_eggs: 100 }, '100 金蛋'],
])('names the budget of %j as it was set aside: %s', (record, text) => expect(normalizeAnnouncement(record).totalBudgetText).toBe(text))

it('keeps an application apart from its announcement', () => {
  const announcement = {
    id: 4,
    title: '写一篇',
    status: 2,
    min_fans: 10_000,
    max_fans: 50_000,
    required_level: 2,
    platform_tags: 'douyin, XHS',
  }
  expect(normalizeAnnouncement({ id: 9, announcement_id: 4, status: 1, quoted_price: 20, announcement })).toMatchObject({
    id: 4,
    applicationId: 9,
    title: '写一篇',
    applicationStatusText: '待提交',
    applicationRewardText: '¥20.00',
    thresholdText: '粉丝 1万-5万 · 达人等级 ≥ Lv.2',
    platformTags: ['抖音', '小红书'],
    isSettled: false,
  })
  // Without a settlement status, a finished application with `reward_status` 1 counts as paid.
  expect(normalizeAnnouncement({ id: 9, status: 3, reward_status: 1 }).isSettled).toBe(true)
})

it('reads lists however they are wrapped', () => {
  expect(parseTagList('[{"label":" 甲 "},{"value":"b"},""]')).toEqual(['甲', 'b'])
  expect(splitListAndPagination({ data: { list: [1], pagination: { last_page: 0 } } })).toEqual({ list: [1], pagination: {} })
})

it.each([
  [51 + 5 / 60, '2天 03:05'],
  [59 / 60, '00:59'],
  [-1, '已截止'],
])('counts down %d hours as %s', (hours, text) => expect(countdownOf({ deadline_time: at(hours) }, NOW).text).toBe(text))

it('puts open announcements first, and what is unknown last', () => {
  // Record 1 has the best score but is past its deadline, so it comes last in all three orders.
  // Records 2 and 3 have no score and tie there, so the nearer deadline puts 3 first.
  const list = [
    { id: 1, match_score: 90, deadline_time: at(-1) },
    { id: 2, deadline_time: at(48), total_budget: 100, budget_used: 90 },
    { id: 3, deadline_time: at(24) },
    { id: 4, match_score: '50', total_budget: 20 },
  ].map(normalizeAnnouncement)
  const orderBy = (order: Parameters<typeof orderAnnouncements>[1]) => orderAnnouncements(list, order).map(({ id }) => id)
  expect(orderBy('match')).toEqual([4, 3, 2, 1])
  expect(orderBy('deadline')).toEqual([3, 2, 4, 1])
  expect(orderBy('budget')).toEqual([4, 2, 3, 1])
})
