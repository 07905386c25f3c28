import { expect, it } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import ChipRow from '@/components/common/ChipRow.vue'
import { sharePage } from '@/subjects/share/payload'
import HotelRank from './hotel-rank.vue'
import { openWays } from './lib/quarters/entries-home'
import MobilityRank from './mobility-rank.vue'
import TripRoutes from './trip-routes.vue'

it.each([
  ['hotel-rank', HotelRank, '杭州'],
  ['mobility-rank', MobilityRank, '三亚'],
])('opens a shared %s with the city that its card names', async (name, board, city) => {
  platform.api({ 'GET /rank/entries': { list: [], scopes: [{ scope_key: '海口' }, { scope_key: '三亚' }] } })
  await uni.navigateTo({ url: `/pages/citywalk/${name}` })
  const page = await openPage(board)
  page.getComponent(ChipRow).vm.$emit('change', city)
  const { title, path } = sharePage()
  expect(title).toContain(city)

  await openPage(board, Object.fromEntries(new URLSearchParams(path.split('?')[1])))
  expect(platform.requests.at(-1)).toMatchObject({ path: '/rank/entries', data: { scope: city } })
})

/** What the page gets that a way leads to. */
const queryOf = (way: string, walked: string) => {
  const url = openWays()
    .find(({ id }) => id === way)!
    .url(walked)
  return Object.fromEntries(new URLSearchParams(url.split('?')[1]))
}

it('leads from the walks of another city to its routes, and stays there', async () => {
  platform.api({ 'GET /trip/plaza': { items: [] }, 'GET /citywalk/guides': { list: [] } })
  const page = await openPage(TripRoutes, queryOf('routes', '上海'))
  await callHook(page, 'show')
  const cities = platform.requests.filter(({ path }) => path === '/trip/plaza').map(({ data }) => (data as { city: string }).city)
  expect(new Set(cities)).toEqual(new Set(['上海']))
})

it.each([
  ['广州', '广州'],
  ['三亚', '上海'],
])('leads from the walks of %s to the hotels of %s', async (walked, scope) => {
  platform.api({ 'GET /rank/entries': { list: [] } })
  await openPage(HotelRank, queryOf('hotelRank', walked))
  expect(platform.requests.find(({ path }) => path === '/rank/entries')).toMatchObject({ data: { scope } })
})
