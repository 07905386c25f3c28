/** Short dramas: some episodes are free, the others open one by one. */
export interface SampleDrama {
  id: number
  name: string
  category: string
  scene: string
  episodes: number
  free: number
  plays: number
  rating: number
  is_over: boolean
}

/** By the names that the app sends. */
export const DRAMA_CATEGORIES: Record<string, string> = {
  urban: '都市',
  romance: '甜宠',
  rebirth: '重生',
  revenge: '逆袭',
  comedy: '喜剧',
  suspense: '悬疑',
  ancient: '古风',
}

const drama = (
  id: number,
  category: string,
  name: string,
  scene: string,
  [episodes, free, is_over]: [number, number, boolean],
  plays: number,
  rating: number,
): SampleDrama => ({ id, category, name, scene, episodes, free, is_over, plays, rating })

export const SAMPLE_DRAMAS = [
  drama(1, 'urban', '末班地铁之后', 'street', [48, 5, false], 3_280_000, 8.9),
  drama(2, 'romance', '拱宸桥第三级台阶', 'canal', [36, 4, true], 2_610_000, 9.1),
  drama(3, 'ancient', '掌灯人', 'temple', [60, 6, false], 2_050_000, 8.7),
  drama(4, 'suspense', '旅馆里的第七把钥匙', 'hotel', [30, 3, true], 1_740_000, 9),
  drama(5, 'rebirth', '回到开学那天', 'campus', [52, 5, false], 1_390_000, 8.4),
  drama(6, 'comedy', '老板今天又迟到', 'coffee', [40, 8, false], 960_000, 8.6),
  drama(7, 'revenge', '夜市女王', 'market', [56, 5, true], 870_000, 8.2),
  drama(8, 'urban', '书架后面的门', 'bookshelf', [28, 3, true], 540_000, 8.8),
  drama(9, 'romance', '湖边借伞', 'lake', [32, 4, false], 410_000, 8.5),
  drama(10, 'ancient', '小城画师', 'oldtown', [44, 4, true], 260_000, 8.3),
]

/** Which episodes the sample members have open. */
export const SAMPLE_WATCHED = [
  { member: 1, drama: 2, open: 12, hours: 20 },
  { member: 1, drama: 6, open: 8, hours: 74 },
  { member: 2, drama: 1, open: 21, hours: 5 },
]
