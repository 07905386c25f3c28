import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { factsOf, orderText, statusText } from './campaign-benefits'
import { unbroken } from '@tests/unbroken'
import '../texts-claims'

beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2026-05-09'), toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

it.each([
  [{ order_type: 'device_popup', order_id: 88 }, '快闪设备订单 · 88'],
  [{ order_type: 'MERCHANT' }, '商家订单'],
  [{ order_id: 7 }, '相关订单 · 7'],
  [{ order_type: 'constructor' }, '相关订单'],
  [{}, ''],
])('names the order of %o', (record, text) => expect(orderText(record)).toBe(text))

it('trusts its own words over those of the server, where it has some', () => {
  expect(statusText({ status: 'granted', status_text: 'x' })).toBe('待使用')
  expect(statusText({ status: 'frozen', status_text: '冻结中' })).toBe('冻结中')
  const benefit = { id: 1, status: 'granted', benefit_type: 'gift', amount: 1, granted_at: '2026-05-01T08:00:00', bearer: 'merchant' }
  const values = (record: typeof benefit & { bearer_text?: string }) => factsOf(record).map(({ value }) => value)
  expect(values(benefit)).toEqual([unbroken('5 月 1 日 08:00')])
  expect(values({ ...benefit, bearer_text: null, campaign_period: null, campaign_no: null } as never)).toEqual([
    unbroken('5 月 1 日 08:00'),
  ])
  expect(values({ ...benefit, bearer_text: 'x' })).toEqual([unbroken('5 月 1 日 08:00'), '商家'])
})
