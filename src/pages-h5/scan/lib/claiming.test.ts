/*
 * Takes useScannedDevice from the scan to the order on a faked platform, and checks what the
 * dialog asks, which order goes out and which page opens. Each case goes through `claim`, which
 * sets the answers, scans and claims the first of the goods; `opened` and `orders` then read what
 * the platform recorded.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import { useScannedDevice } from './useScannedDevice'
import './texts'
import './texts-device'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))

const opened = () => platform.calls('navigateTo').map(({ url }) => url)
const orders = () => platform.requests.filter(({ path }) => path === '/device/order/create').map(({ data }) => data)

/**
 * The defaults are one piece in stock and an order with nothing left to pay; `goods` is spread
 * last, so a case can override the stock. The scan doesn't hand back its loading, hence the wait
 * for the list before anything is claimed.
 */
async function claim(goods: object, answer: object = { code: 0, data: { order_id: 9, need_pay: 0 } }) {
  platform.api({
    'GET /h5/scan/device': {
      code: 0,
      data: { device: { id: 3 }, goods_list: [{ id: 4, goods_id: 77, goods_name: '冷萃', stock: 1, ...goods }] },
    },
    'POST /device/order/create': answer,
  })
  const page = useScannedDevice()
  page.scan({ scene: 'device_3_brand_9' })
  await vi.waitFor(() => expect(page.goods.value).toHaveLength(1))
  await page.claim(page.goods.value[0]!)
  return page
}

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  platform.answers('showModal', { confirm: true })
  saveSession('a.b.c', { id: 1 })
})

// Only a price of nothing at all is claimed as "free"; eggs, money or both go out as "integral".
it.each([
  [{ integral: 0, sale_price: 0 }, '免费', 'free'],
  [{ integral: 200 }, '需支付 200 金蛋', 'integral'],
  [{ integral: 200, sale_price: 5 }, '需支付 200 金蛋和 5 元', 'integral'],
  [{ sale_price: 5 }, '需支付 5 元', 'integral'],
])('%j is asked for as %s', async (price, words, type) => {
  await claim(price)
  expect(platform.calls('showModal')[0]!.content).toBe(`确认领取「冷萃」？\n${words}`)
  // The device is the '3' read from the scene, still a string, and the goods are named by the
  // row's id 4, not by its goods_id 77.
  expect(orders()).toMatchObject([{ device_id: '3', goods_id: 4, claim_type: type }])
  expect(opened()).toEqual(['/pages/trade/order/detail?id=9'])
})

it('what costs money is paid for before anything is called claimed', async () => {
  await claim({ integral: 200, sale_price: 5 }, { code: 0, data: { order_id: 9, need_pay: 1 } })
  // The one dialog is the question before the order. With need_pay 1 the pickup page opens in
  // place of the order's details, and no second dialog speaks of success.
  expect([platform.calls('showModal').length, opened()]).toEqual([1, ['/pages/trade/popup-store/pickup?orderId=9']])
})

it('asks nothing of the server when all is gone, for who has had it, or for a visitor', async () => {
  await claim({ stock: 0 })
  await claim({ limit_left: 0 })
  expect(platform.calls('showToast').map(({ title }) => title)).toEqual(['商品已领完', '你已领过'])
  clearSession()
  await claim({})
  // Counted over all three tries: no order goes out although every dialog is answered with yes.
  expect([orders(), platform.calls('showModal').length]).toEqual([[], 1])
})

it.each([
  ['what it costs now, when the price has changed', 50010, 300],
  ['the same as before, when it is refused for another reason', 50003, 200],
])('shows %s', async (_, code, eggs) => {
  // The new price of 300 is put in place while the order is being answered, so the page can show
  // it only by reading the device again: 50010 makes it do so, 50003 leaves the 200.
  const page = await claim({ integral: 200 }, () => {
    platform.api({ 'GET /h5/scan/device': { code: 0, data: { device: { id: 3 }, goods_list: [{ id: 4, integral: 300, stock: 1 }] } } })
    return { code, msg: '没领到' }
  })
  expect([page.goods.value[0]!.eggs, opened()]).toEqual([eggs, []])
})
