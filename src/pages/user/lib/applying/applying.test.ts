import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { normalizeAnnouncement } from '@/components/announcement/record'
import { saveSession } from '@/utils/auth'
import { useCreatorHub } from '../hub/useCreatorHub'
import WorkRow from '../hub/WorkRow.vue'
import { applicationView } from './applications'
import { platformName } from './platforms'
import { colourOf } from './reviewers'
import { useApplyForm } from './useApplyForm'
import { useWorkForm } from './useWorkForm'

const toast = () => platform.calls('showToast').at(-1)?.title
const sent = (path: string) =>
  platform.requests
    .filter(({ path: to, method }) => method === 'POST' && to.endsWith(path))
    .map(({ data }) => data as Record<string, string>)

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('token', { id: 2 })
  return () => vi.useRealTimers()
})

it('names an application by whatever it has, and says how far it is', () => {
  const record = { id: 9, announcement_id: 0, status: 2, title: '自己的', announcement: { id: 4, title: '拍一杯拿铁' } }
  expect(applicationView(record)).toMatchObject({ title: '拍一杯拿铁', announcementId: 4, look: { name: '待品牌确认', tone: 'is-info' } })
  const unnamed = { ...record, announcement: { id: 4, brand_name: '一盏茶社', brand_hidden: 1 } }
  expect(applicationView(unnamed)).toMatchObject({ brand: { name: '' }, place: '' })
  const bare = { id: 9, announcement_id: 5, status: 7, announcement: null as never }
  expect(applicationView(bare)).toMatchObject({ title: '任务通告', announcementId: 5, look: { name: '7', tone: '' } })
})

it('names a platform in the language of whoever reads, not of whoever saved the card', () => {
  const names = [platformName('xiaohongshu', 'Xiaohongshu'), platformName('zhihu', 'Zhihu'), platformName('other', 'Podcast')]
  expect(names).toEqual(['小红书', '知乎', 'Podcast'])
})

