import { beforeEach, expect, it, vi } from 'vitest'
import '../texts-dishes'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { brandApi } from '@/api/modules/brand'
import { clearSession, saveSession } from '@/utils/auth'
import { formatYuanShort } from '@/utils/money'
import { memberDishView } from './member-dish'
import { readDishQuery, useDish } from './useDish'
import { useMemberDishes } from './useMemberDishes'
import { useMenu } from './useMenu'

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  saveSession('token', { id: 1 })
})

const menuAt = (id: number) => [`GET /h5web/api/brand/${id}/menu/categories`, `GET /h5web/api/brand/${id}/menu/items`] as const
const HOME = {
  brand: { merchant_id: 7, homepage_id: 12 },
  member_dishes: [{ id: 3, name: '会员' }],
  signature_dishes: [{ id: 3, name: '招牌' }],
}

it('writes prices without needless decimals', () => {
  expect([12, 12.5, 12.05, '10.00', 0, undefined].map(formatYuanShort)).toEqual(['12', '12.5', '12.05', '10', '0', '0'])
})

it('finds the page that has the dishes, keeps the store of the address and shows no empty category', async () => {
  const [categories, items] = menuAt(7)
  platform.api({
    'GET /community/brand-home/7': HOME,
    'GET /brand-store/list': { list: [{ id: 1 }, { id: 2 }, { name: '没有编号' }] },
    [menuAt(12)[0]]: fail(500, '', 500),
    [menuAt(12)[1]]: { items: [] },
    [categories]: {
      categories: [
        { id: 1, category_name: '主食' },
        { id: 2, category_name: '饮品' },
      ],
    },
    [items]: { data: { items: [{ id: 5, item_name: '面', category_id: 2 }] } },
  })
  const { open, blocks, selectedId, stores, storeId } = useMenu()
  await open({ brand_id: 7, homepage_id: 12 }, 2)
  expect([stores.value.length, storeId.value, selectedId.value]).toEqual([2, 2, 2])
  expect(blocks.value).toMatchObject([{ name: '饮品', dishes: [{ id: 5, name: '面' }] }])
})

it('shows the menu of the store that was chosen last, and tells a failure from an empty menu', async () => {
  const [categories, items] = menuAt(7)
  platform.api({
    'GET /community/brand-home/7': fail(500, '', 500),
    'GET /brand-store/list': { list: [{ id: 1 }, { id: 2 }] },
    [menuAt(12)[0]]: fail(404, '没有这个品牌'),
    [menuAt(12)[1]]: fail(404, '没有这个品牌'),
    [categories]: fail(500, '', 500),
    [items]: fail(500, '', 500),
  })
  const { open, chooseStore, storeId, state, reload } = useMenu()
  await open({ brand_id: 7, homepage_id: 12 }, 0)
  expect([storeId.value, state.value]).toEqual([1, 'error'])
  platform.api({ [categories]: { categories: [] }, [items]: { items: [] } })
  chooseStore(2)
  await reload()
  expect([storeId.value, state.value]).toEqual([2, 'ready'])
})

it('offers the membership no more to whoever joined and comes back to the menu', async () => {
  let member_level_name = ''
  platform.api({
    'GET /community/brand-home/7': () => ({ brand: { ...HOME.brand, member_level_name } }),
    'GET /brand-store/list': { list: [{ id: 1 }] },
    [menuAt(7)[0]]: { categories: [] },
    [menuAt(7)[1]]: { items: [] },
    [menuAt(12)[0]]: { categories: [{ id: 2, category_name: '主食' }] },
    [menuAt(12)[1]]: { items: [{ id: 5, name: '面', category_id: 2 }] },
    'POST /brand/member-join': {},
  })
  const { page, model: menu } = await openModel(useMenu)
  await menu.open({ brand_id: 7, homepage_id: 0 }, 0)
  expect(menu.brand.value.isMember).toBe(false)
  await brandApi.joinBrandMember({ brand_id: 7, homepage_id: 0 })
  member_level_name = '普通会员'
  await callHook(page, 'show')
  expect(menu.brand.value.isMember).toBe(true)

  // Whoever logs in after the session has ended finds the dishes where they were.
  clearSession()
  saveSession('token', { id: 1 })
  await callHook(page, 'show')
  expect(menu.blocks.value).toHaveLength(1)
})

