/** Where an address lies, as far as the map of the walks knows its house, its street or its district; else its city does. */
import { normalizeCityName } from '@/subjects/walks/city-name'
import { getDistrictNames, REGION_TREE } from '@/utils/regions'
import type { Store } from '../brands/brands'
import type { Database } from '../family'
import { middleOf } from './city-at'

type Located = Pick<Store, 'city' | 'district' | 'address' | 'latitude' | 'longitude' | 'is_guess'>
type Spot = Pick<Store, 'district' | 'address' | 'latitude' | 'longitude'>

const SPOTS = `SELECT '' AS district, address, latitude, longitude FROM place WHERE city = :city
  UNION ALL SELECT district, address, latitude, longitude FROM restaurant WHERE city = :city
  UNION ALL SELECT district, address, latitude, longitude FROM store WHERE city LIKE :city || '%' AND NOT is_guess`

/** Of a city that is none. */
const NOWHERE = { latitude: 0, longitude: 0 }

/** "小河路 8 号 2 楼" → 小河路 and 8; a street without a number has none. */
const streetOf = (address: string) => /^(\D*?)\s*(?:(\d+)\s*号.*|\d.*)?$/.exec(address)?.slice(1, 3) ?? []

const middleAmong = (spots: Spot[]) => {
  const mean = (side: 'latitude' | 'longitude') => spots.reduce((sum, spot) => sum + spot[side], 0) / spots.length
  return spots.length ? { latitude: mean('latitude'), longitude: mean('longitude') } : undefined
}

interface Address extends Pick<Located, 'city' | 'district' | 'address'> {
  /** Some cities are called alike. */
  province?: string
}

/** "上海市场步行街" is a street in Luoyang. */
const beginsWith = (text: string, name: string) => text.startsWith(name) && !text.startsWith(`${name}场`)

/** The city with which an address begins. Only its whole name counts: streets are called after cities, too. */
function cityNamedIn(typed: string): Pick<Address, 'province' | 'city'> | undefined {
  const words = typed.replace(/\s/g, '')
  for (const [, province, cities] of REGION_TREE) {
    const city = cities.find(
      ([, name]) => words.startsWith(province + name) || (/(?:市|自治州|盟|地区)$/.test(name) && beginsWith(words, name)),
    )
    if (city) return { province, city: city[1] }
  }
  return undefined
}

/** Whoever types an address often begins with the city and the district, which stand in fields of their own. */
export function placeAddress(db: Database, { address: typed, ...givenRegion }: Address): Located {
  const typedRegion = cityNamedIn(typed)
  const isElsewhere = typedRegion && typedRegion.city !== givenRegion.city
  const { city, district, province: givenProvince } = isElsewhere ? { ...typedRegion, district: '' } : givenRegion
  const [, province = '', cities = []] =
    REGION_TREE.find(([, name, inner]) => (givenProvince ? name === givenProvince : inner.some((one) => one[1] === city))) ?? []
  const typedDistrict = getDistrictNames(province, city).find((name) => typed.includes(name)) ?? ''
  const address = [province, city, typedDistrict].reduce(
    (rest, name) => (name && beginsWith(rest, name) ? rest.slice(name.length).trim() : rest),
    typed,
  )

  const spots = db.all<Spot>(SPOTS, { city: normalizeCityName(city) })
  const [street = '', house] = streetOf(address)
  const inStreet = street ? spots.filter((spot) => streetOf(spot.address)[0] === street) : []
  // Whoever corrects an address often types the new street alone.
  const throughDistricts = inStreet.map((spot) => spot.district).filter(Boolean)
  const namedDistrict = typedDistrict || (throughDistricts.includes(district) ? district : (throughDistricts[0] ?? district))
  const place = { city, district: namedDistrict, address: address || typed }
  const knownSpot = house && inStreet.find((spot) => streetOf(spot.address)[1] === house)
  if (knownSpot) return { ...place, latitude: knownSpot.latitude, longitude: knownSpot.longitude, is_guess: 0 }
  const near = middleAmong(inStreet) ?? middleAmong(spots.filter((spot) => spot.district === namedDistrict))
  const { latitude, longitude } = near ?? middleOf([city, namedDistrict, province, ...cities.map(([, name]) => name)]) ?? NOWHERE
  return { ...place, latitude, longitude, is_guess: 1 }
}
