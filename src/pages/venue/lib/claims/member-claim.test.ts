import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { taskOf } from '@/subjects/tasks/task'
import { saveSession } from '@/utils/auth'
import { readClaimEntry } from './entry'
import { useClaimLogin } from './useClaimLogin'
import { taskMeta, useMemberClaim } from './useMemberClaim'
import { sizeItems, useSizes } from './useSizes'

it.each([
  [{ scene: 'mc88', m: '3' }, { merchantId: 88 }],
  [{ scene: 'Brand7' }, { merchantId: 7 }],
  [{ scene: '7' }, { merchantId: 7 }],
  [{ scene: 'mc0', merchant_id: '3' }, { merchantId: 3 }],
  [{ scene: 's15' }, { merchantId: 0, storeId: 15 }],
  [
    { scene: 't3-B_2', m: '7' },
    { merchantId: 7, storeId: 3, tableNo: 'B_2' },
  ],
  [
    { scene: 'x9', id: '4', sid: '5', table: ' 8 ' },
    { merchantId: 4, storeId: 5, tableNo: '8' },
  ],
])('reads from %o whose eggs they are', (query, entry) => {
  expect(readClaimEntry(query)).toMatchObject(entry)
})

it('says how often a task can be done and how many places are left', () => {
  expect(taskMeta(taskOf({ task_period: 'daily', total_count: 5, taken_count: 7 }))).toBe('每天一次 · 还剩 0 个名额')
})

it('tells confirmed, corrected and added sizes apart', () => {
  const row = (category_l2: string, size_value: string) => ({ category_l1: '上装', category_l2, size_value, sizes: [] })
  const rows = [row('外套', 'L'), row('T 恤', 'M'), row('帽子', ''), row('裤子', 'S')]
  const choices = { '上装|外套|L': 'L', '上装|T 恤|M': 'L', '上装|帽子|': '58' }
  expect(sizeItems(rows, choices).map(({ category_l2, action }) => `${category_l2} ${action}`)).toEqual([
    '外套 confirm',
    'T 恤 correct',
    '帽子 add',
  ])
})

it('keeps a size that is chosen while the others are being saved, and shows only those as saved', async () => {
  const rows = ['外套', '裤子'].map((category_l2) => ({ category_l1: '上装', category_l2, size_value: 'M', sizes: ['M', 'L'] }))
  const { model: sizes } = await openModel(() => useSizes(() => 7))
  platform.api({
    'GET /consumer/size-assistant': { agreed: 1, rows },
    'POST /consumer/size-assistant/save': () => void sizes.choose(rows[1]!, 'L'),
  })
  await sizes.load()
  sizes.choose(rows[0]!, 'L')
  await sizes.save()
  expect([sizes.rows.value.map(({ size_value }) => size_value), sizeItems(sizes.rows.value, sizes.choices.value)]).toMatchObject([
    ['L', 'M'],
    [{ category_l2: '裤子', size_value: 'L' }],
  ])
})

const claims = () => platform.requests.filter(({ path }) => path === '/consumer/claim/claim').length
const count = (path: string) => platform.requests.filter((request) => request.path === path).length
beforeEach(() =>
  platform.api({
    'GET /consumer/claim/profile': { found: true, claimable_points: 30, accounts: [{ merchant_id: 7 }] },
    'POST /consumer/claim/claim': { granted_points: 30, claim_gift_points: 20 },
    'POST /consumer/claim/touch': {},
    'GET /brand/detail': { id: 7, homepage_id: 7, name: '一盏茶社' },
    'GET /community/brand-home/7': { brand: { id: 7, name: '一盏茶社' } },
    'GET /brand-task/list': { list: [] },
    'GET /consumer/size-assistant': { agreed: true, rows: [], reward_points: 0 },
    'GET /subscribe/templates': { list: [] },
  }),
)

it('claims once for two taps, and counts up to what was granted', async () => {
  saveSession('token', {})
  const page = useMemberClaim()
  await page.open(readClaimEntry({ m: '7', src: 'table' }))
  expect([page.brand.name, count('/consumer/claim/touch')]).toEqual(['一盏茶社', 1])
  vi.useFakeTimers()
  await Promise.all([page.claim(), page.claim()])
  expect([claims(), platform.calls('showToast').at(-1)!.title]).toEqual([1, '到账 50 枚金蛋'])
  await vi.advanceTimersByTimeAsync(1200)
  expect([page.counter.shown.value, page.counter.isShown.value, page.isGuideShown.value]).toEqual([50, true, true])
  await vi.advanceTimersByTimeAsync(2700)
  expect(page.counter.isShown.value).toBe(false)
  vi.useRealTimers()
})

it('shows the tasks of a brand that has no home page of its own', async () => {
  platform.api({ 'GET /brand/detail': { id: 7, name: '一盏茶社' }, 'GET /brand-task/list': { list: [{ id: 5 }] } })
  const page = useMemberClaim()
  await page.open(readClaimEntry({ scene: 'mc7' }))
  expect([page.brand.id, page.tasks.value?.length]).toEqual([7, 1])
})

it('is logged out without a word when the session has ended, and goes where all eggs are when no brand is named', async () => {
  saveSession('token', {})
  platform.api({ 'GET /consumer/claim/profile': fail(401, '', 401) })
  const page = useMemberClaim()
  await page.open(readClaimEntry({ m: '7' }))
  expect([page.isLoggedIn.value, platform.calls('showToast')]).toEqual([false, []])
  await useMemberClaim().open(readClaimEntry({ scene: 's15' }))
  expect(platform.calls('redirectTo').at(-1)!.url).toBe('/pages/user/consumer-equity')
})

it('refuses a wrong number or a short code before anything is sent', async () => {
  const login = useClaimLogin(() => {})
  login.agreed.value = true
  login.form.value.phone = '12345678901'
  await login.sendCode()
  login.form.value.phone = '13800000001'
  login.form.value.code = '123'
  await login.logIn()
  expect(platform.calls('showToast').map(({ title }) => title)).toEqual(['请输入正确的手机号', '请输入验证码'])
  expect(platform.requests).toEqual([])
})
