/** Trips with which the server starts: one that is planned, one on its way, one walked and one called off. */
import type { TripCreateRequest } from '@/api/modules/trip'

/**
 * These fields take their types from the request that creates a trip, so a change to that request
 * shows up here when types are checked.
 */
export interface SampleTrip extends Pick<TripCreateRequest, 'title' | 'city' | 'days' | 'people' | 'traveler_types' | 'preferences'> {
  id: number
  member_id: number
  /** From today, in days. */
  begins: number
  /**
   * May be empty, and does not limit `reached`: trips 3 and 20 list no spots and still have 99
   * there.
   */
  target_spots: number[]
  /** How many stops were reached. */
  reached?: number
  /**
   * Set only on trip 4. Its dates alone, nine days back, would not tell it from a trip that was
   * walked.
   */
  isCalledOff?: boolean
  /** In fen, what for, and the note. */
  costs?: [fen: number, category: string, note: string][]
  /**
   * `checked` is 1 for what is done and 0 for what is still open.
   */
  entries?: [name: string, category: string, checked: number][]
  /**
   * Whole paths, with folder and ending, as nothing here completes them.
   */
  photos?: string[]
}

/**
 * `begins` moves with today, so the trips keep their state whenever the server starts: 1 is
 * tomorrow, 0 today, -24 more than three weeks ago. The titles repeat city, days and people by
 * hand and must be changed with them. Costs are in fen: the two of trip 2 make 1800 + 600 = 2400,
 * which is 24 yuan.
 */
export const SAMPLE_TRIPS: SampleTrip[] = [
  {
    id: 1,
    member_id: 1,
    title: '杭州 2 天 · 两人',
    city: '杭州',
    days: 2,
    people: 2,
    begins: 1,
    traveler_types: ['couple'],
    preferences: ['水边', '老街'],
    target_spots: [1, 2, 4],
    entries: [
      ['身份证', 'pack', 1],
      ['充电宝', 'pack', 0],
      ['订「大床房」，每晚 300 元以内', 'book', 0],
    ],
  },
  {
    id: 2,
    member_id: 1,
    title: '杭州 1 天',
    city: '杭州',
    days: 1,
    people: 1,
    begins: 0,
    traveler_types: ['solo'],
    preferences: ['老街'],
    target_spots: [5, 143, 142],
    reached: 2,
    costs: [
      [1800, 'food', '葱包桧和豆浆'],
      [600, 'traffic', '地铁'],
    ],
  },
  {
    id: 3,
    member_id: 1,
    title: '苏州 2 天 · 两人',
    city: '苏州',
    days: 2,
    people: 2,
    begins: -24,
    traveler_types: ['couple'],
    preferences: ['园林', '水边'],
    target_spots: [],
    reached: 99,
    costs: [
      [14000, 'ticket', '两张园林的票'],
      [16800, 'food', '松鼠鱼，还有一碗面'],
      [32000, 'hotel', '河边的客栈'],
      [4600, 'shop', '一把团扇'],
    ],
    entries: [
      ['身份证', 'doc', 1],
      ['雨伞', 'pack', 1],
    ],
    photos: ['/static/images/scenes/garden.png', '/static/images/scenes/canal.png', '/static/images/scenes/oldtown.png'],
  },
  {
    id: 4,
    member_id: 1,
    title: '上海 1 天',
    city: '上海',
    days: 1,
    people: 1,
    begins: -9,
    traveler_types: ['solo'],
    preferences: ['咖啡'],
    target_spots: [],
    isCalledOff: true,
  },
  {
    id: 5,
    member_id: 2,
    title: '广州 2 天 · 两人 + 带娃',
    city: '广州',
    days: 2,
    people: 2,
    begins: 3,
    traveler_types: ['couple', 'kids'],
    preferences: ['亲子'],
    target_spots: [],
  },
  {
    id: 20,
    member_id: 2,
    title: '苏州 1 天',
    city: '苏州',
    days: 1,
    people: 1,
    begins: -40,
    traveler_types: ['solo'],
    preferences: ['水边'],
    target_spots: [],
    reached: 99,
    costs: [[5800, 'food', '一碗面和一块糕']],
  },
]
