/** Provinces, cities and districts of China, and what a three-column picker needs of them. */
import { packedRegions } from '@/generated/regions'
import { unpack } from '@/utils/i18n/unpack'

export type District = [code: string, name: string]
export type City = [code: string, name: string, districts: District[]]
export type Province = [code: string, name: string, cities: City[]]

export const REGION_TREE = unpack(packedRegions) as Province[]

const provinces = new Map(REGION_TREE.map((province) => [province[1], province]))
const cities = new Map(REGION_TREE.flatMap(([, province, inner]) => inner.map((city) => [`${province}|${city[1]}`, city] as const)))

const namesOf = (regions: readonly (readonly [string, string, ...unknown[]])[]) => regions.map(([, name]) => name)
/** "杭州" or "杭州市", with its province; nothing for a city that is none of these. */
export function regionOfCity(name: string): { province: string; city: string } | undefined {
  if (!name) return undefined
  for (const [, province, inner] of REGION_TREE) {
    const city = inner.find(([, full]) => full.startsWith(name))
    if (city) return { province, city: city[1] }
  }
  return undefined
}

/** A name that is not in the table stands for the first entry. */
const provinceOf = (name: string) => provinces.get(name) ?? REGION_TREE[0]!
const cityOf = (province: string, name: string) => cities.get(`${province}|${name}`) ?? provinceOf(province)[2][0]

export const getProvinceNames = () => namesOf(REGION_TREE)
export const getCityNames = (province: string) => namesOf(provinceOf(province)[2])
export const getDistrictNames = (province: string, city: string) => namesOf(cityOf(province, city)?.[2] ?? [])

export function getRegionPickerState(province = '', city = '', district = '') {
  const range = [getProvinceNames(), getCityNames(province), getDistrictNames(province, city)] as const
  const index = [province, city, district].map((name, column) => Math.max(0, range[column]!.indexOf(name)))
  return { range, index }
}

export function getRegionByIndex(provinceIndex: number, cityIndex: number, districtIndex: number) {
  const [province_code, province, inner] = REGION_TREE[provinceIndex] ?? REGION_TREE[0]!
  const [city_code, city, districts] = inner[cityIndex] ?? inner[0]!
  const [district_code, district] = districts[districtIndex] ?? districts[0] ?? ['', '']
  return { province, province_code, city, city_code, district, district_code }
}
