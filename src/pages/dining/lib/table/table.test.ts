import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import BenefitRow from './BenefitRow.vue'
import { benefitsAt, isClaimable, readPlace, tableBenefit } from './table'
import { useTable } from './useTable'

it.each([
  [{ scene: 't12_A3' }, 12, 'A3'],
  [{ scene: 't12_A3', store_id: '7' }, 7, 'A3'],
  [{ scene: 't125' }, 125, ''],
  [{ scene: 'to=Store12-table-5' }, 12, '5'],
  [{ scene: 'T3_包间', tableNo: '9' }, 3, '9'],
  [{ scene: 'cold_start' }, 0, ''],
])('reads %j', (query, storeId, tableNo) => expect(readPlace(query)).toMatchObject({ storeId, tableNo }))

it('tells what can be claimed from what is exchanged, and keeps the gift of the table for last', () => {
  const kinds = [
    { id: 1, kind: 'digital' },
    { id: 1, kind_tag: '优惠券' },
    { id: 1, kind: 'product' },
    { kind: 'coupon' },
    { id: 1, source: 'brand_coupon' },
  ].map(tableBenefit)
  expect(kinds.map(({ kind }) => kind)).toEqual(['digital', 'coupon', 'exchange', 'coupon', 'coupon'])
  expect(kinds.map(isClaimable)).toEqual([true, true, false, false, true])
  const store = { table_gift: { title: '迎客茶' } }
  expect(benefitsAt(store, [], '每桌一份')).toMatchObject([{ key: 'tableGift', name: '迎客茶', cond: '每桌一份' }])
  expect(benefitsAt(store, [{ id: 1 }], '')).toMatchObject([{ id: 1 }])
  expect(benefitsAt({ table_gift: { title: '迎客茶', enabled: false } }, [], '')).toEqual([])
})

it('knows a benefit without a number, and one that is said not to be claimed in words', () => {
  expect(tableBenefit({ kind: 'coupon', title: '迎客券', claimed: '0' as never })).toMatchObject({ key: 'coupon-迎客券', claimed: false })
})

it('has nothing to collect where the server names nothing, and shows the gift of the table then', async () => {
  platform.api({
    'GET /geo/square/store/12': { id: 12, merchant_id: 3, table_gift: { title: '迎客茶' } },
    'GET /benefits/featured': () => null,
  })
  const { model } = await openModel(useTable)
  await model.open({ scene: 't12_A3' })
  expect([model.state.value, model.benefits.value.map(({ key }) => key)]).toEqual(['ready', ['tableGift']])
})

it.each(['one', 'all'])('shows what somebody else was quicker to take, and keeps the gifts where nothing answers: %s', async (way) => {
  saveSession('a.b.c', { id: 1 })
  const gift = { kind: 'digital', id: 5, title: '迎客茶' }
  platform.api({ 'GET /geo/square/store/12': { id: 12, merchant_id: 3 }, 'GET /benefits/featured': [gift] })
  const { model } = await openModel(useTable)
  await model.open({ scene: 't12_A3' })
  const claim = async () => {
    await (way === 'one' ? model.claim(model.benefits.value[0]!) : model.claimAll())
    await flushPromises()
    return [model.state.value, model.benefits.value.length]
  }
  platform.api({ 'POST /brand-benefit/claim': fail(500, '没领到'), 'GET /benefits/featured': fail(500, '服务器开小差了') })
  expect(await claim()).toEqual(['ready', 1])
  // Whoever tapped reads what came of it, not that the page could not look again.
  await new Promise((resolve) => setTimeout(resolve, 10))
  expect(platform.calls('showToast').at(-1)).toMatchObject({ title: '没领到' })
  platform.api({ 'POST /brand-benefit/claim': fail(REFUSED.notClaimable, '已经领完'), 'GET /benefits/featured': [] })
  expect(await claim()).toEqual(['ready', 0])
})

it('names all that an exchange takes', () => {
  const benefit = tableBenefit({ id: 1, kind: 'exchange', title: '早餐券', points: 180, cash: 6 })
  expect(mount(BenefitRow, { props: { benefit } }).text()).toMatch(/180.*\+ ¥6\.00/)
})
