/** Short dramas: some episodes are free, the others open one by one. */
import { OPENS_BY } from '@/api/codes/episode'

/**
 * The progress and the reviews further down refer to a drama by its id alone.
 */
export interface SampleDrama {
  id: number
  name: string
  /**
   * A key of DRAMA_CATEGORIES, not the label. The type is a plain string, so the compiler won't
   * notice a key that is missing there.
   */
  category: string
  scene: string
  /**
   * The free ones are included: drama 1 has 48 with 5 free, which leaves 43 to be opened.
   */
  episodes: number
  /**
   * Should not exceed the number of episodes. The tuple in drama takes both as bare numbers, so
   * nothing checks that.
   */
  free: number
  plays: number
  rating: number
  is_over: boolean
  /** How the others open: see OPENS_BY. */
  opens: 0 | 2 | 3
  description: string
  director: string
  actors: string
  /** Seen in it, and to be had in the mall. */
  goods: number[]
}

/** By the names that the app sends. */
export const DRAMA_CATEGORIES: Record<string, string> = {
  urban: '都市',
  sweet: '甜宠',
  rebirth: '重生',
  revenge: '逆袭',
  comedy: '喜剧',
  suspense: '悬疑',
  ancient: '古风',
}

/**
 * The part of a drama that is written with field names. Only opens may be left out, which is why
 * it is taken out of the Pick and added again as optional.
 */
type Told = Pick<SampleDrama, 'description' | 'director' | 'actors' | 'goods'> & { opens?: SampleDrama['opens'] }
/**
 * Numbers that belong together come as pairs, episodes before free and plays before rating; a
 * swapped pair still compiles. Without opens a drama gets OPENS_BY.anyWay, as drama 1 does, while
 * drama 4 names OPENS_BY.eggs. The default sits in the destructuring, so details no longer holds
 * opens and can't overwrite it.
 */
const drama = (
  id: number,
  category: string,
  name: string,
  scene: string,
  [episodes, free, is_over]: [number, number, boolean],
  [plays, rating]: [number, number],
  { opens = OPENS_BY.anyWay, ...details }: Told,
): SampleDrama => ({ id, category, name, scene, episodes, free, is_over, plays, rating, opens, ...details })

/**
 * Keep the ids when rows are added or moved, since SAMPLE_WATCHED and SAMPLE_DRAMA_REVIEWS point
 * to them. The episode counts matter there too: member 1 has 14 of 36 open in drama 2, and in
 * drama 6 just the 8 that are free. Fewer episodes than a member has open, or fewer free ones in
 * drama 6, would make that progress contradict the drama.
 */
export const SAMPLE_DRAMAS = [
  drama(1, 'urban', '末班地铁之后', 'street', [48, 5, false], [3_280_000, 8.9], {
    description: '她每晚坐末班地铁回家。有一天车厢里多了一个人，和她在同一站下车，也在等同一盏灯亮。',
    director: '顾晚舟',
    actors: '林予安、沈知行',
    goods: [5, 8, 2],
  }),
  drama(2, 'sweet', '拱宸桥第三级台阶', 'canal', [36, 4, true], [2_610_000, 9.1], {
    description: '小时候他说，第三级台阶看得最远。十二年后她回到桥上，那一级台阶上放着一把伞。',
    director: '许听河',
    actors: '苏念、陆闻舟',
    goods: [2, 13, 18],
  }),
  drama(3, 'ancient', '掌灯人', 'temple', [60, 6, false], [2_050_000, 8.7], {
    description: '城里每晚点三百六十盏灯，有一盏从来不灭。新来的掌灯人决定弄清楚，它在等谁。',
    director: '温砚',
    actors: '裴青、宋小满',
    goods: [6, 11],
  }),
  drama(4, 'suspense', '旅馆里的第七把钥匙', 'hotel', [30, 3, true], [1_740_000, 9], {
    description: '旅馆只有六间房，墙上却挂着七把钥匙。住进来的客人，都说听见过隔壁的钢琴声。',
    director: '程夜白',
    actors: '江辞、阮清',
    goods: [6, 8],
    opens: OPENS_BY.eggs,
  }),
  drama(5, 'rebirth', '回到开学那天', 'campus', [52, 5, false], [1_390_000, 8.4], {
    description: '三十岁生日那晚，她在教室里醒来，黑板上写着开学的日期。这一次，她想先交一个朋友。',
    director: '叶一苇',
    actors: '夏初、陈也',
    goods: [18, 6, 14],
  }),
  drama(6, 'comedy', '老板今天又迟到', 'coffee', [40, 8, false], [960_000, 8.6], {
    description: '咖啡店七点开门，老板九点才来。店员们决定在她来之前，把店开成自己喜欢的样子。',
    director: '方圆',
    actors: '贺小北、钱多多',
    goods: [5, 14, 11],
  }),
  drama(7, 'revenge', '夜市女王', 'market', [56, 5, true], [870_000, 8.2], {
    description: '被合伙人赶出门以后，她推着一辆小车回到夜市，从第一碗面重新开始。',
    director: '罗一',
    actors: '唐糖、马骁',
    goods: [13, 14],
  }),
  drama(8, 'urban', '书架后面的门', 'bookshelf', [28, 3, true], [540_000, 8.8], {
    description: '打烊以后的书店里，有一扇只在下雨天出现的门。门后面，是每个人没有读完的那本书。',
    director: '纪怀瑾',
    actors: '白露、周以宁',
    goods: [18, 6, 8],
    opens: OPENS_BY.video,
  }),
  drama(9, 'sweet', '湖边借伞', 'lake', [32, 4, false], [410_000, 8.5], {
    description: '一把伞借出去，还回来的时候，伞柄上多了一张写着天气的纸条。',
    director: '许听河',
    actors: '乔然、顾南',
    goods: [2, 3],
  }),
  drama(10, 'ancient', '小城画师', 'oldtown', [44, 4, true], [260_000, 8.3], {
    description: '他画的人，第二天都会遇见一件好事。直到有人请他画一个已经离开的人。',
    director: '温砚',
    actors: '柳无声、杜若',
    goods: [6, 11],
  }),
]

/** Which episodes the sample members have open, and the one that they saw last. */
export const SAMPLE_WATCHED = [
  { member: 1, drama: 2, open: 14, last: 12, hours: 20 },
  { member: 1, drama: 6, open: 8, last: 8, hours: 74 },
  { member: 2, drama: 1, open: 21, last: 21, hours: 5 },
]

/** What members said about a drama. */
export const SAMPLE_DRAMA_REVIEWS: [drama: number, member: number, hours: number, text: string][] = [
  [1, 3, 30, '看到第五集才发现，那盏灯是她自己家的。'],
  [1, 5, 80, '坐地铁的时候看，差点坐过站。'],
  [2, 2, 9, '看完专门去数了台阶，第三级真的看得到弯道那边的船。'],
  [2, 6, 52, '伞那一集哭了，又笑了。'],
  [4, 4, 26, '第七把钥匙的用处，我猜了三次都不对。'],
  [6, 7, 15, '早上开店前看一集，心情很好。'],
  [8, 2, 40, '想知道我没读完的那本在不在门后面。'],
  [8, 6, 120, '短短几分钟，每集都有一个好句子。'],
]