it('gives each reviewer a lasting colour', () => {
  expect([colourOf(null), colourOf('阿栗'), colourOf('a very long name that wraps around')]).toEqual([
    '#4B3FE3',
    colourOf('阿栗'),
    expect.stringMatching(/^#/),
  ])
})

const cards = [
  { id: 1, platform: 'douyin', platform_name: '抖音', nickname: '一分钟', fans_count: 3000 },
  { id: 2, platform: 'tieba', platform_name: '贴吧', nickname: '阿栗', is_default: 1, extra_data: { description: '写咖啡' } },
]

it('fills in what is empty, keeps the card that was picked, and stays when it is refused', async () => {
  let answer: unknown = fail(REFUSED.notNow, '你已经报过名了')
  platform.api({
    'GET /daren/announcements/7': { id: 7, title: '拍一杯拿铁', budget_status: 0 },
    'GET /user/profile': { nickname: '栗子' },
    'GET /user/security-info': fail(500, ''),
    'GET /daren-cards': { list: cards },
    'POST /daren/announcements/7/apply': () => answer,
  })
  const page = useApplyForm()
  const opening = page.open('7')
  await page.submit()
  expect(toast()).not.toBe('请先添加达人名片')
  await opening
  expect(page.form).toMatchObject({ name: '栗子', phone: '', platform: 'dianping', bio: '写咖啡' })
  page.pick(page.cards.value[0]!)
  expect(page.form).toMatchObject({ name: '一分钟', platform: 'douyin', bio: '抖音 · 一分钟 · 3,000 粉丝' })
  await page.open('7')
  expect([page.card.value?.id, page.form.name]).toEqual([1, '一分钟'])

  for (const phone of ['', '23800000002', '1380000000']) {
    page.form.phone = phone
    await page.submit()
    expect(toast()).toBe('请填写 11 位手机号')
  }
  page.form.phone = '13800000002'
  await page.submit()
  expect([toast(), platform.calls('navigateBack').length]).toEqual(['你已经报过名了', 0])
  answer = { id: 3 }
  void page.submit()
  await vi.advanceTimersByTimeAsync(1400)
  // The page is still there, and takes no second tap.
  void page.submit()
  await vi.advanceTimersByTimeAsync(200)
  expect(sent('/apply')).toHaveLength(2)
  expect(JSON.parse(sent('/apply')[1]!.apply_message!)).toMatchObject({ name: '一分钟', phone: '13800000002', platform: 'douyin' })
})

it('keeps the introduction that was typed, not that of a card that was picked', async () => {
  platform.api({ 'GET /daren/announcements/7': { id: 7 }, 'GET /daren-cards': { list: cards } })
  const openForm = async (typed = '') => {
    const page = useApplyForm()
    const opening = page.open('7')
    page.form.bio = typed
    await opening
    await nextTick()
    return page
  }
  const first = await openForm()
  first.pick(first.cards.value[0]!)
  await nextTick()
  const second = await openForm()
  expect([second.card.value?.id, second.form.bio]).toEqual([2, '写咖啡'])
  second.pick(second.cards.value[0]!)
  second.form.bio = '拍过三家小店'
  await nextTick()
  expect((await openForm()).form.bio).toBe('拍过三家小店')
  // Also what was written while the cards were on their way.
  expect((await openForm('每周一家')).form.bio).toBe('每周一家')
  expect((await openForm()).form.bio).toBe('每周一家')
})

it.each([
  [1, '报名成功'],
  [0, '没有报上名，请再试一次'],
])('asks the announcement (%i) where the answer to an application says nothing', async (apply_status, words) => {
  platform.api({
    'GET /daren/announcements/7': { id: 7 },
    'GET /user/profile': {},
    'GET /user/security-info': { phone_full: '13800000002' },
    'GET /daren-cards': { list: cards },
    'POST /daren/announcements/7/apply': () => null,
  })
  const page = useApplyForm()
  await page.open('7')
  platform.api({ 'GET /daren/announcements/7': { id: 7, apply_status } })
  void page.submit()
  await vi.advanceTimersByTimeAsync(100)
  expect(toast()).toBe(words)
})

it.each([
  [fail(REFUSED.barred, '还不是达人'), '请先添加达人名片'],
  [fail(500, '', 500), undefined],
])('asks for a card where the server refuses a list of them, not where none came', async (refusal, words) => {
  platform.api({ 'GET /daren/announcements/7': { id: 7 }, 'GET /daren-cards': refusal })
  const page = useApplyForm()
  await page.open('7')
  await vi.advanceTimersByTimeAsync(3000)
  const before = platform.calls('showToast').length
  await page.submit()
  expect(platform.calls('showToast')[before]?.title).toBe(words)
})

it('takes an address where the announcement did not load, and keeps the form during another try', async () => {
  platform.api({
    'GET /daren/announcements/7': fail(500, '', 500),
    'GET /user/security-info': { phone_full: '13800000002' },
    'GET /daren-cards': { list: cards },
    'POST /daren/announcements/7/apply': { id: 3 },
  })
  const page = useApplyForm()
  await page.open('7')
  expect([page.isReady.value, page.takesAddress.value]).toEqual([true, true])
  const trying = page.reload()
  expect([page.state.value, page.isReady.value]).toEqual(['loading', true])
  await trying
  page.form.address = '小河路 8 号'
  void page.submit()
  await vi.advanceTimersByTimeAsync(100)
  expect(JSON.parse(sent('/apply')[0]!.apply_message!)).toMatchObject({ address: '小河路 8 号' })
})

it.each([
  [{ apply_status: 2, budget_status: 1, budget_status_text: '名额已满' }, '你已经报过名了'],
  [{ block_reason: '达人等级到 Lv.2 才能接' }, '达人等级到 Lv.2 才能接'],
  [{ budget_status: 1, budget_status_text: '名额已满' }, '名额已满'],
  [{ budget_status: 3 }, '当前不可报名'],
  [{ budget_status: 0, budget_status_text: '可接单' }, ''],
  [{ deadline_time: '2020-01-01 23:59:59' }, '已截止'],
])('says before the form is filled in why %j is closed', async (announcement, reason) => {
  platform.api({ 'GET /daren/announcements/7': { id: 7, status: 2, ...announcement }, 'GET /daren-cards': { list: [] } })
  const page = useApplyForm()
  await page.open('7')
  expect(page.unfit.value).toBe(reason)
})

it('sends nothing before it knows the application, and never writes over what was typed', async () => {
  let come: (answer: unknown) => void = () => {}
  platform.api({
    'GET /daren/applications/5': () => new Promise((resolve) => void (come = resolve)),
    'POST /daren/applications/5/submit': { status: 2 },
  })
  const page = useWorkForm()
  const opening = page.open({ application_id: '5' })
  await vi.advanceTimersByTimeAsync(6100)
  expect(page.isLoading.value).toBe(false)
  page.form.link = 'example.com/mine'
  await page.submit()
  come({
    id: 5,
    status: 1,
    content_url: 'https://example.com/old',
    content_screenshot: '/uploads/a.png',
    announcement: { content_type: 3 },
  })
  await opening
  expect(page.form).toEqual({ link: 'example.com/mine', pictures: ['/uploads/a.png'], contentType: 0 })

  await page.submit()
  expect(toast()).toBe('请输入有效的作品链接')
  page.form.link = ' HTTPS://example.com/mine '
  await page.submit()
  expect([toast(), sent('/submit').length]).toEqual(['请选择内容形式', 0])
  page.form.contentType = 2
  await nextTick()
  // One step back, and it all stands there again.
  const again = useWorkForm()
  platform.api({ 'GET /daren/applications/5': { id: 5, status: 1, announcement: { content_type: 3 } } })
  await again.open({ application_id: '5' })
  expect(again.form).toMatchObject({ link: ' HTTPS://example.com/mine ', contentType: 2 })
  void page.submit()
  await vi.advanceTimersByTimeAsync(100)
  // What the server has is not uploaded again.
  expect(sent('/submit')).toMatchObject([
    { content_url: 'HTTPS://example.com/mine', content_screenshot: '/uploads/a.png', actual_content_type: 2 },
  ])
})

it.each([
  [{ application_id: 'x' }, '缺少报名记录编号'],
  [{ id: '8' }, '当前状态不可提交作品，请返回查看最新进度'],
  [{ id: '9' }, '报名记录不存在'],
])('shows no form for %o', async (query, problem) => {
  platform.api({ 'GET /daren/applications/8': { id: 8, status: 2 }, 'GET /daren/applications/9': { status: 0 } })
  const page = useWorkForm()
  await page.open(query as Record<string, string>)
  expect(page.problem.value).toBe(problem)
})

it('says that applications wait where none is under way, and opens money to a plain yes alone', async () => {
  platform.api({
    'GET /user/profile': { daren_level: 2 },
    'GET /daren/invites': {},
    'GET /daren/commission': { summary: { available_commission: '12.50', withdraw_enabled: 'true' } },
    'GET /daren/applications': ({ data }: { data?: unknown }) => ({
      list: Number((data as { status: unknown }).status) === 0 ? [{ id: 1 }] : [],
    }),
  })
  const { model } = await openModel(useCreatorHub)
  await model.show()
  expect([model.works.value, model.waiting.value]).toEqual([[], 1])
  expect([model.available.value, model.canWithdraw.value]).toEqual([12.5, false])
})

it('tells nobody what they lack as a creator while their invitation is unknown', async () => {
  const answers = { 'GET /user/info': { id: 2 }, 'GET /daren/check': { is_daren: false, is_pending: false } }
  platform.api({ ...answers, 'GET /daren/invites': fail(500) })
  const { model } = await openModel(useCreatorHub)
  await model.show()
  expect([model.isInviteLost.value, model.joining.value]).toEqual([true, undefined])
  platform.api({ ...answers, 'GET /daren/invites': () => null })
  await model.show()
  expect(model.isInviteLost.value).toBe(false)
  platform.api({ ...answers, 'GET /daren/invites': { is_daren: false, invites: [{ reason: '【消费】够了', created_at: '2026-12-24' }] } })
  await model.show()
  expect([model.isInviteLost.value, model.invite.value?.reason]).toEqual([false, '够了'])
})

it('says that yuan come as gold eggs, but not of what is promised in gold eggs anyway', () => {
  const shown = ['¥30.80-72.60', '300 金蛋 · 本子一套'].map((reward) => {
    const record = { id: 1, announcement_id: 7, status: 1, reward, announcement: { id: 7, title: '拍书桌', pays_eggs_only: true } }
    return mount(WorkRow, { props: { work: normalizeAnnouncement(record) } }).text()
  })
  expect(shown).toEqual([expect.stringContaining('¥30.80-72.60付金蛋'), expect.not.stringContaining('金蛋')])
})
