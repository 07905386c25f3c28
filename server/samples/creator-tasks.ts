/** Tasks that only creators see. They pay gold eggs. */

export interface SampleCreatorTask {
  id: number
  /**
   * Not unique: brand 3 has both 202 and 213.
   */
  brand: number
  title: string
  description: string
  /** In gold eggs. */
  reward: number
  /** "share", "review", "promotion", "content", "store" or "challenge". */
  kind: string
  /** The same as the marketplace sorts it: "grass", "sales", "review", "visit", "promotion", "share" or "live". */
  market: string
  /**
   * The platform's Chinese name, where the announcements in daren-announcements.ts use codes such
   * as 'xiaohongshu'; comparing the two directly finds no match.
   */
  platform: string
  /**
   * The only one of the four sorting words that the compiler checks. A misspelt kind, market or
   * platform passes as a plain string.
   */
  priority: 'high' | 'medium' | 'low'
  tags: string[]
  /**
   * A short picture name that several tasks share, such as 'coffee' for 201, 203 and 210.
   */
  cover: string
  /**
   * Upper bound for `taken`. Task 209 shows a full one, with 6 of 6.
   */
  quota: number
  taken: number
  /** Days until it ends; below 0 it has ended. */
  days: number
}

/**
 * Three bare numbers in a row, so only their order tells them apart: ['coffee', 20, 13, 12] means
 * 20 places, 13 taken, 12 days left.
 */
type Rest = [cover: string, quota: number, taken: number, days: number]
const task = (
  id: number,
  brand: number,
  title: string,
  reward: number,
  [kind, market, platform, priority]: [string, string, string, SampleCreatorTask['priority']],
  tags: string[],
  [cover, quota, taken, days]: Rest,
  description: string,
): SampleCreatorTask => ({ id, brand, title, description, reward, kind, market, platform, priority, tags, cover, quota, taken, days })

/**
 * Used as tags, and shorter than the words for kinds of work in cooperations.ts: '图文' here, '图文笔记'
 * there.
 */
const [POST, VIDEO] = ['图文', '短视频']

/**
 * `market` can't be worked out from `kind`: 'content' appears as 'grass' in 201, 'live' in 209 and
 * 'sales' in 211, so each row gives both. Task 210, at -4 days, is the one that has ended, with
 * places still left.
 */
export const SAMPLE_CREATOR_TASKS = [
  task(
    201,
    1,
    '新豆子到了，替大家先尝',
    260,
    ['content', 'grass', '小红书', 'high'],
    [POST, '咖啡'],
    ['coffee', 20, 13, 12],
    '写写这批豆子的香气和酸度，配 3 张照片。',
  ),
  task(
    202,
    3,
    '带一本旧书去散步',
    180,
    ['content', 'grass', '微博', 'medium'],
    [POST, '读书'],
    ['book', 30, 6, 18],
    '选一本店里的旧书，拍下它去过的三个地方。',
  ),
  task(
    203,
    7,
    '后院喝茶的一个下午',
    520,
    ['store', 'visit', '抖音', 'high'],
    [VIDEO, '到店'],
    ['coffee', 8, 5, 9],
    '到店坐满半小时，剪一段 30 秒的短视频。',
  ),
  task(
    204,
    13,
    '阿婆汤圆，咸的还是甜的',
    90,
    ['review', 'review', '大众点评', 'medium'],
    ['点评', '小吃'],
    ['review', 50, 31, 15],
    '吃过再写，好坏都可以说，配一张照片。',
  ),
  task(
    205,
    4,
    '把窑温讲给朋友听',
    150,
    ['promotion', 'promotion', '微信', 'low'],
    [POST, '手作'],
    ['checkin', 15, 4, 25],
    '在朋友圈或公众号介绍柴窑是怎么烧的。',
  ),
  task(
    206,
    5,
    '七天，看一颗种子发芽',
    600,
    ['challenge', 'grass', '小红书', 'medium'],
    ['打卡', '园艺'],
    ['follow', 12, 7, 20],
    '连续七天每天拍一张，最后合成一篇。',
  ),
  task(
    207,
    9,
    '本周好物清单里加一支笔',
    100,
    ['promotion', 'sales', '小红书', 'medium'],
    [POST, '文具'],
    ['book', 25, 11, 11],
    '在好物清单里介绍透明钢笔，写清楚适合谁。',
  ),
  task(
    208,
    11,
    '把这周的老电影告诉朋友',
    60,
    ['share', 'share', '微信', 'low'],
    ['转发'],
    ['share', 100, 42, 6],
    '转发排片海报并写一句推荐，交上截图。',
  ),
  task(
    209,
    10,
    '沿江骑行，跟拍一段',
    450,
    ['content', 'live', '抖音', 'high'],
    [VIDEO, '运动'],
    ['walk', 6, 6, 14],
    '戴好头盔，拍一段滨江的骑行。',
  ),
  task(
    210,
    8,
    '杨梅季的最后一杯',
    120,
    ['review', 'review', '大众点评', 'medium'],
    ['点评', '饮品'],
    ['coffee', 40, 28, -4],
    '写写今年的杨梅冰和去年有什么不一样。',
  ),
  task(
    211,
    12,
    '一条毯子的三种用法',
    200,
    ['content', 'sales', '小红书', 'medium'],
    [POST, '家居'],
    ['review', 18, 9, 16],
    '拍三种用法，每种一句话。',
  ),
  task(
    212,
    6,
    '下雨天，伞下的一分钟',
    220,
    ['content', 'grass', '抖音', 'low'],
    [VIDEO, '生活'],
    ['street', 20, 3, 22],
    '雨天出门，拍一分钟伞下的声音。',
  ),
  task(
    213,
    3,
    '周六分享会，去听一场',
    300,
    ['store', 'visit', '小红书', 'medium'],
    ['到店', '读书'],
    ['book', 10, 4, 8],
    '到场听完，写下你记住的一句话。',
  ),
]
