import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { useUserStore } from '@/stores/user'
import { saveSession } from '@/utils/auth'
import { figuresOf, stepIn, timeWords, withStatus } from './flash'
import { groupClock, groupImage, groupTime, membersIn, myGroup, stockLeft, withGroupStatus } from './group'
import { confirmSale } from './payment'
import { useFlashSale } from './useFlashSale'
import { useGroupBuy } from './useGroupBuy'

const now = Date.parse('2026-05-01T10:00:00+08:00')
const HOUR = 3600_000
const at = (hours: number) => now + hours * HOUR
const prices = { id: 1, seckill_price: 9, original_price: 19 }

beforeEach(() => {
  vi.useFakeTimers({ now })
  return () => vi.useRealTimers()
})

it.each([
  [{ start_time: at(1), end_time: at(2) }, 'pending', '1 小时后开始'],
  [{ start_time: at(24), end_time: at(30) }, 'pending', '1 天后开始'],
  [{ start_time: at(-2), end_time: at(-1) }, 'ended', '已结束'],
  [{ start_time: at(-2), end_time: at(24 + 1 / 6) }, 'ongoing', '还剩 24:10:00'],
  [{ start_time: at(-2), end_time: at(37) }, 'ongoing', '还剩 1 天'],
  [{ start_time: 'soon', end_time: 'later' }, 'ongoing', ''],
  [{ start_time: at(-2), end_time: at(2), activity_status: 'disabled' as const }, 'disabled', '已结束'],
])('a flash sale %o is "%s" and says "%s"', (times, status, words) => {
  const sale = withStatus({ ...prices, ...(times as object) }, now)
  expect([sale.activity_status, timeWords(sale, now)]).toEqual([status, words])
})

it('fills no bar beyond its end, nor without figures', () => {
  expect(figuresOf({ ...prices, sold_quantity: 7, total_count: 5 })).toEqual({ sold: 7, total: 5, piecesLeft: 0, share: 100, isGone: true })
  expect(figuresOf(prices)).toEqual({ sold: 0, total: 0, piecesLeft: 0, share: 0, isGone: false })
  expect(membersIn({ current_members: 3 })).toMatchObject({ size: 2, missing: 0, share: 100 })
})

it('sells what nobody counts, or says that it is over', () => {
  expect(stepIn({}, figuresOf(prices).isGone)).toBe('rush')
  // Whoever waited for the beginning can buy at once.
  const early = { activity_status: 'pending' as const, block_reason: '活动还没有开始' }
  expect([stepIn(early, false), stepIn(early, false, true)]).toEqual(['notStarted', 'rush'])
  expect([stockLeft({ id: 1 }), stockLeft({ id: 1, stock: 3, sales_count: 5 })]).toEqual([undefined, 0])
})

it('reads a group-buy by its times, and its picture from wherever it lies', () => {
  const words = (start: number, end: number) =>
    groupTime(withGroupStatus({ id: 1, start_time: at(start) as never, end_time: at(end) as never }, now), now)
  expect([words(-2, 24.99), words(-2, 25), words(24.5, 30), words(25, 30), words(-2, -1)]).toEqual([
    '还剩 24 小时 59 分',
    '还剩 1 天',
    '24 小时后开始',
    '1 天后开始',
    '已结束',
  ])
  expect([groupClock(99 * HOUR), groupClock(100 * HOUR)]).toEqual(['99:00:00', '4 天 4 小时'])
  expect(groupImage({ id: 1, image_url: ' ', image: '../../static/a.png' })).toBe('static/a.png')
})

it.each([
  [
    { members: Array.from({ length: 7 }, () => ({})), required_members: 9 },
    { faces: 5, more: 2, missing: 2, isOpen: true },
  ],
  [
    { current_members: 7, group_status: 'expired' },
    { faces: 5, more: 0, missing: 0, isOpen: false, status: '已过期' },
  ],
  [{ expire_time: '2026-05-02 10:00:00' }, { time: '剩余 24 小时 0 分' }],
  [{ expire_time: '2026-05-02 11:00:00' }, { time: '剩余 1 天 1 小时' }],
  [{ expire_time: '2026-05-01 09:00:00' }, { time: '剩余 已过期', isOpen: true }],
  [{ created_at: '2026-04-30 09:00:00', group_status: 'success' }, { time: '4 月 30 日参团' }],
])('shows an own group %o', (record, seen) => {
  const group = myGroup({ id: 1, ...record } as never, now)
  expect({ ...group, faces: group.faces.length }).toMatchObject(seen)
})

