import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { SIGNIN_REFUSED } from '@/api/codes/signin'
import { saveSession } from '@/utils/auth'
import { monthCells } from './dates'
import { groupByMonth, timeOf } from './history'
import { buildTierCards, iconOf, readTiers } from './tiers'
import { useMakeup } from './useMakeup'
import { useSigninPage } from './useSigninPage'
import RewardPage from '../reward.vue'

it('lays a month out from its first weekday, and tells missed days from coming ones', () => {
  const now = Date.parse('2026-03-04T09:00:00+08:00')
  const cells = monthCells(
    2026,
    3,
    [
      { date: '2026-03-02', signed: true, points: 10 },
      { date: '2026-03-01', signed: true, points: 0 },
    ],
    '',
    now,
  )
  expect(cells.slice(0, 5).map(({ day, state, badge }) => [day, state, badge])).toEqual([
    [1, 'signed', ''],
    [2, 'signed', '+10'],
    [3, 'missed', ''],
    [4, 'today', ''],
    [5, 'future', ''],
  ])
  expect(
    monthCells(2026, 3, [], '2026-03-03', now)
      .slice(0, 4)
      .map(({ state }) => state),
  ).toEqual([undefined, undefined, 'missed', 'today'])
  expect([monthCells(2026, 8, [], '', now).findIndex(({ day }) => day === 1), monthCells(2026, 2, [], '', now).length]).toEqual([6, 28])
})

it('shows how far a streak is from each reward', () => {
  const tier = (days: number, more = {}) => ({ days, points: 5, ...more })
  const cards = buildTierCards(
    readTiers({ data: { milestones: [tier(7), tier(200), tier(0), tier(2, { can_claim: true })], current_streak: 2 } }),
  )
  expect(cards.map(({ progress, look, current }) => [progress, look[0], current])).toEqual([
    [29, 'gift-filled', false],
    [1, 'star-filled', false],
    [100, 'star-filled', false],
    [100, 'vip-filled', true],
  ])
  expect(buildTierCards({ tiers: [tier(200)], streak: 199 })[0]).toMatchObject({ progress: 99, look: ['gift-filled', '#EA580C'] })
  expect([iconOf('🏆')[0], iconOf('cup-1')[0], iconOf('constructor')[0], iconOf('!')[0]]).toEqual([
    'medal-filled',
    'cup-1',
    'constructor',
    'gift-filled',
  ])
})

it("reads a member's streak, rewards and place under the names that other pages know, too", async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('a.b.c', { id: 1 })
  platform.api({
    'GET /signin/status': { checked_today: 1, checkin_days: 4 },
    'GET /signin/history': [],
    'GET /signin/continuous-rewards': { continuous_rewards: [{ day: 7, reward_integral: 20 }] },
    'GET /signin/ranking': { list: [], my_rank: { rank: 3 } },
    'GET /user/profile': {},
  })
  const { page, ranking, load } = useSigninPage()
  await load()
  expect([page.signed, page.streak, page.tiers, ranking.mine]).toMatchObject([true, 4, [{ days: 7, points: 20 }], 3])
})

it('sorts records by month, newest first', () => {
  const row = (date: string, signTime?: string) => ({ id: 1, date, points: 1, signTime })
  expect(groupByMonth([row('2025-12-31'), row('2026-01-02'), row('2026-01-01')]).map(({ key, m, rows }) => [key, m, rows.length])).toEqual([
    ['2026-01', 1, 2],
    ['2025-12', 12, 1],
  ])
  expect([timeOf(row('2026-03-07', '2026-03-07 08:05:00')), timeOf(row('2026-03-07'))]).toEqual(['08:05', ''])
})

it('takes a refusal that says "signed already" for what it is, and pays nothing twice', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('a.b.c', { id: 1 })
  platform.api({
    'GET /signin/status': { signed: false, has_signed_today: false, continuous_days: 2, today_reward: 50, signed_dates: [] },
    'GET /signin/history': { list: [{ id: 1, date: '2026-03-01', points: 0, points_earned: 5 }] },
    'GET /signin/continuous-rewards': {
      rewards: [
        { days: 1, points: 1 },
        { days: 3, points: 10 },
      ],
    },
    'GET /signin/ranking': fail(500, '', 500),
    'GET /user/profile': { available_integral: 100 },
    'POST /signin': fail(SIGNIN_REFUSED.already, '今日已经签到'),
  })
  const { page, records, rules, load, signIn } = useSigninPage()
  await load()
  expect([page.base, page.balance, records.value[0]?.points, rules.value.length]).toEqual([50, 100, 0, 4])
  await signIn()
  expect([page.signed, page.streak, page.balance]).toEqual([true, 2, 100])
  // A new day has begun.
  platform.api({ 'POST /signin': { points_earned: 50 } })
  await signIn()
  expect([page.signed, page.streak, page.balance]).toEqual([true, 3, 150])
})

it('offers no more days than the limit and the eggs allow', async () => {
  platform.api({
    'GET /signin/makeup-info': {
      dates: [{ date: '2026-03-01' }, { date: '2026-03-02', cost: 50 }, { date: '2026-03-03', cost: 50 }],
      used_count: 2,
      user_points: 120,
    },
    'POST /signin/makeup': fail(SIGNIN_REFUSED.notMendable, '所选日期不能补签'),
  })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { info, selected, total, obstacle, load, toggle, submit } = useMakeup()
  await load()
  expect(obstacle.value).toBe('signinMakeupPage.buttonSelect')
  for (const day of ['2026-03-01', '2026-03-02', '2026-03-03']) toggle(day)
  expect([selected.value.length, total.value, obstacle.value]).toEqual([2, 100, ''])
  platform.api({ 'GET /signin/makeup-info': { dates: [{ date: '2026-03-02' }], user_points: 120 } })
  await submit()
  expect([selected.value.length, platform.calls('showToast').at(-1)?.title]).toEqual([2, '所选日期不能补签'])
  await load()
  expect(selected.value).toEqual(['2026-03-02'])
  // What was paid for is offered no more, also if the page doesn't load again.
  platform.api({ 'POST /signin/makeup': { new_continuous_days: 4 }, 'GET /signin/makeup-info': fail(500, '', 500) })
  await submit()
  expect(info.value).toMatchObject({ dates: [], balance: 70, streak: 4 })
})

it('offers a reward no more where only the answer to taking it got lost', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  saveSession('a.b.c', { id: 1 })
  const tier = { days: 7, points: 70, can_claim: true, claimed: false }
  platform.api({
    'GET /signin/rewards': () => ({ continuous_rewards: [{ ...tier }], total_points: 100 }),
    'POST /signin/claim-reward': () => {
      Object.assign(tier, { can_claim: false, claimed: true })
      throw new Error('timeout')
    },
  })
  const page = await openPage(RewardPage)
  await vi.waitFor(() => expect(page.find('.tier').classes()).toContain('is-current'))
  await page.find('.tier').trigger('click')
  await vi.waitFor(() => expect(page.find('.tier').classes()).toContain('is-completed'))
})
