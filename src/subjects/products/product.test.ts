import { expect, it } from 'vitest'
import { mostPieces, pageIdOf, picturesOf, productOf } from './product'

it.each([
  [
    { id: '7', title: '壶', integral_price: 0, points: 50, price: '1,500.00', cover_image: 'a.png' },
    { id: 7, source: 'integral', name: '壶', points: 0, cash: 1500, image: 'a.png' },
  ],
  [
    { name: '', title: '伞', integral: 80, images: '["b.png"]', sold: 3 },
    { name: '伞', points: 80, image: 'b.png', sold: 3 },
  ],
  [
    { source: 'merchant', market_price: 59.9, quantity: 2 },
    { source: 'merchant', worth: 59.9, stock: 2, image: '' },
  ],
])('reads the product %j', (record, product) => expect(productOf(record as object)).toMatchObject(product))

it('opens the product of a shop under the number that the shop gave it', () =>
  expect(['merchant', 'integral'].map((source) => pageIdOf({ id: 9, source, merchant_product_id: 104 }))).toEqual([104, 9]))

it('offers no more pieces than a cart takes, and fewer where the member can have no more', () =>
  expect([{ stock: 500 }, { limit_per_person: 3 }, { limit_per_person: 3, limit_left: 1 }].map(mostPieces)).toEqual([99, 3, 1]))

it('shows the one picture where the list of them is broken or empty', () =>
  expect([{ images: '[', image: 'a.png' }, { images: [], image: 'a.png' }, { images: ['b.png', ''] }, {}].map(picturesOf)).toEqual([
    ['a.png'],
    ['a.png'],
    ['b.png'],
    [],
  ]))
