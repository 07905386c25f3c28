import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import '@/start/member-keys'
import { clearSession, saveSession } from '@/utils/auth'
import * as capabilities from '@/utils/capabilities'
import { costOf, draftOf, emptyForm, formOf, problemOf, type PublishForm } from './draft'
import { usePublishing } from './usePublishing'

const form = (patch: Partial<PublishForm> = {}): PublishForm => ({ ...emptyForm(), title: '试吃', ...patch })

it.each<[patch: Partial<PublishForm>, problems: string[]]>([
  [{ title: ' ' }, ['needTitle', 'needBudget', '']],
  [{ total_quota: '5' }, ['', 'needReward', '']],
  [{ total_budget: '0', reward_integral: '-1', gift_description: '一份' }, ['', '', '']],
  [{ total_quota: 'x', total_budget: 'x', commission_rate: '2.5' }, ['', 'needBudget', '']],
  [{ total_quota: '5', commission_rate: '2.5', school_scope: 1, school_ids: ' ，' }, ['', '', 'needSchools']],
])('with %o it misses %o', (patch, problems) => {
  expect([0, 1, 2].map((step) => problemOf(form(patch), step))).toEqual(problems)
})

it('sends what was typed, and reads it again', () => {
  vi.spyOn(capabilities, 'areRewardsBound').mockReturnValue(true)
  const typed = form({
    total_quota: '5',
    reward_integral: '50',
    gift_description: ' 一份 ',
    deadline: '2026-05-03',
    school_scope: 1,
    school_ids: '10558，10559 abc',
  })
  const draft = draftOf(typed)
  expect(draft).toMatchObject({ total_budget: null, reward_type: 3, school_ids: [10558, 10559], deadline_time: '2026-05-03 23:59:59' })
  expect(draftOf(form())).not.toHaveProperty('deadline_time')
  expect(draftOf(formOf({ ...draft, total_budget: undefined, announcement_type: '校园任务' }))).toEqual(draft)
  expect([costOf(typed).total, costOf({ ...typed, total_budget: '150' }).total]).toEqual([250, 150])
  // Eggs on the page, yuan on the way.
  expect(draftOf({ ...typed, total_budget: '150' }).total_budget).toBe(1.5)
  expect(formOf({ total_budget: 1.5 }).total_budget).toBe('150')
})

it('takes the budget in yuan where rewards can become money', () => {
  vi.spyOn(capabilities, 'areRewardsBound').mockReturnValue(false)
  const typed = form({ total_quota: '5', reward_integral: '50', total_budget: '99.5' })
  expect([draftOf(typed).total_budget, formOf({ total_budget: 99.5 }).total_budget, costOf(typed).total]).toEqual([99.5, '99.5', 250])
})

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('token', { id: 1 })
  return () => vi.useRealTimers()
})

it('creates one announcement, however often it is sent', async () => {
  let audit: unknown = fail(REFUSED.eggsShort, '金蛋余额不足')
  platform.api({
    'POST /daren/announcements': { id: 30 },
    'PUT /daren/announcements/30': {},
    'POST /daren/announcements/30/audit': () => audit,
  })
  const page = usePublishing()
  await page.open({})
  page.goTo(page.step.value + 1)
  expect(page.step.value).toBe(0)
  Object.assign(page.form, { title: '试吃', total_quota: '5', reward_integral: '50' })
  await page.save(true)
  expect([platform.calls('showToast').at(-1)?.title, page.form.title]).toEqual(['金蛋余额不足', '试吃'])
  audit = { status: 1 }
  void page.save(true)
  await vi.advanceTimersByTimeAsync(900)
  expect(
    platform.requests.filter(({ method }) => method !== 'GET').map(({ method, path }) => `${method} ${path.split('/daren')[1]}`),
  ).toEqual(['POST /announcements', 'POST /announcements/30/audit', 'PUT /announcements/30', 'POST /announcements/30/audit'])
  expect(platform.calls('redirectTo')).toMatchObject([{ url: '/pages/user/announcement/list' }])
})

it('goes back step by step, and keeps what was typed when the page is left all the same', async () => {
  const page = usePublishing()
  await page.open({})
  Object.assign(page.form, { title: '试吃', total_quota: '5', reward_integral: '50' })
  page.goTo(page.step.value + 1)
  expect([page.back(), page.step.value, page.back()]).toEqual([true, 0, false])
  page.goTo(page.step.value + 1)
  page.addSchool({ school_id: 3, school_name: '河大' })
  await nextTick()

  const again = usePublishing()
  await again.open({})
  expect([again.form.title, again.step.value, again.schoolNames.value]).toEqual(['试吃', 1, { 3: '河大' }])
  clearSession()
  saveSession('token', { id: 2 })
  const other = usePublishing()
  await other.open({})
  expect(other.form.title).toBe('')
})

it('opens a stored one only with its record in the form, and only while it can be changed', async () => {
  let record: unknown = fail(500, '')
  platform.api({ 'GET /daren/announcements/30': () => record })
  const page = usePublishing()
  await page.open({ id: '30' })
  expect(page.state.value).toBe('error')
  record = { id: 30, is_mine: true, status: 3, title: '手工皂', refused_reason: '写清楚成分' }
  await page.load()
  expect([page.state.value, page.form.title, page.refusedReason.value]).toEqual(['ready', '手工皂', '写清楚成分'])
  // Another answer, later, is no reason to take away what was typed.
  page.form.title = '手工皂试用'
  await page.load()
  record = fail(500, '')
  await page.load()
  expect([page.state.value, page.form.title]).toEqual(['ready', '手工皂试用'])
  record = { id: 30, is_mine: true, status: 2 }
  await page.load()
  expect(page.state.value).toBe('closed')
})
