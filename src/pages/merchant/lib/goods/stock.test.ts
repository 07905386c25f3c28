/*
 * Checks how stock is rated and how the stock and delivery pages behave when the server fails or
 * answers in parts. The first table calls the pure functions directly. The other tests open a
 * page's model against a made-up server, act as a merchant would and then compare what the model
 * shows, or what the server holds. Answers are given before a model is opened, because opening it
 * already reads the list.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { FILTERS, levelOf, shareOf } from './stock'
import { useDelivery } from './useDelivery'
import { useStock } from './useStock'

// Each row gives stock, warning line, label, filled share of the bar and the filters that let the
// product through. The bar is full at twice the line: 5 pieces with a line of 10 give 5 / 20, so
// 25. A stock equal to the line already warns. Below zero the label still warns, but only the
// filter for all holds, as one other asks for more than 0, one for exactly 0 and one for more than
// the line.
it.each([
  [0, 10, 'stockShort', 0, ['all', 'out']],
  [10, 10, 'warningStock', 50, ['all', 'warning']],
  [5, 10, 'warningStock', 25, ['all', 'warning']],
  [20, 10, 'stockFull', 100, ['all', 'normal']],
  [5, 0, 'stockFull', 100, ['all', 'normal']],
  [-1, 10, 'warningStock', 0, ['all']],
])('%i pieces with a warning at %i', (stock, low_stock_alert, label, share, lists) => {
  const product = { stock, low_stock_alert }
  expect(levelOf(product).label).toBe(label)
  expect(shareOf(product)).toBe(share)
  expect(FILTERS.filter(({ holds }) => holds(product)).map(({ id }) => id)).toEqual(lists)
})

it('shows what was delivered and what was sent, also where the list cannot be read anew', async () => {
  const sends = { 'POST /merchant/inventory/1/adjust': {}, 'POST /merchant/orders/deliver': {} }
  platform.api({
    // The total is that of the shop, not of this list.
    'GET /merchant/products': { data: { total: 30, list: [{ id: 1, name: '白茶', stock: '3', low_stock_alert: 5 }] } },
    'GET /merchant/orders/deliver-list': { list: [{ id: 1 }] },
    'GET /merchant/orders/delivery-stats': { pending: 1 },
    ...sends,
  })
  const { model: stock } = await openModel(useStock)
  const { model: parcels } = await openModel(useDelivery)
  await parcels.load()
  await flushPromises()
  expect([stock.state.value, stock.figures.value?.total]).toEqual(['end', 30])

  stock.edit(stock.items.value[0]!, true)
  parcels.prepare(parcels.items.value[0]!)
  Object.assign(parcels.draft, { courier: 'sf', number: '1' })
  // From here on every reading fails, so the new stock and the mark on the parcel can only come
  // from what the pages did themselves.
  const lost = fail(500, '出错了')
  platform.api({
    'GET /merchant/products': lost,
    'GET /merchant/orders/deliver-list': lost,
    'GET /merchant/orders/delivery-stats': lost,
    ...sends,
  })
  await Promise.all([stock.adjust(), parcels.send()])
  // The stock came as the text '3'. The untouched draft adds ten, and 13 shows that numbers were
  // added, not texts joined.
  expect([stock.items.value[0]!.stock, parcels.items.value[0]!.is_sent]).toEqual([13, true])
})

// The first batch adds 10 to the first product and fails at the second, which leaves [15, 5].
// Adding 10 by hand or setting 15 evens them out, so the next batch is a new one for both: [25,
// 25]. Taking 1 away leaves [15, 4], and the batch goes on with the second alone: [15, 14].
it.each([
  ['the next delivery goes to all', 'add', 10, [25, 25]],
  ['the next delivery goes to all', 'set', 15, [25, 25]],
  ['the batch goes on', 'reduce', 1, [15, 14]],
])('after a batch that stopped %s, where somebody did by hand: %s %i', async (_, change, quantity, after) => {
  const pieces = [5, 5]
  let isStuck = true
  const adjust =
    (index: number) =>
    ({ data: { operation, stock } }: { data: { operation: string; stock: number } }) => {
      // Only the product with index 1 gets stuck, and only until the flag is cleared.
      if (index && isStuck) return fail(500, '', 500)
      // Keeps the stock as a server would, so that the list read later agrees with what was sent.
      pieces[index] = operation === 'set' ? stock : pieces[index]! + (operation === 'sub' ? -stock : stock)
      return {}
    }
  platform.api({
    'GET /merchant/products': () => ({ list: pieces.map((stock, id) => ({ id, name: '茶', stock, low_stock_alert: 1 })) }),
    'POST /merchant/inventory/0/adjust': adjust(0),
    'POST /merchant/inventory/1/adjust': adjust(1),
  })
  const { model } = await openModel(useStock)
  await vi.waitFor(() => expect(model.items.value).toHaveLength(2))
  platform.answers('showModal', { confirm: true, content: '10' })
  await model.addToAll()
  isStuck = false
  model.edit(model.items.value[1]!, true)
  Object.assign(model.draft, { change, quantity: String(quantity) })
  await model.adjust()
  await model.addToAll()
  expect(pieces).toEqual(after)
})

it('finds what is further down while a name is typed, also after a delivery', async () => {
  // The remainder is 0 for ids 0 and 11 alone, so one match lies on the first page of ten and the
  // other on the second.
  const products = Array.from({ length: 12 }, (_, id) => ({ id, name: id % 11 ? '红茶' : '白茶', stock: 5, low_stock_alert: 1 }))
  platform.api({
    'GET /merchant/products': ({ data: { page, limit, keyword = '' } }: { data: { page: number; limit: number; keyword?: string } }) => ({
      list: products.filter(({ name }) => name.includes(keyword)).slice((page - 1) * limit, page * limit),
    }),
    'POST /merchant/inventory/0/adjust': {},
  })
  const { model } = await openModel(useStock)
  await vi.waitFor(() => expect(model.items.value).toHaveLength(10))
  model.keyword.value = '白茶'
  model.edit(model.listed.value[0]!, true)
  await model.adjust()
  await flushPromises()
  await model.loadMore()
  expect(model.listed.value.map(({ id }) => id)).toEqual([0, 11])
  model.keyword.value = ''
  // With the field empty again all twelve are there: the ten of the first page and the two that
  // were loaded after them.
  expect(model.listed.value).toHaveLength(12)
})

it('looks for what stands in the field when the page is pulled down', async () => {
  const products = [
    { id: 1, name: '红茶' },
    { id: 2, name: '白茶' },
  ]
  platform.api({
    'GET /merchant/products': ({ data: { keyword = '' } }: { data: { keyword?: string } }) => ({
      list: products.filter(({ name }) => name.includes(keyword)),
    }),
  })
  const { page, model } = await openModel(useStock)
  model.keyword.value = '白茶'
  model.search()
  await flushPromises()
  // Deleted letter by letter, without another search.
  model.keyword.value = ''
  // By now the last search was for one tea while the field is empty. Both products come back only
  // if the field decides, not that search.
  await callHook(page, 'pullDownRefresh')
  await flushPromises()
  expect(model.listed.value).toHaveLength(2)
})
