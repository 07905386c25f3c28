/*
 * Puts typed addresses through `placeAddress` and checks how precisely each gets placed. One
 * server is opened for all tests, and its database supplies the known spots. The table goes from
 * an exact house down to the city alone, then to regions typed into the address itself.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REGION_TREE } from '@/utils/regions'
import { openServer, type TestServer } from '../testing'
import { placeAddress } from './address-place'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/**
 * With two digits `closeTo` allows less than 0.005 degrees of difference, some 550 metres of
 * latitude.
 */
const near = (latitude: number, longitude: number) => ({ latitude: expect.closeTo(latitude, 2), longitude: expect.closeTo(longitude, 2) })

// The given city is 杭州市 in each row. In the row with 武康路 the typed city replaces it, and the given
// 拱墅区 is dropped with it.
it.each([
  ['a house that the map knows', '拱墅区', '小河直街 52 号 2 楼', { ...near(30.3156, 120.1352), is_guess: 0 }],
  ['a street', '拱墅区', '小河直街 8 号', { ...near(30.316, 120.135), is_guess: 1 }],
  ['a district', '滨江区', '没人知道的路 8 号', { ...near(30.207, 120.21), is_guess: 1 }],
  ['nothing but the city', '临安区', '没人知道的路 8 号', { ...near(30.27, 120.16), is_guess: 1 }],
  [
    'another district, typed in front',
    '滨江区',
    '浙江省杭州市拱墅区小河直街 52 号',
    { ...near(30.3156, 120.1352), is_guess: 0, district: '拱墅区', address: '小河直街 52 号' },
  ],
  [
    'a house in another city',
    '拱墅区',
    '上海市徐汇区武康路 378 号',
    { ...near(31.21, 121.44), city: '上海市', district: '徐汇区', address: '武康路 378 号' },
  ],
  ['a street that is called after another city', '滨江区', '上海路 8 号', { city: '杭州市', district: '滨江区', address: '上海路 8 号' }],
  ['a street whose name begins like that of a city', '滨江区', '上海市场步行街 8 号', { city: '杭州市', address: '上海市场步行街 8 号' }],
  ['the district of a street that was typed alone', '滨江区', '小河直街 8 号', { ...near(30.316, 120.135), district: '拱墅区' }],
])('finds %s', (_what, district, address, found) => {
  expect(placeAddress(server.db, { city: '杭州市', district, address })).toMatchObject(found)
})

it('knows where each city of the country lies', () => {
  // The fallback is latitude 0 and longitude 0, so a zero betrays a city that was not found.
  const lost = REGION_TREE.flatMap(([, province, cities]) =>
    cities
      .map(([, city]) => placeAddress(server.db, { province, city, district: '', address: '中山路 1 号' }))
      .filter(({ latitude, longitude }) => !latitude || !longitude),
  )
  expect(lost).toEqual([])
})
