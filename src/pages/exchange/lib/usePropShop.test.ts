import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { t } from '@/utils/i18n'
import { kindOf, usePropShop } from './usePropShop'

const prop = (id: number, prop_type: string, stock = 5) => ({ id, name: `道具 ${id}`, prop_type, stock, integral_price: 90 })
const orders = () => platform.requests.filter(({ method }) => method === 'POST').map(({ data }) => data)

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('token', { id: 1 })
  platform.api({
    'GET /exchanges/products': { list: [prop(1, 'frame'), prop(2, 'theme'), prop(3, 'theme', 0)] },
    'GET /integral/account': { available_integral: 900 },
    'POST /exchanges/orders': { order_id: 7 },
  })
})

it.each([
  [{ data: { balance: 900 } }, 900],
  [{ balance: 0, available_integral: 0 }, 0],
  [fail(500, '', 500), undefined],
])('reads the balance from %j as %j', async (answer, expected) => {
  platform.api({ 'GET /integral/account': answer })
  const shop = usePropShop()
  await shop.loadBalance()
  expect(shop.balance.value).toBe(expected)
})

it('shows only what is of the chosen kind, whatever the answer holds', async () => {
  const shop = usePropShop()
  shop.chooseType('theme')
  await flushPromises()
  expect(shop.shown.value.map(({ id }) => id)).toEqual([2, 3])
  expect([kindOf({ prop_type: 'sound' }), kindOf({})]).toMatchObject([
    { label: 'sound', icon: 'gift-filled' },
    { label: t('propShopPage.propNoun') },
  ])
})

it('orders a prop once, nothing that is sold out, and stays open when it is refused', async () => {
  const shop = usePropShop()
  shop.openProp(prop(3, 'theme', 0))
  await shop.buyProp()
  shop.openProp(prop(2, 'theme'))
  await Promise.all([shop.buyProp(), shop.buyProp()])
  expect(orders()).toEqual([{ product_id: 2, product_source: 'integral', quantity: 1, idempotency_key: expect.any(String) }])
  expect([shop.isOpen.value, shop.boughtName.value, shop.isBuying.value]).toEqual([false, '道具 2', false])

  // Another one of the same is another order.
  shop.openProp(prop(2, 'theme'))
  await shop.buyProp()
  expect(new Set(orders().map((data) => (data as { idempotency_key: string }).idempotency_key)).size).toBe(2)

  platform.api({ 'POST /exchanges/orders': fail(REFUSED.eggsShort, '金蛋余额不足') })
  shop.openProp(prop(1, 'frame'))
  await shop.buyProp()
  expect([shop.isOpen.value, platform.calls('showToast').at(-1)!.title]).toEqual([true, '金蛋余额不足'])
})
