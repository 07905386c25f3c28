/*
 * Checks the desks that staff keep open on the floor: orders, reservations, the queue, tables,
 * slips and the daily report. Most cases open a desk, then change what platform.api answers to
 * play a guest or colleague who acts meanwhile, and let time, a notification or a reload bring the
 * news. They look at what the desk shows and at the requests it sent. Many guard against one
 * danger: a list that moves while somebody is about to tap it.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { callHook, openModel, openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import DiningOrdersPage from '../dining-orders.vue'
import ReservationsPage from '../reservations.vue'
import TablesPage from '../tables.vue'
import ReceiptDesk from './ReceiptDesk.vue'
import { seatsOf } from './seats'
import './texts-floor'
import { useDiningOrders } from './useDiningOrders'
import { useQueueDesk } from './useQueueDesk'
import { useReservationDesk } from './useReservationDesk'
import { useRowSteps } from './useRowSteps'
import { useStaffReport } from './useStaffReport'
import { tableChoices, useTableChoice } from './useTableChoice'

// Chairs are dealt one side at a time, north, south, west, east, and then round again: the fifth
// goes north once more. Three a side is the limit, so a table for 40 shows twelve.
it.each([
  [0, {}],
  [2, { north: 1, south: 1 }],
  [5, { north: 2, south: 1, west: 1, east: 1 }],
  [8, { north: 2, south: 2, west: 2, east: 2 }],
  [40, { north: 3, south: 3, west: 3, east: 3 }],
])('sets %i chairs around a table', (capacity, sides) => {
  const counts: Record<string, number> = {}
  for (const { side } of seatsOf(capacity)) counts[side] = (counts[side] ?? 0) + 1
  expect(counts).toEqual(sides)
})

it('offers first the smallest table that holds the party, and still names those that are too small', () => {
  const table = (id: number, capacity?: number) => ({ id, table_name: '', table_no: `${id}`, status: 1, status_text: '', capacity })
  // Table 4 has no known capacity, so it cannot be called too small and stands before those that
  // fit. Then come 4 and 8 seats, and last the table for 2 with its warning. The entry 0 stands
  // for no table and leads the list.
  expect(tableChoices([table(1, 2), table(2, 8), table(3, 4), table(4)], 4).map(({ id, note }) => [id, note])).toEqual([
    ['0', expect.any(String)],
    ['4', ''],
    ['3', '4 人'],
    ['2', '8 人'],
    ['1', '2 人 · 坐不下 4 人'],
  ])
})

it('seats the party that was tapped last, whichever tables come first', async () => {
  const answers: ((tables: unknown) => void)[] = []
  const seat = vi.fn()
  const { title, ask, choose, isChoosing } = useTableChoice(
    () => new Promise((answer) => answers.push(answer)),
    ({ id }) => ({ name: `A00${id}`, count: 2 }),
    seat,
  )
  const requests = [ask({ id: 1 }), ask({ id: 2 })]
  // This answers the request for guest 1, whom the tap on guest 2 has replaced, so no choice may
  // open yet.
  answers[0]!({ list: [] })
  await flushPromises()
  expect(isChoosing.value).toBe(false)
  answers[1]!({ list: [] })
  await Promise.all(requests)
  expect(title.value).toContain('A002')
  choose('0')
  // The choice comes as text and reaches seat as the number 0.
  expect(seat).toHaveBeenCalledWith({ id: 2 }, 0)
})

it('goes on with the words that brought the first page, whatever is being typed', async () => {
  // One row a page and two in total leave a second page for loadMore to fetch.
  platform.api({ 'GET /staff/brand/reservations': { list: [{ id: 1 }], pagination: { per_page: 1, total: 2, last_page: 2 } } })
  const { model: desk } = await openModel(useReservationDesk)
  desk.keyword.value = '陈'
  await desk.reset()
  // This is typed after the first page came. Were it sent with page 2, the list would join the
  // results of two different searches.
  desk.keyword.value = '陈皮'
  await desk.loadMore()
  expect(platform.requests.slice(-2).map(({ data }) => data)).toMatchObject([
    { page: 1, keyword: '陈' },
    { page: 2, keyword: '陈' },
  ])
})

it('calls no reservations of yesterday those of today when the page was left open overnight', async () => {
  // Only Date is faked, so timers and promises still run by themselves while the page loads.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-05-01T21:00:00+08:00') })
  platform.api({ 'GET /staff/brand/reservations': { list: [], stats: { confirmed: 1 } } })
  const page = await openPage(ReservationsPage)
  expect(page.text()).toContain('今天预订')
  vi.setSystemTime(Date.now() + 12 * 3600_000)
  await callHook(page, 'show')
  vi.useRealTimers()
  // Twelve hours on it is the morning of the 2nd. The desk keeps asking for the 1st, the day it
  // was opened on, and it is the label that has to change.
  expect(platform.requests.at(-1)!.data).toMatchObject({ date: '2026-05-01' })
  expect(page.text()).toContain('昨天预订')
  expect(page.text()).not.toContain('今天')
})

it.each([
  ['orders', useDiningOrders],
  ['reservations', useReservationDesk],
])('looks for new %s by itself, but for the words in the field only with a tap', async (name, useIt) => {
  vi.useFakeTimers()
  const answer = { list: [{ id: 1 }] }
  platform.api({ 'GET /staff/brand/dining-orders': answer, 'GET /staff/brand/reservations': answer })
  const { model: desk } = await openModel<ReturnType<typeof useDiningOrders> | ReturnType<typeof useReservationDesk>>(useIt)
  desk.keyword.value = '13'
  // Whatever the ten seconds and the notification set off goes out with an empty keyword, although
  // 13 stands in the field. Half a number would otherwise empty the list under somebody still
  // typing.
  await vi.advanceTimersByTimeAsync(10_000)
  uni.$emit('ws:notification', {})
  await flushPromises()
  desk.keyword.value = '138'
  desk.status.value = '2'
  // A reset is what takes over the words and the status as they stand now.
  await desk.reset()
  vi.useRealTimers()
  const sought = [{ keyword: '' }, { keyword: '' }, { keyword: '138', status: '2' }]
  const ofThese = platform.requests.filter(({ path }) => path.endsWith(name))
  expect(ofThese.slice(-3).map(({ data }) => data)).toMatchObject(sought)
})

it('takes the next guest’s step while the list is read anew, but none for a second tap', async () => {
  // The function given to useRowSteps reads the list anew. Holding its ends back keeps both rows
  // in the state between a step that was sent and a list that shows it.
  const ends: (() => void)[] = []
  const { step, isActing, hasJustMoved } = useRowSteps(() => new Promise<void>((end) => ends.push(end)))
  const send = vi.fn().mockResolvedValue({})
  const [first, second] = [step(1, send), step(2, send)]
  // Row 1 is still busy, so its second tap is turned down at once and sends nothing, while row 2
  // was free to go.
  expect(await step(1, send)).toBe(false)
  await flushPromises()
  expect([send.mock.calls.length, isActing(1), isActing(2), hasJustMoved()]).toEqual([2, true, true, true])
  ends.forEach((end) => end())
  expect(await Promise.all([first, second])).toEqual([true, true])
  // A refused step gives false instead of throwing, so callers need no catch.
  expect([isActing(1), await step(3, () => Promise.reject(new Error('refused')))]).toEqual([false, false])
})

it.each([
  ['queue', () => openModel(useQueueDesk), 'call'],
  ['reservations', () => openModel(useReservationDesk), 'confirm'],
] as const)('leaves the guest open in the %s who was tapped while the one before was taken care of', async (list, openDesk, action) => {
  let answer!: (done: object) => void
  const taking = new Promise((resolve) => (answer = resolve))
  const rows = [1, 2, 3].map((id) => ({ id, status: 0 }))
  platform.answers('showModal', { confirm: true })
  platform.api({
    [`GET /staff/brand/${list}`]: { list: rows },
    'POST /staff/brand/queue/action': taking,
    'POST /staff/brand/reservations/1/action': taking,
  })
  const { model: desk } = await openDesk()
  await flushPromises()
  const acting = desk.act(desk.items.value[0] as never, action as never)
  await flushPromises()
  // Somebody opens the third guest while the step for the first is under way. When that step ends,
  // the desk must not move on to the next guest by itself.
  desk.openedId.value = 3
  answer({})
  await acting
  expect(desk.openId.value).toBe(3)
})

it('names whom it is about before staff end a table, a number or a visit: the row beside it may have been tapped', async () => {
  platform.api({
    'GET /staff/brand/tables': { list: [{ id: 1, table_name: '院子 9', status: 2 }], permissions: { manage: 1 } },
    'GET /staff/brand/queue': { list: [{ id: 1, queue_no: 'A004', status: 0 }] },
    'GET /staff/brand/reservations': { list: [{ id: 1, contact_name: '沈青禾', status: 2 }] },
  })
  await (await openPage(TablesPage)).get('.step').trigger('click')
  const { model: queue } = await openModel(useQueueDesk)
  await queue.act(queue.items.value[0]!, 'cancel')
  const { model: bookings } = await openModel(useReservationDesk)
  await bookings.act(bookings.items.value[0]!, 'complete')
  // The question comes on the second line and whom it concerns on the first: the table, the
  // number, or the guest's name among other details.
  expect(platform.calls('showModal').map(({ content }) => content!.split('\n'))).toEqual([
    ['院子 9', '确认已清台并恢复为空闲？'],
    ['A004', '确认取消该排队记录？'],
    [expect.stringContaining('沈青禾'), '确认顾客已离店并释放桌台？'],
  ])
})

it.each([
  ['dining-orders', useDiningOrders, 'confirm_paid'],
  ['queue', useQueueDesk, 'call'],
])('takes no step for what has just come beneath the finger in the %s, as a colleague was quicker', async (name, useIt, action) => {
  vi.useFakeTimers()
  const rows = [1, 2, 3].map((id) => ({ id, status: 0 }))
  platform.api({ [`GET /staff/brand/${name}`]: { list: rows } })
  const { model: desk } = await openModel<ReturnType<typeof useDiningOrders> | ReturnType<typeof useQueueDesk>>(useIt)
  const tap = async () => {
    const row = desk.items.value[0] as never
    // The order desk calls its method step and the queue calls it act, so the case takes whichever
    // is there.
    await ('step' in desk ? desk.step(row, action as never) : desk.act(row, action as never))
    return platform.requests.filter(({ method }) => method === 'POST').length
  }
  await vi.advanceTimersByTimeAsync(1000)
  platform.api({ [`GET /staff/brand/${name}`]: { list: rows.slice(1) } })
  // With the second before it this makes ten, when the desk reads its list again. Row 1 is gone
  // and row 2 now lies where the finger was aimed.
  await vi.advanceTimersByTimeAsync(9000)
  // A tap right after the change sends nothing; half a second later the same row can be acted on.
  const sent = [await tap()]
  await vi.advanceTimersByTimeAsync(500)
  sent.push(await tap())
  vi.useRealTimers()
  expect(sent).toEqual([0, 1])
})

it('shows that a colleague has taken the money for an order while somebody writes why it is called off', async () => {
  const order = { id: 1, table_no: '9', status: 0, payment_status_text: '等客人付款' }
  const POST = 'POST /staff/brand/dining-orders/1/status'
  platform.api({ 'GET /staff/brand/dining-orders': { list: [order] }, [POST]: fail(409, '这一单现在是“待处理”') })
  const { model: desk } = await openModel(useDiningOrders)
  desk.cancelling.value = desk.items.value[0]
  const paid = { ...order, status: 1, payment_status_text: '已付款' }
  platform.api({ 'GET /staff/brand/dining-orders': { list: [paid] }, [POST]: fail(409, '这一单现在是“待处理”') })
  // The request carries the status that staff had before them, was: 0, so the server can tell that
  // they decided on an outdated view.
  await desk.cancel('')
  await flushPromises()
  // The order being called off is replaced by its new row, so whoever is writing the reason sees
  // that it has been paid.
  expect([platform.requests.filter(({ method }) => method === 'POST').at(-1)!.data, desk.cancelling.value]).toMatchObject([
    { was: 0 },
    paid,
  ])
})

it('asks the same once more where only the answer to a cancelled order got lost, though the list shows by then that it is cancelled', async () => {
  const order = { id: 1, status: 1 }
  const POST = 'POST /staff/brand/dining-orders/1/status'
  platform.api({ 'GET /staff/brand/dining-orders': { list: [order] }, [POST]: () => Promise.reject(new Error('offline')) })
  const { model: desk } = await openModel(useDiningOrders)
  desk.cancelling.value = desk.items.value[0]
  platform.api({
    'GET /staff/brand/dining-orders': { list: [{ ...order, status: 5 }] },
    // The second request fails as well; what counts is the body it was sent with.
    [POST]: () => Promise.reject(new Error('offline')),
  })
  await desk.cancel('')
  await flushPromises()
  await desk.cancel('')
  const [first, second] = platform.requests.filter(({ method }) => method === 'POST').map(({ data }) => data)
  // The list says 5 by now, but the repeat has to carry the first body, status included. A body
  // built from the new row would be a different request, not the same one asked again.
  expect(second).toEqual(first)
})

it('shows a slip that a guest sends while the order desk is open', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  platform.api({ 'GET /staff/brand/dining-orders': { list: [] }, 'GET /staff/brand/receipts': { list: [] } })
  await uni.navigateTo({ url: '/pages/staff/dining-orders' })
  const page = await openPage(DiningOrdersPage)
  expect(page.text()).not.toContain('小票等你核对')
  platform.api({ 'GET /staff/brand/receipts': { list: [{ id: 1 }] } })
  uni.$emit('ws:notification', { route: '/pages/staff/dining-orders?brand_id=7' })
  await flushPromises()
  expect(page.text()).toContain('小票等你核对')
  // Nobody is told that a colleague has decided on it.
  platform.api({ 'GET /staff/brand/receipts': { list: [] } })
  // No notification comes this time, so the desk has to find out by its own regular reading.
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  expect(page.text()).not.toContain('小票等你核对')
})

it('pays for no slip that has just come beneath the finger, as a colleague has decided on the one above', async () => {
  // The clock is moved by hand below, as the desk goes by the time since its list changed.
  vi.useFakeTimers({ toFake: ['Date'] })
  const slips = [1, 2].map((id) => ({ id, amount: 20 }))
  platform.api({ 'GET /staff/brand/receipts': { list: slips }, 'POST /staff/brand/receipts/2': { granted: 20 } })
  await uni.navigateTo({ url: '/pages/staff/dining-orders' })
  const desk = await openPage(ReceiptDesk)
  await desk.get('.pk-cell').trigger('click')
  // Slip 1 is gone, so slip 2 moves up into its place while the buttons stay where they were.
  platform.api({ 'GET /staff/brand/receipts': { list: slips.slice(1) }, 'POST /staff/brand/receipts/2': { granted: 20 } })
  uni.$emit('ws:notification', { route: '/pages/staff/dining-orders' })
  await flushPromises()
  const sent: number[] = []
  // The pauses add up: the first tap comes 100 ms after the change and is ignored, the second
  // comes at 600 ms and sends the one request.
  for (const pause of [100, 500]) {
    vi.setSystemTime(Date.now() + pause)
    await desk.findAll('.acts .app-button').at(1)!.trigger('click')
    sent.push(platform.requests.filter(({ method }) => method === 'POST').length)
  }
  vi.useRealTimers()
  expect(sent).toEqual([0, 1])
})

it('reads orders of a server that counts no pages and writes ids as text, and names the only store', async () => {
  // Twenty rows without any count of pages have to be taken as a page that others may follow,
  // hence the state more. Without permissions in the answer, nothing can be managed.
  const list = Array.from({ length: 20 }, (_, id) => ({ id }))
  platform.api({ 'GET /staff/brand/dining-orders': { data: { list, stores: [{ id: '11', name: '拱宸桥店' }], store_id: 0 } } })
  const { model: desk } = await openModel(useDiningOrders)
  expect([desk.state.value, desk.storeName.value, desk.canManage.value]).toEqual(['more', '拱宸桥店', false])
})

it.each([
  ['queue', useQueueDesk],
  ['reservations', useReservationDesk],
])('keeps open what waits for its step while guests join the %s, and then shows who is next', async (name, useIt) => {
  // The guest who was called or confirmed is on their way, and somebody new asks.
  const [called, asks, here] = [
    { id: 1, status: 1 },
    { id: 2, status: 0 },
    { id: 1, status: 2 },
  ]
  const { model: desk } = await openModel<ReturnType<typeof useQueueDesk> | ReturnType<typeof useReservationDesk>>(useIt)
  const open: unknown[] = []
  // The three lists are one story: guest 1 is called, guest 2 joins, then guest 1 arrives. The
  // newcomer must not push guest 1 aside, and guest 2 opens once the first needs no further step.
  for (const list of [[called], [called, asks], [here, asks]]) {
    platform.api({ [`GET /staff/brand/${name}`]: { list, permissions: { manage: 1 } } })
    await desk.reload()
    open.push(desk.openId.value)
  }
  expect(open).toEqual([1, 1, 2])
})

it('offers all stores until a server has chosen one for them', async () => {
  const stores = [{ id: 11 }, { id: 12 }]
  const { model: desk } = await openModel(useDiningOrders)
  // A null store_id means that the server has settled on no store, so all of them stay on offer.
  // Once it names 11, that offer goes.
  for (const [store_id, has] of [
    [null, true],
    [11, false],
  ] as const) {
    platform.api({ 'GET /staff/brand/dining-orders': { list: [], stores, store_id } })
    await desk.reset()
    expect(desk.hasAllStores.value).toBe(has)
  }
})

it('leaves no guests on the page of somebody who works there no longer, but keeps them through any other failure', async () => {
  // The code 50002 is an ordinary failure and leaves the rows in place. A 403 says that this
  // person may not see them, so it empties the list and bars the desk.
  const answers = [{ list: [{ id: 1 }], stats: { today_orders: 1 } }, fail(50002, '', 200), fail(403, '', 403)]
  const { model: desk } = await openModel(useDiningOrders)
  const seen: unknown[] = []
  for (const answer of answers) {
    platform.api({ 'GET /staff/brand/dining-orders': answer })
    await desk.reload()
    seen.push([desk.items.value.length, desk.isKnown.value, desk.isBarred.value])
  }
  expect(seen).toEqual([
    [1, true, false],
    [1, true, false],
    [0, false, true],
  ])
})

it('tells a report without figures from one that is for others', async () => {
  const { model } = await openModel(useStaffReport)
  // Neither null nor an empty object holds figures, yet both come from a server that let the
  // person in. The 403 is what bars them.
  for (const [answer, barred] of [
    [() => null, false],
    [{}, false],
    [fail(403, '', 403), true],
  ] as const) {
    platform.api({ 'GET /staff/brand/reports/daily': answer })
    await model.load()
    expect(model.isBarred.value).toBe(barred)
  }
})
