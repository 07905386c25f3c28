import { expect, it } from 'vitest'
import { cityState, LOCATION_CITY_CACHE_KEY } from '@/stores/city'
import { cityFor } from './city-for'

it('is for the city of the link, then the one that was chosen, then where the member is', () => {
  expect(cityFor()).toBe('广州')
  cityState.result = { city: '拉萨', label: '拉萨', supported: false }
  expect(cityFor()).toBe('广州')
  cityState.result = { city: '杭州', label: '浙江·杭州', supported: true }
  expect(cityFor()).toBe('杭州')
  uni.setStorageSync('velquor_city_scope_v1', { city: '苏州市' })
  expect(cityFor()).toBe('苏州')
  uni.setStorageSync(LOCATION_CITY_CACHE_KEY, '上海')
  expect([cityFor(), cityFor('厦门市')]).toEqual(['上海', '厦门'])
})
