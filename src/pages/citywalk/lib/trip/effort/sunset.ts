/** When the sun sets, estimated by month: all of China has one time, and the east has its evening long before the west. */
import { regionOfCity } from '@/utils/regions'

export type SunRegion = 'south' | 'east' | 'north' | 'northeast' | 'central' | 'southwest' | 'northwest' | 'tibet' | 'xinjiang'

const PROVINCES: [region: SunRegion, provinces: string][] = [
  ['east', '上海 江苏 浙江 安徽 福建 江西 山东 台湾'],
  ['north', '北京 天津 河北 山西 内蒙'],
  ['northeast', '辽宁 吉林 黑龙'],
  ['central', '河南 湖北 湖南'],
  ['southwest', '重庆 四川 贵州 云南'],
  ['northwest', '陕西 甘肃 宁夏 青海'],
  ['tibet', '西藏'],
  ['xinjiang', '新疆'],
]
/** From January on, where it comes early in the region. */
const SUNSETS: Record<Exclude<SunRegion, 'south'>, string> = {
  east: '17:10 17:30 18:00 18:20 18:40 18:50 18:50 18:30 17:50 17:10 16:50 16:50',
  north: '17:10 17:40 18:20 18:50 19:20 19:40 19:40 19:00 18:10 17:20 16:50 16:50',
  northeast: '16:10 16:50 17:30 18:20 18:50 19:20 19:10 18:40 17:40 16:40 15:50 15:50',
  central: '17:40 18:00 18:30 18:50 19:10 19:20 19:20 19:00 18:20 17:40 17:20 17:20',
  southwest: '18:10 18:40 19:00 19:20 19:30 19:50 19:50 19:30 18:50 18:10 17:50 17:50',
  northwest: '17:50 18:20 18:50 19:10 19:40 19:50 19:50 19:30 18:40 18:00 17:30 17:30',
  tibet: '19:10 19:40 20:00 20:20 20:40 20:50 20:50 20:30 19:50 19:20 18:50 18:50',
  xinjiang: '18:50 19:30 20:10 20:50 21:20 21:50 21:40 21:10 20:10 19:20 18:40 18:30',
}

function sunsetInSouth(month: number): string {
  if (month >= 5 && month <= 9) return '19:10'
  return month === 4 || month === 10 ? '18:30' : '17:50'
}

/** A city that we can't place counts as one of the south. */
export function sunsetFor(city: string, month: number): { region: SunRegion; sunset: string } {
  const province = regionOfCity(city)?.province.slice(0, 2)
  const [region = 'south'] = (province && PROVINCES.find(([, names]) => names.split(' ').includes(province))) || []
  return { region, sunset: region === 'south' ? sunsetInSouth(month) : SUNSETS[region].split(' ')[month - 1]! }
}