const till = { package: 'prepay_id=p1', paySign: 's', timeStamp: 1, nonceStr: 'n' }
const toasts = () => platform.calls('showToast').map(({ title }) => title)
const sent = (url: string) => platform.requests.filter(({ path }) => path.endsWith(url))
const payment = (outcome: 'success' | 'fail') => {
  const paid = vi.fn((options: Record<string, (result: object) => void>) => options[outcome]!({ errMsg: 'requestPayment:fail cancel' }))
  Object.assign(uni, { requestPayment: paid })
  return paid
}

it.each([
  [{ my_order: { id: 7, status: ORDER.unpaid } }, 'redirectTo', '/pages/trade/payment/result?order_id=7'],
  [{}, 'switchTab', '/pages/home/index'],
] as const)(
  'says that a payment is being confirmed, takes no second one, and of a sale with %j leads on by %s',
  async (order, way, url) => {
    saveSession('token', { id: 1 })
    const paid = payment('success')
    platform.api({
      'GET /seckill/detail/1': { ...prices, activity_status: 'ongoing', ...order },
      'POST /seckill/rush/1': { order_id: 7, order_no: 'N7', consignee: '阿青', phone: '13800000003', address: '小河路 8 号' },
      'POST /seckill/order/pay': { pay_params: till },
      'POST /seckill/order/pay-confirm': fail(REFUSED.notNow, '付款正在确认'),
    })
    const page = useFlashSale()
    page.open({ id: '1', data: '{' })
    await page.reload()
    await page.rush()
    expect([page.isOrdering.value, page.isWriting.value, page.receiver.phone]).toEqual([true, false, '13800000003'])
    page.receiver.phone = ' '
    await page.pay()
    expect([toasts().length, sent('/pay').length]).toEqual([1, 0])

    page.receiver.phone = ' 13800000003 '
    void page.pay()
    await vi.advanceTimersByTimeAsync(6000)
    void page.pay()
    void page.rush()
    await vi.advanceTimersByTimeAsync(1000)
    expect(toasts().at(-1)).toContain('付款正在确认')
    expect([paid.mock.calls.length, sent('/rush/1').length, sent('/pay')[0]!.data]).toMatchObject([1, 1, { phone: '13800000003' }])
    await vi.advanceTimersByTimeAsync(3000)
    expect(platform.calls(way)).toMatchObject([{ url }])
  },
)

it.each([
  [() => null, 1],
  [() => fail(REFUSED.notThere), undefined],
])('keeps what the list handed over until the server says that it is gone', async (answer, id) => {
  platform.api({ 'GET /seckill/detail/1': answer })
  const page = useFlashSale()
  page.open({ id: '1', data: JSON.stringify(prices) })
  await page.reload()
  expect(page.sale.value?.id).toBe(id)
})

it('offers a piece that is kept for the member no second time', async () => {
  saveSession('token', { id: 1 })
  const sale = { ...prices, activity_status: 'ongoing' }
  platform.api({
    'GET /seckill/detail/1': sale,
    'POST /seckill/rush/1': () => {
      platform.api({ 'GET /seckill/detail/1': { ...sale, my_order: { id: 7, status: ORDER.unpaid } } })
      return { order_id: 7 }
    },
  })
  const page = useFlashSale()
  page.open({ id: '1' })
  await page.reload()
  await page.rush()
  await vi.advanceTimersByTimeAsync(50)
  expect(stepIn(page.sale.value!, false)).toBe('resume')
})

