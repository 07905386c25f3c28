import { expect, it } from 'vitest'
import { followsTip, tipChoice } from '../panels/buy-tip'
import { readProductQuery } from './useProduct'
import { choiceOf, firstSelection, isOpenValue, isSoldOut, toDetailView } from './view'

const shirt = toDetailView(
  {
    id: 5,
    name: 'T恤',
    image: '/a.png',
    images: 'no list',
    has_sku_stock: true,
    stock: 9,
    spec_groups: [
      { key: '颜色', name: '颜色', values: ['白', '绿'] },
      { key: 'size', name: '尺码', values: ['S', 'M'] },
    ],
    skus: [
      ['白', 'S', 0],
      ['白', 'M', 2],
      ['绿', 'S', 7],
    ].map(([颜色, size, stock], i) => ({ key: `k${i}`, stock, values: { 颜色, size } })),
  },
  true,
)

it.each([
  [{ id: '7', scene: 'pm15' }, '7', true],
  [{ scene: 'p15' }, '15', false],
  [{ scene: 'pm15' }, '15', true],
  [{ id: '0' }, '', false],
  [{ id: '-3' }, '', false],
  [{ id: '12a', source: 'merchant' }, '', true],
])('reads the product that %o names', (query, id, isMerchant) => {
  expect(readProductQuery(query)).toEqual({ id, isMerchant })
})

it('chooses a variant that is there, and knows which values are gone', () => {
  expect(shirt.images).toEqual(['/a.png'])
  const selection = firstSelection(shirt, true)
  expect(selection).toEqual({ 颜色: '白', size: 'M' })
  expect(choiceOf(shirt, selection)).toMatchObject({ isComplete: true, name: '白 / M', stock: 2, sku: { key: 'k1' } })
  expect(choiceOf(shirt, { 颜色: '绿', size: 'M' })).toMatchObject({ stock: 0, sku: undefined })
  expect(choiceOf(shirt, { 颜色: '绿' }).isComplete).toBe(false)
  const shoes = toDetailView({ id: 6, stock: 9, specs: { size: [36, 37] }, skus: [{ key: 'a', values: { size: 36 } }] }, true)
  expect(['36', '37'].map((size) => choiceOf(shoes, { size }).stock)).toEqual([9, 0])
  expect(isOpenValue(shirt, selection, shirt.skuGroups[0]!, '绿')).toBe(false)
  expect(firstSelection(shirt, false)).toEqual({ 颜色: '白', size: 'S' })
})

it.each([
  [{ has_sku_stock: true, skus: [{ stock: 0 }, { stock: 2 }] }, false],
  [{ has_sku_stock: true, stock: 9, skus: [{ stock: 0 }] }, true],
  [{ has_sku_stock: true, stock: 9 }, false],
  [{ stock: 0, skus: [{ key: 'a' }] }, true],
  [{ skus: [{ key: 'a' }] }, false],
])('knows whether anything is left of %o', (record, isGone) => {
  expect(isSoldOut(toDetailView({ id: 5, ...record }, true))).toBe(isGone)
})

it('names the postage of the usual parcel, and none for what nobody sends', () => {
  const express = { id: 1, base_fee: '12', base_weight_kg: 1 }
  const usual = { id: 2, base_fee: '6', base_weight_kg: 1, extra_unit_kg: 1, extra_fee: '1', free_threshold: '29' }
  const record = { id: 5, weight: 1.5, shipping_templates: [express, usual], shipping_default_template_id: 2 }
  expect(toDetailView(record, true).postage).toEqual({ fee: 7, freeFrom: 29 })
  expect(toDetailView({ ...record, fulfillment_methods: ['store_pickup'] }, true).postage).toBeUndefined()
  const ofMall = { id: 5, points: 300, shipping: { enabled: 1, fee: 8, free_threshold: 59 } }
  expect([0, 20].map((cash_price) => toDetailView({ ...ofMall, cash_price }, false).postage?.fee)).toEqual([0, 8])
})

it('follows a tip only where the product has what it names', () => {
  const tip = { kind: 'size', has_tip: true, selectable: true, recommend_size: 'M' }
  expect(tipChoice(tip, shirt.skuGroups)).toEqual(['size', 'M'])
  expect(tipChoice({ ...tip, recommend_size: 'XL' }, shirt.skuGroups)).toBeUndefined()
  expect(tipChoice({ ...tip, selectable: false }, shirt.skuGroups)).toBeUndefined()
  expect(tipChoice({ kind: 'color', has_tip: true, selectable: true, recommend_spec: '绿', spec_key: '颜色' }, shirt.skuGroups)).toEqual([
    '颜色',
    '绿',
  ])
  expect(
    [{ size: 'M' }, { size: 'S' }, {}].map((selection) => followsTip(tip, shirt.skuGroups, selection as Record<string, string>)),
  ).toEqual([true, false, true])
})

it.each([
  ['one colour for all', { specs: { 颜色: '黑色', 尺码: 'S,M' } }, { 颜色: '黑色' }],
  ['sizes as a range', { specs: { 尺码: 'S-M' } }, {}],
  ['groups with names of their own', { spec_groups: [{ key: 'size', name: '尺码', values: ['S', 'M'] }] }, {}],
])('finds the variant of a size in a shop with %s', (_, specs, common) => {
  const skus = ['S', 'M'].map((size, index) => ({ key: size, stock: index * 3, values: { ...common, 尺码: size } }))
  const view = toDetailView({ id: 1, has_sku_stock: true, stock: 3, skus, ...specs }, true)
  const selection = firstSelection(view, true)
  expect(choiceOf(view, selection)).toMatchObject({ isComplete: true, name: 'M', stock: 3, sku: { key: 'M' } })
  const { key } = view.skuGroups[0]!
  expect(choiceOf(view, { ...selection, [key]: 'S' })).toMatchObject({ stock: 0, sku: { key: 'S' } })
})
