/** What to bring on a trip: it follows from how long and how far it is, from the weather, and from who comes along. */
import type { TripPackingList } from '@/api/modules/trip-costs'
import type { Database } from '../family'
import { dayAfter } from '../time'
import { stopsOf, wishesOf, type Trip } from './trips'
import { weatherOn } from './weather'

/**
 * The limits differ at the edge: 12 degrees at night need no coat yet, while 28 by day already
 * call for a hat.
 */
const COLD = 12
const HOT = 28
/** More than that on a day rubs. */
const FAR_KM = 6

export function packingOf(db: Database, trip: Trip): TripPackingList {
  const { days, city, start_date } = trip
  const nights = days - 1
  // Only ways on foot count; a stop reached by metro, car or bike adds 0.
  const walked = stopsOf(db, trip.id).reduce((sum, stop) => sum + (stop.transit_mode === 'walk' ? stop.distance_m : 0), 0)
  // The average of a day in whole kilometres: 11,000 m over two days are 5.5, rounded to 6, which
  // is enough for plasters.
  const km = Math.round(walked / days / 1000)
  const weather = Array.from({ length: days }, (_, day) => weatherOn(city, dayAfter(start_date, day)))
  const [coldest, hottest] = [
    Math.min(...weather.map(({ night_temp }) => night_temp)),
    Math.max(...weather.map(({ day_temp }) => day_temp)),
  ]
  // Serves as both condition and figure: 0 leaves the umbrella out, 2 puts two rainy days into its
  // reason.
  const wet = weather.filter(({ rain }) => rain).length
  const { traveler_types: company } = wishesOf(trip)

  // The first value decides whether a row stays. It may be a number, as with `nights`, where 0
  // drops the row.
  const bring: [isNeeded: unknown, key: string, name: string, why: string][] = [
    [true, 'shoes', '走惯了的鞋', km > 1 ? `每天要走 ${km} 公里左右` : '路上多半靠走'],
    [true, 'power', '充电宝', '导航和拍照很费电'],
    [true, 'water', '水杯', '边走边喝'],
    [wet, 'umbrella', '雨伞', `有 ${wet} 天会下雨`],
    [coldest < COLD, 'coat', '厚一点的外套', coldest < 0 ? '晚上会结冰' : `晚上只有 ${coldest} 度`],
    [hottest >= HOT, 'sun', '帽子和防晒霜', `白天有 ${hottest} 度`],
    [km >= FAR_KM, 'plaster', '创可贴', '走得多，脚容易磨'],
    [nights, 'id', '身份证', '住店要用'],
    [nights, 'clothes', '换洗衣服', `在外面住 ${nights} 晚`],
    [company.includes('kids'), 'wipes', '湿巾和小零食', '带着孩子，随时用得上'],
    [company.includes('elders'), 'medicine', '长辈的常用药', '放在随身的包里'],
  ]
  const leave: [isHeavy: unknown, name: string, why: string][] = [
    [days < 4, '大行李箱', '一路要走，背包更轻便'],
    [true, '新鞋', '还没磨合，容易磨脚'],
    [company.includes('kids'), '太重的推车', '老街和桥多台阶'],
  ]
  // Keeps the order of the rows above and strips the condition from each.
  return {
    items: bring.flatMap(([isNeeded, key, name, why]) => (isNeeded ? { key, name, why } : [])),
    avoid: leave.flatMap(([isHeavy, name, why]) => (isHeavy ? { name, why } : [])),
  }
}
