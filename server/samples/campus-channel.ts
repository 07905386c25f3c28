/** What the campus partner has arranged with its brands. */
import { DAY, HOUR, startOfDay } from '../time'

/** Brands on the wall; those with schools are shown there alone. */
export const CAMPUS_BRANDS = [
  ...[1, 13, 2, 3, 8, 9, 12, 5, 7, 11].map((brand_id) => ({ brand_id, schools: [] })),
  { brand_id: 6, schools: [1, 2] },
  { brand_id: 14, schools: [8, 9] },
]

interface Place {
  school: number
  venue: string
  hours: string
}
interface Sample {
  name: string
  picture: string
  total: number
  daily: number
}

/** Of each event: the code that hangs at the stall, and the words by which the people there begin to work. */
const ON_SITE: Record<number, [material: string, phrase: string]> = {
  1: ['8241', 'COFFEE26'],
  2: ['3907', 'YUANXIAO'],
  3: ['5518', 'POSTCARD'],
  4: ['6072', 'MAOJIN12'],
  5: ['2495', 'YANGMEI8'],
  6: ['7136', 'DIANYING'],
  7: ['4683', 'SHUPI007'],
  8: ['9350', 'BOHE2026'],
}

/** From so many days ago to so many days ahead. */
export function campusEvents(now: number) {
  const today = startOfDay(now)
  const event = (
    id: number,
    brand_id: number,
    title: string,
    kind: string,
    place: Place,
    sample: Sample,
    [from, to]: [number, number],
  ) => ({
    id,
    brand_id,
    title,
    kind,
    school_id: place.school,
    venue: place.venue,
    pickup_hours: place.hours,
    sample: sample.name,
    image: `/static/images/products/${sample.picture}.png`,
    total: sample.total,
    daily_limit: sample.daily,
    starts_at: today + from * DAY + 9 * HOUR,
    ends_at: today + to * DAY - 2 * HOUR,
    material_code: ON_SITE[id]![0],
    phrase: ON_SITE[id]![1],
  })
  const canteen = { school: 1, venue: '第二食堂门口', hours: '每天 11:30 - 13:30' }
  const dormitory = { school: 1, venue: '北区宿舍楼下', hours: '每天 19:00 - 21:30' }
  const library = { school: 1, venue: '图书馆一楼大厅', hours: '每天 10:00 - 17:00' }
  const film = { name: '爆米花一桶', picture: 'movie', total: 150, daily: 150 }
  return [
    event(1, 1, '晚自习前的一杯', '校园派样', library, { name: '挂耳咖啡一片', picture: 'drip', total: 300, daily: 60 }, [-3, 25]),
    event(2, 13, '宿舍楼下的汤圆摊', '校园试吃', dormitory, { name: '芝麻汤圆一碗', picture: 'tangyuan', total: 200, daily: 40 }, [-2, 20]),
    event(
      3,
      9,
      '给家里写一张明信片',
      '校园市集',
      library,
      { name: '明信片和邮票一套', picture: 'postcards', total: 120, daily: 40 },
      [4, 9],
    ),
    event(4, 12, '换季毛巾节', '校园派样', dormitory, { name: '旅行毛巾一条', picture: 'towel', total: 2, daily: 50 }, [-6, 12]),
    event(5, 8, '杨梅冰试喝', '校园试吃', canteen, { name: '杨梅冰一小杯', picture: 'icedrink', total: 160, daily: 80 }, [-8, 0]),
    event(6, 11, '操场露天电影', '校园活动', { ...dormitory, venue: '东操场', hours: '19:00 - 21:00' }, film, [-20, -12]),
    event(
      ...([7, 3, '旧书换新书', '校园市集', { school: 2, venue: '钟楼广场', hours: '每天 12:00 - 18:00' }] as const),
      ...([{ name: '书皮一张', picture: 'notebook', total: 180, daily: 60 }, [-1, 15]] as [Sample, [number, number]]),
    ),
    event(
      ...([8, 5, '给寝室带一点绿', '校园派样', { school: 8, venue: '排练厅外', hours: '每天 12:00 - 14:00' }] as const),
      ...([{ name: '薄荷种子一包', picture: 'seeds', total: 90, daily: 30 }, [-4, 10]] as [Sample, [number, number]]),
    ),
  ]
}

/** Who has a sample: member, event, code, claimed and picked up so many days ago. */
export const CAMPUS_CLAIMS: [member: number, event: number, code: string, claimed: number, used?: number][] = [
  [9, 2, '482106', 0.1],
  [9, 5, '730254', 3, 2.9],
  [9, 6, '159387', 14],
  [5, 4, '604718', 5, 4.8],
  [3, 4, '287531', 4],
  [5, 1, '915042', 1, 0.9],
]

/** How a brand wants to be followed, and what shows that somebody did, see campus/follow-tasks. */
export const CAMPUS_TASKS = [
  { id: 1, brand_id: 1, title: '关注慢渡咖啡，看每周新豆子', kind: 1, verify_mode: 1, target_name: '慢渡咖啡公众号', eggs: 30 },
  { id: 2, brand_id: 13, title: '关注阿婆汤圆的抖音店铺', kind: 3, verify_mode: 3, target_name: '阿婆汤圆旗舰店', eggs: 40 },
  { id: 3, brand_id: 12, title: '收藏云朵家居的店铺', kind: 4, verify_mode: 3, target_name: '云朵家居旗舰店', eggs: 40 },
  { id: 4, brand_id: 9, title: '加纸飞机文具的企业微信', kind: 2, verify_mode: 2, target_name: '纸飞机小店长', eggs: 20 },
  { id: 5, brand_id: 3, title: '关注折角书店的小红书', kind: 5, verify_mode: 3, target_name: '折角书店', eggs: 50 },
  { id: 6, brand_id: 13, title: '到摊位和一碗汤圆合影', kind: 6, verify_mode: 5, target_name: '阿婆汤圆摊位', eggs: 60 },
]
