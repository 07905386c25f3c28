import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { SIGNIN_REFUSED } from '@/api/codes/signin'
import { TASK_REFUSED } from '@/api/codes/task'
import { saveSession } from '@/utils/auth'
import { buildSigninRewardRows } from './signin-rewards'
import { useClaimRun } from './useClaimRun'
import { useClaims } from './useClaims'
import { useEarnings } from './useEarnings'
import { useSigninPanel } from './useSigninPanel'
import { canOpenFree, useWelfare } from './useWelfare'

beforeEach(() => saveSession('a.b.c', { id: 1 }))

const streak = {
  rewards: [
    { days: 1, name: '每日签到', can_claim: true },
    { days: 7, points: 30, name: '连续 7 天' },
    { days: 30, points: 200 },
    { days: 0 },
  ],
}
const info = {
  rewards: [
    { day: 30, milestone_id: 7, can_claim: true },
    { days: 7, claimed: false },
  ],
}

it('puts the rewards of a streak together, none of them claimable twice', () => {
  const rows = (days: number, claimed: number[] = []) =>
    buildSigninRewardRows(streak, info, days, new Set(claimed)).map(({ can_claim, claimed }) => [can_claim, claimed])
  expect(rows(6)).toEqual([
    [false, false],
    [false, false],
    [true, false],
  ])
  expect(rows(7, [30])).toEqual([
    [false, false],
    [true, false],
    [false, true],
  ])
})

/** A page with one reward of each kind; the server answers as the test says. */
async function openPage(answers: object = {}) {
  platform.api({
    'GET /signin/rewards': info,
    'GET /signin/continuous-rewards': streak,
    'GET /signin/status': { has_signed_today: false, continuous_days: 6 },
    'GET /welfare/chest-status': {
      chest: { next_action: 'free', can_open: true },
      ladder: [{ count: 3, reward_integral: 15, can_claim: true }],
    },
    'GET /user/tasks': { list: [{ id: 4, record_id: 4, title: '喝一杯', user_task_status: 10, reward_integral: 60 }] },
    'POST /welfare/chest/open': { reward_integral: 6 },
    'POST /signin/claim-milestone': { points_awarded: 200 },
    'POST /welfare/ladder/claim': { reward_integral: 15 },
    'POST /unified/records/4/claim-reward': {},
    ...answers,
  })
  const panel = useSigninPanel(useEarnings(() => true).earnings)
  const welfare = useWelfare()
  const load = () => Promise.all([panel.loadSigninPanel(), welfare.loadSummary(), welfare.loadClaimableTasks()])
  const page = {
    popup: vi.fn(),
    tapCue: vi.fn(),
    coinCue: vi.fn(),
    reloadWelfare: vi.fn(load),
    reloadSummary: vi.fn(async () => {}),
    reloadEarnings: vi.fn(async () => {}),
    paid: vi.fn(async () => {}),
    fly: vi.fn(),
  }
  const claims = useClaims(panel, welfare.summary, page)
  await load()
  return { panel, welfare, page, claims, run: useClaimRun(claims, { ...welfare, rewards: panel.rewards }, page) }
}
const posts = () => platform.requests.filter(({ method }) => method === 'POST').map(({ path }) => path)
const toast = () => platform.calls('showToast').at(-1)
const refusal = (message: string) => fail(TASK_REFUSED.notMet, message)
const NOTHING = {
  'GET /signin/rewards': {},
  'GET /signin/continuous-rewards': {},
  'GET /welfare/chest-status': { chest: {}, ladder: [] },
  'GET /user/tasks': { list: [] },
}

it('claims all that waits in turn, and says it once', async () => {
  const { run } = await openPage()
  const running = run.claimAllRewards()
  platform.api(NOTHING)
  await Promise.all([running, run.claimAllRewards()])
  expect(posts()).toEqual(['/welfare/chest/open', '/signin/claim-milestone', '/welfare/ladder/claim', '/unified/records/4/claim-reward'])
  expect(toast()).toMatchObject({ title: '全部领到了', icon: 'success' })

  const sent = posts().length
  await run.claimAllRewards()
  expect([toast().title, posts().length]).toEqual(['现在没有可领的奖励', sent])
})

