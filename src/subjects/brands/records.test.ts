import { expect, it } from 'vitest'
import { brandOf } from './brand'
import { dishOf, isForMembers } from './dish'
import { storeOf } from './store'

it.each([
  [
    { id: '7', name: ' 一盏茶社 ', desc: '茶', slogan: '茶', fans_count: '1,200', verified: '0', is_followed: 0 },
    { id: 7, staffBrandId: 7, name: '一盏茶社', slogan: '', fans: 1200, isVerified: false, isFollowed: false, initial: '一' },
  ],
  [
    { brand_id: 9, brand_name: '茶', brand_logo: 'a.png', followers_count: 3, is_following: '1', products: '12' },
    { id: 9, name: '茶', logo: 'a.png', fans: 3, isFollowed: true, products: 12 },
  ],
  [{}, { id: 0, name: '', initial: '品', homepageId: 0 }],
])('reads the brand %j', (record, brand) => expect(brandOf(record)).toMatchObject(brand))

it.each([
  [
    { store_id: '11', store_name: '湖滨店', store_address: '学士路', contact_phone: 138, lat: '30.2', lng: '120.1', queue_enabled: '1' },
    { id: 11, name: '湖滨店', fullName: '湖滨店', address: '学士路', phone: '138', latitude: 30.2, longitude: 120.1, hasQueue: true },
  ],
  [
    { id: 1, name: '一盏茶社湖滨店', short_name: '湖滨', table_gift: null, table_gift_title: '送茶' },
    { shortName: '湖滨', gift: { title: '送茶', desc: '' } },
  ],
])('reads the store %j', (record, store) => expect(storeOf(record as object)).toMatchObject(store))

it.each([
  [
    { item_name: '面', item_image: 'a.png', price: '12.50', member_price: '9.90' },
    { name: '面', image: 'a.png', eggs: 1250, memberEggs: 990 },
    true,
  ],
  [{ origin_price: '1,500.00', points: 300, member_gift: '1' }, { worth: 1500, eggs: 300, memberPrice: 0, isGift: true }, true],
  [{ price: 8, member_price: null }, { worth: 8, memberPrice: 0 }, false],
])('reads the dish %j', (record, dish, isMembers) => {
  expect(dishOf(record)).toMatchObject(dish)
  expect(isForMembers(dishOf(record))).toBe(isMembers)
})
