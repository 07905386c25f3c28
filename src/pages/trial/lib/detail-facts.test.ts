import { describe, expect, it } from 'vitest'
import { costOf, placesOf, slidesOf, sourceOf } from './detail-facts'

describe('the record of a trial', () => {
  it.each([
    [
      { trial_price: 0, cash_price: 30 },
      { cash: 0, points: 0 },
    ],
    [
      { cash_price: 30, integral_price: null, price: { points: 5 } },
      { cash: 30, points: 5 },
    ],
    [
      { price: '30', points: 100 },
      { cash: 30, points: 100 },
    ],
    [
      { trial_price: { cash: 9, points: 2 }, cash_price: 30 },
      { cash: 9, points: 2 },
    ],
  ])('costs %j', (record, cost) => expect(costOf(record)).toEqual(cost))

  it.each([
    [{ stock: 7 }, { left: 7, total: undefined }],
    [
      { available_stock: 0, total_stock: 50, stock: { remaining: 9 } },
      { left: 0, total: 50 },
    ],
    [{}, { left: undefined, total: undefined }],
  ])('has places %j', (record, places) => expect(placesOf(record)).toEqual(places))

  it('is of the kind that it was opened as where its source is told in words', () =>
    expect(['platform', '品牌旗舰店', undefined].map((source) => sourceOf({ source }, 'brand'))).toEqual(['platform', 'brand', 'brand']))

  it('has one slide without a gallery', () =>
    expect([slidesOf({}), slidesOf({ images: [''], image: 'https://a.example/b.png' })]).toEqual([[''], ['https://a.example/b.png']]))
})
