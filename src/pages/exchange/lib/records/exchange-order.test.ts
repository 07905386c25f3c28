/*
 * Checks which actions an order offers, which tabs it stands under and which icon and price it
 * gets. Each case adds a few fields to the same minimal paid order, so an expected list shows what
 * those fields change. The order within the action lists matters, because they are compared as
 * they stand.
 */
import { expect, it } from 'vitest'
import { actionsOf, guessProductIcon, isUnder, unitPoints, type ExchangeOrder } from './exchange-order'

const order = (fields: object) => ({ id: 1, order_no: 'a', status: 1, ...fields }) as ExchangeOrder

it.each([
  [{ status: 0, verify_code: '12' }, ['payNow', 'viewDetail']],
  [{ status: 1, verify_code: '12' }, ['cancelOrder', 'goCardWallet', 'copyCode', 'viewDetail']],
  [{ status: 1, verify_code: '12', verify_status: 1 }, ['cancelOrder', 'viewDetail']],
  [{ status: 1 }, ['urgeShip', 'cancelOrder', 'viewDetail']],
  [{ status: 1, kept_text: '拼团还在进行' }, ['urgeShip', 'viewDetail']],
  [{ status: 2, merchant_id: 4 }, ['viewLogistics', 'viewDetail']],
  [{ status: 'shipped' }, ['confirmReceive', 'viewLogistics', 'viewDetail']],
  [{ status: 'shipping' }, ['viewDetail']],
  [{ status: 3 }, ['reExchange', 'writeReview', 'viewDetail']],
  [{ status: 3, kind: 'benefit' }, ['reExchange', 'viewDetail']],
  [{ status: 4 }, ['viewDetail']],
  [{ status: 6, after_sale_id: 7 }, ['viewAfterSale', 'viewDetail']],
])('offers for %o', (fields, actions) => {
  expect(actionsOf(order(fields))).toEqual(actions)
})

it('sorts orders under their tabs and guesses what they look like', () => {
  expect([4, 6, 'shipping', 'paid'].map((status) => [0, 1, 2, 3, 5].filter((tab) => isUnder({ status }, tab as 5)))).toEqual([
    [],
    [5],
    [2],
    [1],
  ])
  // A paid voucher waits for its owner, like a parcel on its way.
  expect([1, 2, 3].map((tab) => isUnder({ status: 1, verify_code: '530' }, tab as 1))).toEqual([true, true, false])
  // The first two names fit several icons, and the earlier row wins: 咖啡 before 卡, 券 before 电影. The
  // third fits none and gets the default.
  expect(['会员咖啡卡', '电影票券', '茶壶'].map((product_name) => guessProductIcon(order({ product_name })))).toEqual([
    'cart',
    'wallet',
    'gift',
  ])
  // Zero is a price, so the 50 points behind it are not used.
  expect(unitPoints(order({ integral_amount: 0, points: 50 }))).toBe(0)
})