it('finds the menu also where the home that names its page came only at the second try', async () => {
  platform.api({
    'GET /community/brand-home/7': fail(500, '', 500),
    'GET /brand-store/list': { list: [{ id: 1 }, { id: 2 }] },
    [menuAt(7)[0]]: { categories: [] },
    [menuAt(7)[1]]: { items: [] },
    [menuAt(12)[0]]: { categories: [{ id: 2, category_name: '主食' }] },
    [menuAt(12)[1]]: { items: [{ id: 5, name: '面', category_id: 2 }] },
  })
  const { page, model: menu } = await openModel(useMenu)
  await menu.open({ brand_id: 7, homepage_id: 0 }, 0)
  expect(menu.blocks.value).toHaveLength(0)
  platform.api({ 'GET /community/brand-home/7': HOME })
  await callHook(page, 'show')
  menu.chooseStore(2)
  await vi.waitFor(() => expect(menu.blocks.value).toHaveLength(1))
})

it.each([
  ['member', '3', '0', '会员'],
  ['signature', '3', '', '招牌'],
  ['menu', '5', '1', '面'],
  ['menu', '5', '0', undefined],
])('finds a dish of kind %s in its own list first, then on the menu of the store', async (kind, item_id, store_id, name) => {
  platform.api({ 'GET /community/brand-home/7': HOME, [menuAt(7)[1]]: { items: [{ id: 5, name: '面' }] } })
  const { show, dish } = useDish()
  await show(readDishQuery({ homepage_id: '0', brand_id: '7', store_id, item_id, kind }))
  expect(dish.value?.name).toBe(name)
})

it('says that a dish is gone only when the kitchen does', async () => {
  platform.api({ 'GET /community/brand-home/7': fail(500, '', 500) })
  const { show, state, reload } = useDish()
  await show({ homepageId: 7, brandId: 0, storeId: 0, itemId: 9, kind: 'member' })
  expect(state.value).toBe('error')
  platform.api({ 'GET /community/brand-home/7': HOME })
  await reload()
  expect(state.value).toBe('missing')
})

it.each([
  [
    { member_gift: 1, member_benefit: ' 每桌一份 ' },
    { badge: '会员赠', memberText: '会员赠 每桌一份', cashText: '', eggText: '' },
  ],
  [
    { price: 12.8, member_price: 9.5 },
    { badge: '会员价', memberText: '会员 ¥9.5', cashText: '现金 ¥12.8', eggText: '1,280 金蛋' },
  ],
])('says what members pay for %o', (dish, words) => {
  expect(memberDishView({ id: 1, ...dish }, 0)).toMatchObject(words)
})

it('joins once for two taps and shows the member what is theirs', async () => {
  let is_member = false
  platform.api({
    'GET /brand/member-center': () => ({ member: { is_member }, member_dishes: [] }),
    'GET /community/brand-home/12': { member_dishes: [{ id: 3, name: '茶' }, { id: 4 }, { name: '没有编号' }] },
    'POST /brand/member-join': () => {
      is_member = true
      return {}
    },
  })
  const { show, join, dishes, member } = useMemberDishes()
  await show({ brand_id: 7, homepage_id: 12 })
  expect([dishes.value.map(({ id }) => id), member.value.is_member]).toEqual([[3], false])
  join()
  join()
  await vi.waitFor(() => expect(member.value.is_member).toBe(true))
  expect(platform.requests.filter(({ path }) => path === '/brand/member-join')).toHaveLength(1)
})
