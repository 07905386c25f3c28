/*
 * Checks the fallbacks of product and rank, and what a shared ranking card says.
 */
import { expect, it } from 'vitest'
import './texts-finds'
import { productOf, rankingCard, rankOf } from './rankings'

it('finds the product and the rank of an entry', () => {
  expect([{ product_id: 0, id: 7 }, { product_id: 3, id: 7 }, {}].map(productOf)).toEqual([7, 3, 0])
  expect([{}, { rank: 4 }].map(rankOf)).toEqual([1, 4])
})

it('shares the best entry, if there is a picture of it', () => {
  // ' A' trims to A and the empty name drops out, leaving A, B and C, of which the card takes two.
  const brands = ['A', ' A', '', 'B', 'C'].map((brand_name) => ({ brand_name }))
  // Only the first entry counts, so the picture of the second does not help.
  expect(rankingCard('榜', [{ name: '茶壶' }, { image: '/a.png' }])).toMatchObject({ title: '' })
  const card = rankingCard('榜', [
    { ...brands[0], name: '一二三四五六七八九十一二三四五', image: 'https://a.cn/a.png' },
    ...brands.slice(1),
  ])
  expect(card).toMatchObject({ title: '榜', promo: '5 件热门好礼', note: '榜首：一二三四五六七八九十一二三四…', metas: ['A', 'B'] })
})
