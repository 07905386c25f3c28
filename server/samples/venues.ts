/** Tables and rooms that guests use by the hour, and who has sat there. The tea house has a back room with a billiard table. */
const MINUTE = 60_000
const HOUR = 60 * MINUTE

const venue = (
  id: number,
  brand_id: number,
  type_id: number,
  name: string,
  no: string,
  capacity: number,
  yuan: number,
  description = '',
) => ({ id, brand_id, type_id, name, no, capacity, description, hourly_rate: yuan * 100, is_enabled: Number(id !== 6) })

export const SAMPLE_VENUES = [
  venue(1, 7, 9, '后院台球桌', 'B01', 4, 45, '球杆和巧粉在墙边，球台灯自己开。'),
  venue(2, 7, 9, '临窗台球桌', 'B02', 4, 45),
  venue(3, 7, 8, '听雨棋牌室', '二楼 201', 6, 68, '带一壶茶，可以续水。'),
  venue(4, 7, 8, '松风桌游室', '二楼 202', 8, 58),
  venue(5, 7, 5, '茶席长桌', 'T05', 10, 0, '点了茶就能坐，不另外收费。'),
  venue(6, 7, 8, '小阁棋室', '二楼 203', 2, 30, '正在换窗纸，过几天再开。'),
  venue(7, 11, 8, '散场聊天室', '', 6, 38, '看完电影，坐下来聊一聊。'),
]

interface SampleSession {
  venue: number
  member: number
  /** How long ago it began, and how long it took; without an end it still runs. */
  ago: number
  minutes?: number
  status: 0 | 1 | 2
  isFirst?: boolean
}

export const SAMPLE_SESSIONS: SampleSession[] = [
  { venue: 1, member: 1, ago: 9 * 24 * HOUR, minutes: 62, status: 1, isFirst: true },
  { venue: 3, member: 1, ago: 5 * 24 * HOUR, minutes: 4, status: 2 },
  { venue: 1, member: 3, ago: 3 * HOUR, minutes: 90, status: 1, isFirst: true },
  { venue: 1, member: 4, ago: 75 * MINUTE, minutes: 48, status: 1, isFirst: true },
  { venue: 2, member: 2, ago: 65 * MINUTE, status: 0 },
  { venue: 3, member: 11, ago: 2 * HOUR, minutes: 80, status: 0 },
]
