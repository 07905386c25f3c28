/*
 * Checks the customer list, the scan of a channel code and the merchant's figures against a faked
 * platform. The plain functions are called directly with a fixed time, while the composables are
 * opened through openModel and read through their refs. Answers are set with platform.api by
 * method and path; a later call replaces those it names and leaves the others standing. What was
 * sent and what was shown is then read back from the platform, so the order of steps within a test
 * matters.
 */
import { beforeEach, expect, it, test, vi } from 'vitest'
import '../texts-private-domain'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { CUSTOMER_KNOWN } from '@/api/codes/customer'
import { clearSession, saveSession } from '@/utils/auth'
import { maskContact } from '@/utils/phone'
import { customerRow, matches, recentIn, sayJoined } from './customers'
import { useChannelScan } from './useChannelScan'
import { useCustomers } from './useCustomers'
import { heatCells, useFigures } from './useFigures'
import { unbroken } from '@tests/unbroken'

// The route guard takes each path under /pages/ for a registered page; the scan test expects to be
// led to the login page.
vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: (url: string) => url.startsWith('/pages/') }))

const sent = (path: string) => platform.requests.filter((request) => request.path === path).map(({ data }) => data)
const toasts = () => platform.calls('showToast').map(({ title }) => title)
beforeEach(() => {
  // Several tests make requests fail on purpose, and the composables log that.
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  saveSession('a.b.c', { id: 7 })
})

/**
 * Two at night, so that hours and calendar days fall apart: three hours earlier is already
 * yesterday.
 */
const NOW = Date.parse('2026-05-20T02:00:00+08:00')
// Forty days back only the date is said. A time without a year comes back as written, and no time
// gives no words.
test.each([
  ['2026-05-20 00:30:00', '今天'],
  // Thirty hours ago, on the day before; and three hours ago, on the day before too.
  ['2026-05-19 23:00:00', '昨天'],
  ['2026-05-18 20:00:00', '2 天前'],
  ['2026-04-10 09:00:00', unbroken('4 月 10 日')],
  ['05-18 09:00', '05-18 09:00'],
  [undefined, ''],
])('somebody of %s came %s', (time, words) => expect(sayJoined(time, NOW)).toBe(words))

// Eleven digits keep the first three and the last four, thirteen keep three and two. Seven digits,
// or a number with a plus, stay as they are.
test.each([
  ['13800001234', '138****1234'],
  ['8613800001234', '861****34'],
  ['1234567', '1234567'],
  ['+8613800001234', '+8613800001234'],
])('%s is shown as %s', (phone, shown) => expect(maskContact(phone)).toBe(shown))

// The empty level is passed over for user_level, the WeChat id serves as the name, and the tag
// with an empty name is dropped.
it('reads a customer whatever the server calls things', () => {
  expect(
    customerRow({ level: '', user_level: 3, wechat_id: 'li', tags: [{ id: 1, name: '熟客' }, '旧', { id: 2, name: '' }] as never }),
  ).toMatchObject({ name: 'li', contact: '微信: li', level: 'LV3 白银', tags: ['熟客', '旧'] })
  // 0 counts as no level, so member_level is read, and 2.7 is rounded down to 2.
  expect(customerRow({ level: 0, member_level: '2.7' }).level).toBe('LV2 青铜')
  expect(customerRow({ level: 8 }).level).toBe('LV8')

  // The blanks around the keyword and its capitals must not matter: " LI " finds Lily.
  const wish = { keyword: ' LI ', level: '', time: '' }
  const customer = { name: 'Lily', phone: '139', created_at: '2026-05-19 03:00:00' }
  // The blank within "139 0000" is dropped before it is sought in 13900001111.
  expect([matches(customer, wish, NOW), matches({ phone: '13900001111' }, { ...wish, keyword: '139 0000' }, NOW)]).toEqual([true, true])
  expect(matches(customer, { ...wish, level: '1' }, NOW)).toBe(false)
  // 03:00 on the 19th is 23 hours before NOW and so within one day, though the date differs.
  // Without a date nobody fits a chosen time.
  expect([matches(customer, { ...wish, time: 'today' }, NOW), matches({ name: 'Lily' }, { ...wish, time: 'today' }, NOW)]).toEqual([
    true,
    false,
  ])

  // The first has a phone, so both contacts are joined; the second has none, and the description
  // is shown instead of the WeChat id.
  expect(
    recentIn({
      recentActivities: [
        { title: '许', phone: '135****1', wechat_id: 'x' },
        { name: '吴', wechat_id: 'w', description: '来过' },
      ],
    }),
  ).toMatchObject([
    { name: '许', desc: '135****1 / x' },
    { name: '吴', desc: '来过' },
  ])
  // A count becomes a share of 100 with 1 as the ceiling: 250 gives 1, and 40 gives 0.4.
  expect(
    heatCells([
      { weekday: 2, hour_of_day: 20, count: 250 },
      { day: 1, hour: 3, count: 40 },
    ]),
  ).toEqual([
    { day: 2, hour: 20, intensity: 1 },
    { day: 1, hour: 3, intensity: 0.4 },
  ])
})

