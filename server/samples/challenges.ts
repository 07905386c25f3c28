/** Sport challenges of the sample brands, in every state that one can be in. */

export interface SampleChallenge {
  id: number
  brand_id: number
  name: string
  description: string
  cover: string
  /** Metres that a ride needs to count. */
  least_m: number
  daily: number
  /** Somebody looks at each sign-up. */
  is_checked: boolean
  /** Gold eggs for each ride that counts. */
  eggs: number
  /** These two come with the first. */
  coupon_id: number
  badge: string
  /** Days from today. */
  starts: number
  ends: number
}

type Terms = Partial<Pick<SampleChallenge, 'least_m' | 'daily' | 'is_checked' | 'coupon_id' | 'badge'>>
const challenge = (
  id: number,
  brand_id: number,
  cover: string,
  name: string,
  description: string,
  eggs: number,
  [starts, ends]: [number, number],
  { least_m = 0, daily = 1, is_checked = false, coupon_id = 0, badge = '' }: Terms,
): SampleChallenge => ({ id, brand_id, name, description, cover, least_m, daily, is_checked, eggs, coupon_id, badge, starts, ends })

export const SAMPLE_CHALLENGES = [
  challenge(1, 10, 'task-walk', '运河骑行周', '沿着运河骑，路过老桥时按一下铃。走路和跑步也算。', 15, [-20, 90], {
    least_m: 500,
    daily: 2,
    badge: '运河骑手',
  }),
  challenge(2, 1, 'brand-mandu', '骑去喝一杯', '从家骑到小河边的咖啡馆，两公里起算。', 12, [-15, 60], {
    least_m: 2000,
    is_checked: true,
    coupon_id: 1,
  }),
  challenge(3, 8, 'post-sunset', '追落日的人', '傍晚出发，骑到看得见太阳落下去的地方。', 20, [-10, 45], {
    least_m: 5000,
    is_checked: true,
    badge: '追落日的人',
  }),
  challenge(4, 2, 'brand-maikoudai', '早起去买面包', '第一炉七点出炉，走着去、骑着去都算。', 10, [6, 50], { daily: 3, coupon_id: 4 }),
  challenge(5, 7, 'task-street', '湖边走一圈', '走累了就坐下来喝一盏茶。', 10, [-60, -3], { badge: '湖边的人' }),
]

/** Whoever took part; `waiting` goes on waiting, to be looked at. */
export const SAMPLE_SIGNUPS: [challenge: number, state: 'waiting' | 'approved' | 'refused', members: number[]][] = [
  [1, 'approved', [1, 2, 3, 5, 6, 7]],
  [2, 'waiting', [1]],
  [2, 'approved', [2, 5, 9]],
  [3, 'refused', [1]],
  [3, 'approved', [5, 7]],
  [4, 'approved', [3, 6]],
  [5, 'approved', [1, 2, 5]],
]

/** By the runs of the sample members. */
export const SAMPLE_RIDES: Record<number, number[]> = {
  1: [4900000002, 4900000003, 4900000004, 4900000005, 4900000006, 4900000007],
  5: [4900000008, 4900000009, 4900000014],
}
