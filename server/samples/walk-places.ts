/** What there is in the quarters of the walks. */
import { SAMPLE_ZONES } from './places'
import { GUANGZHOU } from './walk-places-guangzhou'
import { HANGZHOU } from './walk-places-hangzhou'
import { MORE_CITIES } from './walk-places-more-cities'
import { SHANGHAI } from './walk-places-shanghai'

/**
 * Number, kind, name, metres east and north of the quarter's middle, address, themes (for stations their lines), and what
 * there is to say about it. A "hall" is a sight with a roof.
 */
export type PlaceRow = [
  id: number,
  kind: 'sight' | 'hall' | 'street' | 'mall' | 'hotel' | 'metro' | 'parking' | 'restroom',
  name: string,
  east: number,
  north: number,
  address: string,
  words?: string,
  intro?: string,
]

/** Drawn scenes stand for places of which nobody has taken a picture: the first theme chooses. */
const SCENES: Record<string, string> = {
  展馆: 'museum',
  市集: 'market',
  园林: 'garden',
  咖啡: 'coffee',
  老街: 'oldtown',
  夜景: 'street',
  亲子: 'garden',
}
const WATERS = ['canal', 'lake', 'harbour']
function sceneOf(kind: PlaceRow[1], words: string, quarter: string): string {
  if (kind === 'hotel') return 'hotel'
  if (kind === 'mall') return 'market'
  if (kind !== 'sight' && kind !== 'hall' && kind !== 'street') return ''
  const [theme = ''] = words.split(' ')
  return theme === '水边' ? (WATERS.includes(quarter) ? quarter : 'lake') : SCENES[theme]!
}
export const scenePicture = (scene: string): string => scene && `/static/images/scenes/${scene}.png`

const METRES_A_DEGREE = 111_195
const rounded = (degrees: number) => Math.round(degrees * 1e5) / 1e5

const placesOf = ([key, rows]: [string, PlaceRow[]]) => {
  const { zone_key, city, latitude, longitude, scene } = SAMPLE_ZONES.find((zone) => zone.zone_key === key)!
  const scale = METRES_A_DEGREE * Math.cos((latitude * Math.PI) / 180)
  return rows.map(([id, kind, name, east, north, address, words = '', intro = '']) => ({
    id,
    kind: kind === 'hall' ? 'sight' : kind,
    zone_key,
    city,
    name,
    address,
    latitude: rounded(latitude + north / METRES_A_DEGREE),
    longitude: rounded(longitude + east / scale),
    indoor: Number(kind === 'hall' || kind === 'mall' || kind === 'hotel'),
    themes: kind === 'metro' ? '' : words,
    lines: kind === 'metro' ? words : '',
    intro,
    hours: kind === 'hall' ? '9:00–17:00，周一休息' : kind === 'mall' ? '10:00–22:00' : '',
    picture: scenePicture(sceneOf(kind, words, scene)),
  }))
}

export const SAMPLE_PLACES = Object.entries({ ...HANGZHOU, ...GUANGZHOU, ...SHANGHAI, ...MORE_CITIES }).flatMap(placesOf)

/** What one has to know before going in. */
export const SAMPLE_TICKETS: { spot_name: string; text: string; reserve_name?: string }[] = [
  { spot_name: '运河博物馆', text: '免费，带身份证进馆' },
  { spot_name: '良渚博物院', text: '免费，节假日要提前预约', reserve_name: '良渚博物院' },
  { spot_name: '古城遗址公园', text: '要买票，提前一天预约', reserve_name: '良渚古城遗址公园' },
  { spot_name: '自然博物馆', text: '免费，提前预约', reserve_name: '浙江自然博物院' },
  { spot_name: '粤剧艺术博物馆', text: '免费，带身份证进馆' },
  { spot_name: '广州塔', text: '登塔要买票，黄昏的时段最抢手', reserve_name: '广州塔' },
  { spot_name: '豫园', text: '要买票，周一休息', reserve_name: '上海豫园' },
  { spot_name: '拙政园', text: '要买票，旺季提前几天预约', reserve_name: '拙政园' },
  { spot_name: '中华门城堡', text: '登城墙要买票', reserve_name: '南京城墙' },
]