it('asks the server for what was chosen, and adds a customer once all is there', async () => {
  platform.api({
    'GET /private-domain/customers': {
      list: [{ id: 1, name: '许老师' }],
      pagination: { current_page: 1, per_page: 20, total: 1, last_page: 1 },
    },
    'GET /private-domain/tags': { list: [] },
    'POST /private-domain/customers': fail(CUSTOMER_KNOWN, 'In your list already'),
  })
  const { model } = await openModel(useCustomers)
  model.choose({ level: '3' })
  // The same choice again changes nothing and must not ask again: two requests are expected, one
  // from opening and one for the level.
  model.choose({ level: '3' })
  // The one customer in the answer has no level, so the filter for level 3 drops him and the list
  // ends up empty.
  await vi.waitFor(() => expect(model.state.value).toBe('empty'))
  expect(sent('/private-domain/customers')).toEqual([
    { page: 1, per_page: 20 },
    { page: 1, per_page: 20, level: '3' },
  ])
  // The server may not know this filter.
  expect(model.rows.value).toEqual([])
  // The blank before the name is kept out of the request, which goes out only after the typing has
  // rested.
  model.type(' 许')
  // Nobody is called missing before the server was asked.
  expect(model.state.value).toBe('loading')
  await vi.waitFor(() => expect(sent('/private-domain/customers').at(-1)).toEqual({ page: 1, per_page: 20, level: '3', keyword: '许' }))

  // Three tries in a row: without a name, with a name but no contact, and complete but refused by
  // the server as known already. The form stays open after each.
  model.openForm()
  await model.save()
  model.draft.name = ' 沈 '
  await model.save()
  model.draft.wechat_id = 'shen'
  await model.save()
  expect(toasts().slice(0, 2)).toEqual(['先写下姓名', '电话和微信号至少填一个'])
  expect([toasts().at(-1), model.isAdding.value]).toEqual(['这位客户已经在名单里了', true])
  // The list is read again: it may lack whoever is known.
  expect(sent('/private-domain/customers').slice(-2)).toMatchObject([{ name: '沈', phone: '', wechat_id: 'shen', notes: '' }, { page: 1 }])

  // Another code this time: only the words in the message tell that the customer exists.
  platform.api({ 'POST /private-domain/customers': fail(40000, '客户已存在') })
  await model.save()
  expect(toasts().at(-1)).toBe('这位客户已经在名单里了')
  platform.api({ 'POST /private-domain/customers': { id: 2 } })
  await model.save()
  expect(model.isAdding.value).toBe(false)
})

it('never shows figures under another time than their own', async () => {
  const list = { list: [{ label: '05/20', value: 2 }] }
  // Only the summary and the growth have an answer here. The other three parts are missing, which
  // is why isPartLost is expected.
  platform.api({ 'GET /private-domain/statistics': { totalCustomers: 3 }, 'GET /private-domain/statistics/growth': list })
  const { model } = await openModel(useFigures)
  await model.load()
  expect([model.summary.value?.totalCustomers, model.growth.value?.length, model.isPartLost.value]).toEqual([3, 1, true])
  // The growth of 7 days is still held when that of 30 days fails. It must disappear rather than
  // stand under the new range.
  platform.api({ 'GET /private-domain/statistics/growth': fail(500, '稍后再试') })
  await model.choose('30d')
  expect([model.summary.value?.totalCustomers, model.growth.value]).toEqual([3, undefined])
})

it('shows the result of a scan only when the server says yes', async () => {
  const { model } = await openModel(useChannelScan)
  const scan = async (result: string) => {
    platform.answers('scanCode', { result })
    await model.scan()
    // The scan does not wait for the server's answer, so the helper waits until neither of the two
    // is busy.
    await vi.waitFor(() => expect(model.isBusy.value).toBe(false))
  }
  // A text that does not begin with a number is turned down without a request.
  await scan('一句话')
  expect([model.message.value, sent('/channel/scan').length]).toEqual(['这不是门店的渠道码', 0])
  platform.api({ 'POST /channel/scan': { success: false, message: '这个码已经停用了' } })
  // Only the leading number counts, so 88 is sent. The refusal brings a message and no result.
  await scan('88abc')
  expect([model.message.value, model.result.value, sent('/channel/scan')]).toEqual([
    '这个码已经停用了',
    undefined,
    [{ channel_id: 88, scene_type: 'qrcode' }],
  ])
  // When the request itself fails, the page's own words are shown and not those of the server.
  platform.api({ 'POST /channel/scan': fail(500, '稍后再试') })
  await scan('88')
  expect(model.result.value).toBeUndefined()

  expect(model.message.value).toBe('没能查到这个码，再扫一次试试')

  // Without a session nothing is sent: the count stays at the two requests from before, and the
  // login page opens.
  clearSession()
  await scan('88')
  expect([sent('/channel/scan').length, platform.calls('navigateTo')[0]!.url]).toEqual([2, expect.stringContaining('/pages/login/index')])
  saveSession('a.b.c', { id: 7 })
  platform.api({ 'POST /channel/scan': { success: true, channel_name: '立牌' } })
  await scan('88')
  expect(model.result.value?.channel_name).toBe('立牌')
  // A full group is a result too, although success is false. The phone has vibrated once in the
  // whole test, for the scan that succeeded.
  platform.api({ 'POST /channel/scan': { success: false, message: '群满了', full_group_of: 3 } })
  await scan('88')
  expect([model.result.value, platform.calls('vibrateShort').length]).toMatchObject([{ full_group_of: 3 }, 1])
})
