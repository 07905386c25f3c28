import { afterAll, beforeAll, expect, it } from 'vitest'
import type { Brand } from '../../brands/brands'
import { charge, returnCharge } from '../../memberships/stored-value'
import { CREATOR, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY, dayAfter, dayText } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const BRAND = 'brand_id=7'
const [OWNER, MANAGER, CLERK, ANALYST] = [TEA_HOUSE_OWNER, 6, 9, 8]
const sum = (rows: Record<string, number>[], name: string) => Math.round(rows.reduce((all, row) => all + row[name]!, 0) * 100) / 100

it('adds days and stores up to the total, and counts stored value when it is paid in, not when it is spent', async () => {
  const owner = server.logIn(OWNER)
  const today = dayText(server.now())
  const range = `date_from=${dayAfter(today, -9)}&date_to=${today}`
  const report = await owner.get(`/staff/brand/reports/reconcile?${BRAND}&${range}`)
  const { metrics, by_day, by_store } = report
  expect(by_day).toHaveLength(10)
  expect(metrics).toMatchObject({ stored_topup_amount: 1000, stored_topup_count: 4 })
  const parts = ['dining', 'product', 'other'].map((part) => ({ amount: metrics[`${part}_sales_amount`] }))
  expect(metrics.sales_amount).toBe(sum(parts, 'amount') + metrics.stored_topup_amount)
  for (const rows of [by_day, by_store])
    for (const name of ['sales_amount', 'order_count', 'verify_count']) expect(sum(rows, name)).toBe(metrics[name])
  expect(by_store.at(-1)).toMatchObject({ store_id: 0, store_name: '未分门店' })

  const day = await owner.get(`/staff/brand/reports/daily?${BRAND}&date=${today}`)
  expect(day.trend.map(({ sales_amount }: { sales_amount: number }) => sales_amount)).toEqual(
    by_day.slice(3).map(({ sales_amount }: { sales_amount: number }) => sales_amount),
  )
  await expect(owner.get(`/staff/brand/reports/reconcile?${BRAND}&date_from=${today}&date_to=${dayAfter(today, -1)}`)).rejects.toThrow(
    '开始日期',
  )
})

it.each([
  ['the manager', MANAGER, [true, true], 'store'],
  ['the analyst', ANALYST, [true, true], 'brand'],
  ['a clerk', CLERK, [false, false], undefined],
  ['the owner of another brand', 4, [false, false], undefined],
] as const)('shows %s what is theirs to see', async (_, id, [daily, reconcile], scope) => {
  const member = server.logIn(id)
  const isOpen = (path: string) =>
    member.get(`/staff/brand/${path}?${BRAND}`).then(
      () => true,
      ({ code }: { code: number }) => code !== 403,
    )
  expect([await isOpen('reports/daily'), await isOpen('reports/reconcile'), await isOpen('dashboard')]).toEqual([daily, reconcile, !!scope])
  if (!scope) return
  // Asking for another store, managers still read their own.
  const [board, report] = [
    await member.get(`/staff/brand/dashboard?${BRAND}`),
    await member.get(`/staff/brand/reports/daily?${BRAND}&store_id=${scope === 'store' ? 20 : 0}`),
  ]
  expect([board.scope, 'queue' in board.stats]).toEqual([scope, scope === 'store'])
  expect(report.store_id).toBe(scope === 'store' ? 11 : 0)
  expect(board.stats).toMatchObject({ stored_consume_count: 1, stored_consume_amount: 46, verify_count: 2 })
})

it('takes a charge that went back off the day on which it was made, and off what the guest has spent', async () => {
  server.db.insert('stored_value_entry', { brand_id: 7, member_id: CREATOR, title: '', principal: 10_000, bonus: 0, created_at: 0 })
  server.db.run(`INSERT OR IGNORE INTO brand_member (brand_id, member_id, joined_at) VALUES (7, ${CREATOR}, 0)`)
  const owner = () => server.logIn(OWNER)
  const figures = async () => {
    const { stored_consume_amount, points_issued, yesterday } = (await owner().get(`/staff/brand/dashboard?${BRAND}`)).stats
    const { list } = await owner().get(`/staff/brand/members?${BRAND}&per_page=100`)
    const { spending } = list.find(({ id }: { id: number }) => id === CREATOR)
    const paid = spending.some(({ amount }: { amount: number }) => amount === 87)
    const { summary } = await owner().get(`/staff/brand/logs?${BRAND}`)
    return [stored_consume_amount, points_issued, summary.points, yesterday.stored_consume_amount, paid]
  }
  const brand = server.db.one<Brand>('SELECT * FROM brand WHERE id = 7')!
  server.pass(2 * DAY)
  const { id } = charge(server.db, { brand, storeId: 11, staffId: CLERK, memberId: CREATOR }, 8700, server.now())
  server.pass(DAY)
  expect(await figures()).toEqual([0, 0, 0, 87, true])
  returnCharge(server.db, id, server.now())
  expect(await figures()).toEqual([0, 0, 0, 0, false])
})