it('asks nobody where to send a piece that the server did not keep', async () => {
  saveSession('token', { id: 1 })
  platform.api({ 'GET /seckill/detail/1': { ...prices, activity_status: 'ongoing' }, 'POST /seckill/rush/1': () => null })
  const page = useFlashSale()
  page.open({ id: '1' })
  await page.reload()
  await page.rush()
  expect([page.isOrdering.value, toasts()]).toEqual([false, ['没有抢到，再试一次']])
})

it('keeps nobody who has paid waiting for a server that does not answer', async () => {
  const confirmed = confirmSale(
    () => new Promise(() => {}),
    () => false,
  )
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await confirmed).toBeUndefined()
})

it('calls off what was not paid, with a new payment for the next try', async () => {
  saveSession('token', { id: 1 })
  useUserStore().init()
  payment('fail')
  platform.api({
    'GET /group-buy/detail/21': {
      activity: { id: 21, activity_status: 'ongoing', current_members: 3, required_members: 5 },
      available_teams: [{ id: 4, current_members: null }],
    },
    'GET /group-buy/teams': { list: [] },
    'GET /user/addresses/default': { id: 5 },
    'POST /group-buy/order/create': { need_pay: true, pay_params: till, order_no: 'G1' },
    'POST /group-buy/order/cancel': fail(500),
  })
  const page = useGroupBuy()
  page.open({ id: '21' })
  await vi.advanceTimersByTimeAsync(50)
  // The sale says how far a group is of which the server tells nothing.
  expect(membersIn(page.team.value!)).toMatchObject({ joined: 3, size: 5 })
  await page.join()
  await page.join()
  expect([page.hasSucceeded.value, sent('/cancel')[0]!.data]).toMatchObject([false, { order_no: 'G1' }])
  expect(new Set(sent('/create').map(({ data }) => (data as { idempotency_key: string }).idempotency_key)).size).toBe(2)

  // Nothing to pay with is a failure, not a place in the group.
  platform.api({ 'POST /group-buy/order/create': { need_pay: true, order_no: 'G1' } })
  await page.join()
  expect([page.hasSucceeded.value, toasts().at(-1)]).toEqual([false, '参团没有成功，再试一次'])

  // Where the sale counts the members of all groups, none of them stands for it.
  platform.api({
    'GET /group-buy/detail/21': {
      activity: { id: 21, activity_status: 'ongoing', current_members: 3, required_members: 5 },
      available_teams: [{ id: 4, current_members: 1 }],
      my_order: { id: 9 },
    },
  })
  await page.reload()
  expect([page.team.value, page.detail.value]).toMatchObject([undefined, { hasJoined: true, ownOrderNo: 9 }])
})

it('sells no second place where the sale does not load again', async () => {
  saveSession('token', { id: 1 })
  useUserStore().init()
  let isDown = false
  platform.api({
    'GET /group-buy/detail/21': () => (isDown ? fail(500) : { activity: { id: 21, activity_status: 'ongoing' } }),
    'GET /group-buy/teams': { list: [] },
    'GET /user/addresses/default': { id: 5 },
    'POST /group-buy/order/create': () => {
      isDown = true
      return { order_no: 'G1' }
    },
  })
  const page = useGroupBuy()
  page.open({ id: '21' })
  await vi.advanceTimersByTimeAsync(50)
  for (let taps = 0; taps < 2; taps++) {
    void page.join()
    await vi.advanceTimersByTimeAsync(5000)
    expect([page.hasSucceeded.value, sent('/create').length]).toEqual([!taps, 1])
  }
})

it.each([
  [[], true],
  [[{ id: 4, group_no: '08' }], true],
  [[{ id: 3, group_no: '07' }], false],
  // Any of them may be the friend's.
  [[{ id: 4 }], false],
])('says whether the group that a friend invited to is gone, with %j still open', async (available_teams, isGone) => {
  platform.api({
    'GET /group-buy/detail/24': { activity: { id: 24, activity_status: 'ongoing' }, available_teams },
    'GET /group-buy/teams': { list: [] },
  })
  const page = useGroupBuy()
  page.open({ id: '24', group_no: '07' })
  await vi.advanceTimersByTimeAsync(50)
  expect(page.isFriendsGone.value).toBe(isGone)
})
