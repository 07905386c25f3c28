/*
 * Runs small order records through `standOf` and checks both the words and the tone that come
 * back.
 */
import { expect, it } from 'vitest'
import { standOf } from './stand'

// An explicit `is_benefit: 0` outranks `kind: 'benefit'`, which counts only where the field is
// missing.
it.each([
  [{ status: 0 }, '待付款', 'pending'],
  [{ status: '2' }, '待收货', 'shipping'],
  [{ status: 1 }, '待发货', 'paid'],
  [{ status: 1, fulfillment_type: 'store_pickup' }, '待取货', 'paid'],
  [{ status: 'pending_ship', verify_code: '53004711' }, '待使用', 'paid'],
  [{ status: 1, kind: 'benefit' }, '已付款', 'paid'],
  [{ status: 1, kind: 'benefit', is_benefit: 0 }, '待发货', 'paid'],
  [{ status: 1, status_text: '等待成团' }, '等待成团', 'paid'],
  [{ status: 'refunded' }, '已退款', 'refunded'],
  [{ status: 'toString' }, '状态未知', 'pending'],
  [{ status: null }, '状态未知', 'pending'],
])('an order with %o is "%s"', (order, words, tone) => expect(standOf(order)).toEqual({ words, tone }))
