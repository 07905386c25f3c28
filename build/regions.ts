/** The administrative regions of China as the app's pickers want them: [code, name, children], three levels deep. */
import { areaList } from '@vant/area-data'

/** A region's code begins with the digits of the one that holds it. */
const below = (regions: Record<string, string>, code: string, digits: number) =>
  Object.entries(regions).filter(([inner]) => inner.slice(0, digits) === code.slice(0, digits))

export const regionTree = () =>
  Object.entries(areaList.province_list).map(([province, name]) => [
    province,
    name,
    below(areaList.city_list, province, 2).map(([city, cityName]) => [city, cityName, below(areaList.county_list, city, 4)]),
  ])