it('says that all came, also where the chest is slowly read anew', async () => {
  const soon = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms, {}))
  const { run, page, welfare } = await openPage({
    'GET /welfare/chest-status': () => ({ chest: { next_action: 'free', can_open: true }, ladder: [{ count: 3, can_claim: true }] }),
    'POST /welfare/ladder/claim': () => soon(20),
  })
  page.reloadSummary.mockImplementation(() => soon(5).then(welfare.loadSummary))
  await run.claimAllRewards()
  expect(toast().title).toBe('全部领到了')
})

it.each([
  [{}, true],
  [{ cooldown_remaining: 30 }, false],
  [{ can_open: false }, false],
])('knows whether the free chest waits, also where only the wait is told: %j', (chest, isWaiting) => {
  expect(canOpenFree({ next_action: 'free', ...chest })).toBe(isWaiting)
})

it('gives the reason of the first claim that failed', async () => {
  const { run } = await openPage({
    'POST /welfare/chest/open': refusal('宝箱坏了'),
    'POST /signin/claim-milestone': refusal('签到奖励坏了'),
    'POST /welfare/ladder/claim': refusal('阶梯坏了'),
    'POST /unified/records/4/claim-reward': refusal('任务坏了'),
  })
  await run.claimAllRewards()
  expect(toast()).toMatchObject({ title: '签到奖励坏了', icon: 'none' })
})

it('shows what each chosen reward brought, and keeps those that failed', async () => {
  const { run, page } = await openPage({ 'POST /welfare/ladder/claim': refusal('还没到') })
  await run.openClaims()
  expect(run.sheet.value.map(({ key, name }) => `${key} ${name}`)).toEqual([
    'chest-free 免费宝箱',
    'signin-30-7 累计签到 30 天',
    'ladder-3 今天完成 3 个任务',
    'task-4 喝一杯',
  ])
  run.toggle('task-4')
  await run.claimSelected()
  expect(run.result).toMatchObject({
    visible: true,
    total: 206,
    hasFailed: true,
    rows: [{ amount: 6 }, { amount: 200 }, { amount: 0, error: '没领到，稍后再试' }],
  })
  expect([run.selected.value, run.isSheetOpen.value, page.fly.mock.calls]).toEqual([['ladder-3'], false, [['.floating-claim-btn']]])
})

it('counts no ad coins as gold eggs', async () => {
  const task = { id: 4, record_id: 4, title: '看视频', user_task_status: 10, reward_integral: 60, reward_unit: 'ad_coin' }
  const { run, claims, welfare, page } = await openPage({ ...NOTHING, 'GET /user/tasks': { list: [task] } })
  await claims.claimTaskReward({ ...welfare.claimableTasks.value[0]! })
  expect(page.popup).toHaveBeenCalledWith('领取', 60, '', true)
  await run.openClaims()
  expect([run.result.total, toast().title]).toEqual([0, '广告币已到账'])
})

it('promises no reward for a streak that has brought them all', async () => {
  const { claims, page } = await openPage({ 'GET /signin/status': { continuous_days: 30 }, 'POST /signin': { points_earned: 10 } })
  await claims.signInToday()
  expect(page.popup).toHaveBeenCalledWith('签到成功', 10, '已连续签到 31 天')
})

it('signs in, and tells what the next days bring', async () => {
  const { claims, panel, page } = await openPage({ 'POST /signin': { points_earned: 10 } })
  await Promise.all([claims.signInToday(), claims.signInToday()])
  expect(page.popup.mock.calls).toEqual([['签到成功', 10, '已连续签到 7 天，签满 7 天还有奖励']])
  expect(posts()).toEqual(['/signin'])

  platform.api({ 'POST /signin': fail(SIGNIN_REFUSED.already, '今日已经签到'), 'GET /signin/status': { signed: true, continuous_days: 7 } })
  panel.signin.has_signed_today = false
  await claims.signInToday()
  expect([panel.signin.has_signed_today, platform.calls('showToast').length]).toEqual([true, 0])
  // A tap on what is done gets an answer.
  await claims.signInToday()
  expect(platform.calls('showToast')).toMatchObject([{ title: '今日已经签到' }])
})
