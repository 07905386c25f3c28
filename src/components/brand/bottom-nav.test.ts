/*
 * Checks the pure helpers of the bar: the addresses of the default entries, the precedence by
 * which an icon is chosen, and the tint made from a colour.
 */
import { expect, it } from 'vitest'
import { buildDefaultItems, iconOf, tintOf } from './bottom-nav'

it('names the brand in each default entry by the ids there are', () => {
  expect(buildDefaultItems(7, 70).map(({ path }) => path)).toEqual([
    '/pages/venue/brand/index?id=7',
    '/pages/tab-booking/index?brand_id=7&homepage_id=70',
    '/pages/venue/brand/products?brand_id=7&homepage_id=70',
    '/pages/venue/brand/member?brand_id=7&homepage_id=70',
    '/pages/venue/brand/profile?brand_id=7&homepage_id=70',
  ])
  // Without a brand id the home entry falls back on homepage_id; with neither id there are no
  // entries at all.
  expect(
    buildDefaultItems(0, 70)
      .map(({ path }) => path)
      .slice(0, 2),
  ).toEqual(['/pages/venue/brand/index?homepage_id=70', '/pages/tab-booking/index?homepage_id=70'])
  expect(buildDefaultItems(0, 0)).toEqual([])
})

// The rows follow the precedence in iconOf: link type tasks and mall names beat the given icon,
// then spaces, capitals and a missing "bi-" are forgiven. "constructor" makes sure that a name
// which plain objects inherit finds nothing, and "medal" that an unknown icon passes through.
it.each([
  [{ link_type: 'tasks', name: '任务', icon_type: 'list' }, 'flag-filled'],
  [{ link_type: 'mall', name: '积分商城', icon_type: 'cart-filled' }, 'gift-filled'],
  [{ link_type: 'store', name: '门店', icon_type: ' BI-Geo-Alt ' }, 'location-filled'],
  [{ link_type: 'store', name: '门店', icon_type: 'house' }, 'home-filled'],
  [{ link_type: 'cart', name: '购物车' }, 'cart-filled'],
  [{ link_type: 'constructor', name: '其他' }, 'more-filled'],
  [{ link_type: 'x', name: '其他', icon_type: 'medal' }, 'medal'],
])('gives %j its icon', (item, icon) => expect(iconOf(item)).toBe(icon))

it.each([
  ['#FA0', 'rgba(255, 170, 0, .13)'],
  ['#e4492d', 'rgba(228, 73, 45, .13)'],
  ['gold', 'rgba(245,166,35,.12)'],
])('tints %s', (colour, tint) => expect(tintOf(colour)).toBe(tint))
