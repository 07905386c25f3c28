import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { ownGoods, shownPictures } from './goods/own-goods'
import { useProductCenter } from './goods/useProductCenter'
import { useProductForm } from './goods/useProductForm'
import { useDailyReport } from './figures/useDailyReport'
import { useApplication } from './onboarding/useApplication'
import { handedIn, ownTask } from './tasks/records'

it('reads products, tasks and submissions in whichever form they come', () => {
  const priced = ownGoods({ id: 1, price: '28.50' as never, stock: '0' as never })
  expect(priced).toMatchObject({ cash_price: 28.5, stock: 0, status: undefined, sales: 0 })
  expect(ownGoods({ points_price: 300, price: 39 })).toMatchObject({ points_price: 300, cash_price: undefined })
  expect(ownGoods({ price: '10-20' as never }).cash_price).toBe('10-20')
  expect(ownGoods({ sales: 0, sales_count: 24 })).toMatchObject({ sales: 0, sales_count: 24 })
  const images = ['/uploads/a.png', { url: '/uploads/b.png', icon: 'cup' }, { icon: 'gift' }, { icon: 'star' }]
  expect([...shownPictures(images).values()]).toEqual(images)
  const states = ['paused', 1, '3', 4, 0, undefined].map((status) => ownTask({ status: status as never }).status)
  expect(states).toEqual(['paused', 'active', 'paused', 'ended', 'scheduled', 'active'])
  expect([handedIn({ status: '0' as never }), handedIn({})].map(({ status, user_level }) => [status, user_level])).toEqual([
    [0, -1],
    [-1, -1],
  ])
})

it('lets a newcomer go on with a server that knows nothing of them, and sign once their company is there', async () => {
  saveSession('token', { id: 1 })
  platform.api({ 'GET /merchant/info': fail(403, '', 403), 'GET /merchant/apply/status': fail(404, '', 404) })
  const { model } = await openModel(useApplication)
  await model.open()
  expect([model.state.value, model.stage.value, model.current.value]).toEqual(['ready', 'open', 0])
  platform.api({ 'GET /merchant/info': { data: { company_name: '桥边小面' } }, 'GET /merchant/apply/status': { application_status: '2' } })
  await model.open()
  expect([model.stage.value, model.current.value]).toEqual(['rejected', 2])
  // The shop has its name before it is open.
  platform.api({ 'GET /merchant/info': { name: '桥边小面', company_name: '桥边小面' } })
  await model.open()
  expect(model.stage.value).toBe('rejected')
  platform.api({ 'GET /merchant/apply/status': { application_status: '1' } })
  await model.open()
  expect(model.stage.value).toBe('merchant')
})

it('says that part of a report is a sample, and offers the message all the same', async () => {
  saveSession('token', { id: 1 })
  platform.api({ 'GET /merchant/analytics/daily-report': { metrics: { order_count: 40 } } })
  const { model } = await openModel(useDailyReport)
  await model.load()
  const { metrics, todos } = model.report.value
  expect([metrics.order_count, metrics.total_sales, todos.length, model.isPartly.value]).toEqual([40, 12850, 3, true])
  expect(model.settings.value).toEqual({ auto_push: true, push_time: '09:00' })

  // Made-up sales beside a true number of orders are a sample too.
  const rest = { todos: [], product_ranking: [], sales_trend_data: [] }
  platform.api({ 'GET /merchant/analytics/daily-report': { metrics: { order_count: 41 }, ...rest } })
  await model.load()
  expect([model.report.value.metrics.total_sales, model.isPartly.value]).toEqual([12850, true])
})

it('shows a product off the shelf also where the list does not load anew', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  platform.api({ 'GET /merchant/products': { list: [{ id: 3, name: '茶', status: 1 }] }, 'PUT /merchant/products/3/status': {} })
  const { model } = await openModel(useProductCenter)
  await vi.waitFor(() => expect(model.items.value).toHaveLength(1))
  platform.api({ 'GET /merchant/products': fail(500, '', 500) })
  await model.switchShelf(model.items.value[0]!)
  expect(model.items.value).toEqual([expect.objectContaining({ id: 3, status: 0 })])
})

it('keeps a new product with its picture until it is published', async () => {
  platform.api({})
  const picture = '/uploads/tin.png'
  const begun = (await openModel(useProductForm)).model
  await begun.open()
  begun.form.name = '茶罐'
  begun.pictures.value = [picture]
  await nextTick()
  const { model } = await openModel(useProductForm)
  await model.open()
  expect([model.form.name, model.pictures.value]).toEqual(['茶罐', [picture]])
})

it.each([
  ['left alone', 9, 7],
  ['counted anew', '12', 10],
])('saves a product whole, with the pieces that are there by then and what a colleague has changed, %s', async (_, typed, pieces) => {
  let now = { stock: 9, points_price: 300, status: 1 }
  const saved: unknown[] = []
  platform.api({
    'GET /merchant/products/3': () => ({ id: 3, name: '茶', category_id: 1, ...now }),
    'PUT /merchant/products/3': ({ data }: { data: object }) => saved.push(data),
  })
  const { model } = await openModel(useProductForm)
  await model.open('3')
  Object.assign(model.form, { stock: typed, name: '红茶' })
  // A colleague has raised the price and taken it off the shelf.
  now = { stock: 7, points_price: 350, status: 0 }
  void model.save()
  const whole = { name: '红茶', pointsPrice: 350, status: 0, stock: pieces, images: [] }
  await vi.waitFor(() => expect(saved).toEqual([expect.objectContaining(whole)]))
})

it('adds the pieces once where the answer got lost, also when something else is changed then', async () => {
  const sent: Record<string, unknown>[] = []
  let [stock, answered] = [5, '']
  let meanwhile = () => {}
  platform.api({
    'GET /merchant/products/3': () => {
      meanwhile()
      return { id: 3, name: '茶', category_id: 1, points_price: 300, stock }
    },
    'PUT /merchant/products/3': ({ data }: { data: Record<string, unknown> }) => {
      sent.push(data)
      if (data.idempotency_key !== answered) stock += Number(data.stock) - Number(data.stockBefore)
      answered = String(data.idempotency_key)
      return sent.length === 1 ? fail(502, '', 502) : {}
    },
  })
  const { model } = await openModel(useProductForm)
  await model.open('3')
  model.form.stock = '1'
  // Whoever types on while it is being saved means that, too.
  meanwhile = () => {
    model.form.stock = '10'
    meanwhile = () => {}
  }
  await model.save()
  model.form.stock = '12'
  model.form.name = '红茶'
  void model.save()
  await vi.waitFor(() => expect(sent.at(-1)).toMatchObject({ name: '红茶' }))
  expect([stock, sent.length]).toEqual([12, 3])
})
