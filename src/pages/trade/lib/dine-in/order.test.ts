import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { tableOfCode } from './table'
import { useTableOrder } from './useTableOrder'

const rice = { id: 1, category_id: 2, name: '炒饭', price: 28 }
const juice = { id: 4, category_id: 4, name: '橙汁', price: 15 }

it.each([
  ['t12_A3', 12, 'A3'],
  ['T12 ', 12, ''],
  ['scene=t12_8', 12, '8'],
  ['https://a.cn/table?store_id=7&scene=t12_A3', 7, 'A3'],
  ['https://a.cn/other', 0, ''],
])('reads the table from %s', (code, storeId, tableNo) => expect(tableOfCode(code)).toEqual({ storeId, tableNo }))

it('sends what was chosen to the kitchen once, and only from a table', async () => {
  saveSession('a.b.c', { id: 7 })
  const sent: unknown[] = []
  platform.api({
    'GET /dining/menu': { dishes: [rice, juice] },
    'POST /dining/orders': ({ data }: { data: object }) => {
      sent.push({ ...data, idempotency_key: undefined })
      return { order_id: 5, total: 71 }
    },
  })
  const { cart, count, total, placed, open, quantityOf, setQuantity, order } = useTableOrder()
  open({})
  for (const dish of [rice, juice, rice]) setQuantity(dish, quantityOf(dish.id) + 1)
  expect([count.value, total.value, cart.value[0]?.dish.id]).toEqual([3, '71.00', 1])

  platform.fails('scanCode', 'cancel')
  await order()
  expect([sent, count.value]).toEqual([[], 3])
  platform.answers('scanCode', { result: 't12_A3' })
  await Promise.all([order(), order()])
  expect(sent).toEqual([
    {
      store_id: 12,
      table_no: 'A3',
      items: [
        { id: 1, quantity: 2 },
        { id: 4, quantity: 1 },
      ],
    },
  ])
  expect([count.value, placed.value?.total]).toEqual([0, 71])
})

it('keeps a dish that is added while the order is on its way', async () => {
  saveSession('a.b.c', { id: 7 })
  const { cart, open, quantityOf, setQuantity, order } = useTableOrder()
  platform.api({
    'GET /dining/menu': { dishes: [rice, juice] },
    'POST /dining/orders': () => {
      for (const dish of [rice, juice]) setQuantity(dish, quantityOf(dish.id) + 1)
      return { order_id: 5, total: 56 }
    },
  })
  await open({ scene: 't12_A3' })
  setQuantity(rice, 2)
  await order()
  expect(cart.value.map(({ dish, quantity }) => [dish.id, quantity])).toEqual([
    [1, 1],
    [4, 1],
  ])
})

it('takes orders as soon as the kitchen opens, also from guests who sat there before', async () => {
  vi.useFakeTimers({ now: Date.parse('2026-05-01T10:58:00+08:00') })
  platform.api({ 'GET /dining/menu': { dishes: [rice], store: { business_hours: '11:00-14:00' } } })
  const { closed, open } = useTableOrder()
  await open({ scene: 't12_A3' })
  expect(closed.value).toContain('11:00')
  await vi.advanceTimersByTimeAsync(180_000)
  expect(closed.value).toBe('')
  vi.useRealTimers()
})

it('knows what is due while the menu hangs that was asked for before the order', async () => {
  vi.useFakeTimers()
  saveSession('a.b.c', { id: 7 })
  const answers: ((menu: object) => void)[] = []
  platform.api({
    'GET /dining/menu': () => (answers.length ? new Promise((resolve) => answers.push(resolve)) : { dishes: [rice] }),
    'POST /dining/orders': { order_id: 5, total: 28 },
  })
  const { placed, open, reload, setQuantity, order } = useTableOrder()
  await open({ scene: 't12_A3' })
  answers.push(() => {})
  setQuantity(rice, 1)
  void reload()
  await vi.advanceTimersByTimeAsync(100)
  await order()
  answers[1]!({ dishes: [rice] })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(placed.value?.total).toBe(28)
  vi.useRealTimers()
})

it('leads to all that the counter waits for, and asks for no money that it has by now', async () => {
  saveSession('a.b.c', { id: 7 })
  let due: object | undefined = { order_id: 5, count: 1, total: 28 }
  platform.api({ 'GET /dining/menu': () => ({ dishes: [rice], placed: due }) })
  const { placed, openPlaced, open, reload } = useTableOrder()
  await open({ scene: 't12_A3' })
  await openPlaced()
  due = { order_id: 6, count: 2, total: 43 }
  await reload()
  await openPlaced()
  expect(platform.calls('navigateTo').map(({ url }) => url)).toEqual(['/pages/trade/order/detail?id=5', '/pages/trade/order/list'])
  for (const [biz_type, rest] of [
    ['verified_code', 33],
    ['stored_value', 13],
    ['meal', undefined],
  ] as const) {
    due = rest && { order_id: 6, count: 2, total: rest }
    uni.$emit('ws:notification', { biz_type })
    await vi.waitFor(() => expect(placed.value?.total).toBe(rest))
  }
})

it('takes out of the cart what the table that was scanned does not serve, and lets the guest look before ordering', async () => {
  saveSession('a.b.c', { id: 7 })
  const sent: unknown[] = []
  platform.api({
    'GET /dining/menu': ({ data }: { data: { store_id?: number } }) => ({
      dishes: data?.store_id ? [{ ...juice, price: 12 }] : [rice, juice],
    }),
    'POST /dining/orders': ({ data }: { data: { items: object[] } }) => {
      sent.push(...data.items)
      return { order_id: 6, total: 15 }
    },
  })
  const { table, scan, leftOut, total, open, setQuantity, order } = useTableOrder()
  await open({})
  for (const dish of [rice, juice]) setQuantity(dish, 1)
  platform.answers('scanCode', { result: 't12_A3' })
  await order()
  expect([sent, leftOut.value, total.value]).toEqual([[], ['炒饭'], '12.00'])
  // The shop is known by now, so a table's own number is enough.
  platform.answers('scanCode', { result: ' B7 ' })
  expect([await scan(), table.value]).toEqual([true, { storeId: 12, tableNo: 'B7' }])
  await order()
  expect(sent).toEqual([{ id: 4, quantity: 1 }])
})

it.each([
  ['a store that does not exist', fail(404, '门店不存在'), 't12_A3', false, 0],
  ['a server without menus', fail(404, '', 404), 't12_A3', true, 12],
  ['one that says so in words', fail(404, 'Not Found', 404), '', true, 0],
  ['one that answers nothing', () => null, '', true, 0],
])('tells %s from the other', async (_, answer, scene, isWithoutMenus, storeId) => {
  platform.api({ 'GET /dining/menu': answer })
  const { open, state, isNotOffered, table } = useTableOrder()
  await open({ scene })
  expect([state.value, isNotOffered.value, table.value.storeId]).toEqual(['missing', isWithoutMenus, storeId])
})
