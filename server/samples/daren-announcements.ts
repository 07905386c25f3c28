/** What brands of the sample world pay creators for. */
import { ANNOUNCEMENT } from '@/api/codes/daren-announcement'
import { SAMPLE_BRANDS } from './brands'
import { productImage } from './products'

/**
 * Naming the kinds as a union makes the compiler ask for an entry for each of them in both KINDS
 * and RULES.
 */
type Kind = 'grass' | 'sales' | 'review' | 'campus' | 'visit'
/**
 * The numbers go into `announcement_type`, so 'visit' is stored as 5.
 */
const KINDS: Record<Kind, number> = { grass: 1, sales: 2, review: 3, campus: 4, visit: 5 }

/** Rewards in yuan, as writers think of them. */
interface Offer {
  /**
   * Multiplied by 100 for the row: 38 yuan becomes 3800 fen. Given without `video` it sets
   * `content_type` to 1.
   */
  image?: number
  /**
   * Given without `image` it sets `content_type` to 2; both together, or neither, give 3.
   */
  video?: number
  /**
   * Two equal numbers stand for a fixed sum, as [8, 8]. Only the first counts towards the budget
   * used.
   */
  commission?: [least: number, most: number]
  /**
   * Goes into the row as it is, without the factor 100 of the money fields.
   */
  eggs?: number
  /**
   * Per cent of sales: 15 is the 一成五 in the text of announcement 20. It takes no part in the
   * budget used.
   */
  share?: number
  /**
   * Having one makes `reward_type` 3 instead of 4, even where eggs are paid as well, as in 9.
   */
  gift?: string
  /**
   * Left out, it is stored as 0, as for announcement 20, which names no number of places.
   */
  quota?: number
  /**
   * Feeds `budget_used` and `view_count` too, so changing it moves all three.
   */
  taken?: number
  /**
   * Part of `taken`, so at most as large: 3 of 7 in the first announcement.
   */
  confirmed?: number
  /**
   * Left out, it is stored as null, which keeps "no budget named" apart from a budget of 0.
   */
  budget?: number
  /**
   * Passed on as `daysLeft`, undefined when left out and below 0 once it is over.
   */
  days?: number
  /**
   * [100] sets only the lower bound, and `max_fans` is then stored as 0; [100, 5000] sets both.
   */
  fans?: [least: number, most?: number]
  /**
   * Any level above 0 adds PLATFORM_RULE to the requirements, just as a lower bound of fans does.
   */
  level?: number
  /**
   * Has to be a key of IN, with 市 at the end, or the province stays empty.
   */
  city?: string
  platforms?: string[]
  /**
   * Recruiting when left out.
   */
  status?: number
  /**
   * Sets only the flag `brand_hidden`; `brand_name` is still filled in, so whoever shows the row
   * has to look at the flag.
   */
  hidden?: boolean
  writer?: number
  /**
   * Makes `source_type` 2 whatever the brand. Without it, a brand gives 1 and no brand gives 3.
   */
  author?: string
  /**
   * Any reason also puts `view_count` at 0, as a draft does.
   */
  refused?: string
}

/** What is asked for in every post of a kind. */
const RULES: Record<Kind, string[]> = {
  grass: ['至少 3 张自己拍的照片', '正文不少于 100 字，写真实的感受', '发布后保留 30 天'],
  sales: ['说清楚价格和在哪里买', '挂上商品链接', '不写“最好”“第一”这样的词', '发布后保留 30 天'],
  review: ['用满 3 天再写', '好的和不好的都写一条', '至少 1 张使用中的照片', '发布后保留 30 天'],
  campus: ['在学校里拍，不打扰上课', '写清楚时间和地点', '发布后保留 7 天'],
  visit: ['先和门店约好时间', '拍到门头、菜单和座位', '带上门店定位', '发布后保留 30 天'],
}

/**
 * Asked for only where an offer sets a lower bound of fans or a level.
 */
const PLATFORM_RULE = '账号近 30 天发过 3 篇以上'
const ADULT = '年满 18 岁'

/**
 * cities.ts writes the same places without 市, so its names find nothing here.
 */
const IN: Record<string, string> = { 杭州市: '浙江省', 上海市: '上海市', 苏州市: '江苏省' }

/**
 * Builds a full row from the short form above: yuan become fen, words become codes, and gaps get
 * defaults. Times stay relative, as `hoursAgo` and `daysLeft`. A brand id that isn't in
 * SAMPLE_BRANDS, such as 0, gives an empty brand name.
 */
function announcement(
  id: number,
  brandId: number,
  kind: Kind,
  picture: string,
  title: string,
  description: string,
  highlights: string[],
  hoursAgo: number,
  offer: Offer,
) {
  // `budget` has no default on purpose of the null below: with 0 here, a missing budget would look
  // like an empty one.
  const { image = 0, video = 0, commission = [0, 0], eggs = 0, quota = 0, taken = 0, budget, fans = [0], city = '' } = offer
  // What one taken place uses up, reckoned at the dearer form of post. Announcement 1 has max(38,
  // 88, 0) * 100 = 8800, so 7 places use 61600 of 180000 fen. In 18, 6 places at 4200 use exactly
  // the 25200 there are.
  const cost = Math.max(image, video, commission[0]) * 100 + eggs
  // `view_count` comes from id and `taken` instead of chance, so it is the same on each run: for
  // announcement 1 it is 60 + 173 + 7 * 9 = 296. Renumbering an announcement changes its views.
  return {
    id,
    writer_id: offer.writer ?? 0,
    brand_id: brandId,
    brand_name: SAMPLE_BRANDS.find((brand) => brand.id === brandId)?.name ?? '',
    brand_hidden: Number(!!offer.hidden),
    announcement_type: KINDS[kind],
    title,
    description,
    image: picture && productImage(picture),
    status: offer.status ?? ANNOUNCEMENT.recruiting,
    refused_reason: offer.refused ?? '',
    content_type: image && !video ? 1 : video && !image ? 2 : 3,
    source_type: offer.author ? 2 : brandId ? 1 : 3,
    source_author: offer.author ?? '',
    platform_tags: offer.platforms ?? ['xiaohongshu'],
    min_fans: fans[0],
    max_fans: fans[1] ?? 0,
    required_level: offer.level ?? 0,
    province: IN[city] ?? '',
    city,
    reward_image: image * 100,
    reward_video: video * 100,
    reward_commission_min: commission[0] * 100,
    reward_commission_max: commission[1] * 100,
    reward_integral: eggs,
    commission_rate: offer.share ?? 0,
    gift_description: offer.gift ?? '',
    reward_type: offer.gift ? 3 : 4,
    total_quota: quota,
    taken_count: taken,
    confirmed_count: offer.confirmed ?? 0,
    total_budget: budget === undefined ? null : budget * 100,
    budget_used: taken * cost,
    writing_rules: RULES[kind],
    highlights,
    requirements: [ADULT, ...(fans[0] || offer.level ? [PLATFORM_RULE] : [])],
    view_count: offer.status === ANNOUNCEMENT.draft || offer.refused ? 0 : 60 + ((id * 173) % 640) + taken * 9,
    hoursAgo,
    daysLeft: offer.days,
  }
}

/**
 * Those without a status are recruiting; 21 to 24 show paused, ended, draft and refused. The
 * titles of 11 and 22 stand again in commission.ts, beside the events `application:2` and
 * `application:1`, so a new title has to be written in both places.
 */
export const SAMPLE_ANNOUNCEMENTS = [
  announcement(
    1,
    1,
    'grass',
    'latte',
    '桂花拿铁上新，写一篇喝后感',
    '新豆子配今年的桂花，想听听不同人喝到了什么。到店任意一家都可以，咖啡由我们请。',
    ['豆子每周二烘', '桂花是小河边摘的', '可以少糖，也可以不加糖'],
    5,
    { image: 38, video: 88, quota: 20, taken: 7, confirmed: 3, budget: 1800, days: 9, fans: [100], platforms: ['xiaohongshu', 'douyin'] },
  ),
  announcement(
    2,
    4,
    'review',
    'cups',
    '粗陶小杯用一周，拍它在家里的样子',
    '每只杯子都不一样。寄一对给你，用一周以后写写手感，杯子归你。',
    ['龙泉老师傅手拉坯', '柴窑烧 30 小时', '可以放进洗碗机'],
    9,
    { image: 60, quota: 12, taken: 5, confirmed: 2, budget: 720, days: 15, fans: [300], level: 1 },
  ),
  announcement(
    3,
    3,
    'visit',
    'notebook',
    '周六下午来折角书店坐坐，拍一条探店',
    '周六两点有分享会。希望镜头里有书、有人，也有窗外的桥。',
    ['旧书和地图有两千多本', '二楼靠窗可以看见河', '分享会不收门票'],
    14,
    { image: 45, video: 120, quota: 8, taken: 3, days: 6, city: '杭州市', platforms: ['xiaohongshu', 'shipinhao'] },
  ),
  announcement(
    4,
    13,
    'sales',
    'tangyuan',
    '阿婆汤圆礼盒，卖一份得一份佣金',
    '芝麻自己炒，手搓一百下。哪天想吃都合适，链接由我们给你。',
    ['一盒 24 颗，三种馅', '冷链包邮', '下单第二天发货'],
    20,
    { commission: [12, 30], quota: 50, taken: 21, confirmed: 8, days: 4, fans: [500], platforms: ['douyin', 'kuaishou', 'wechat'] },
  ),
  announcement(
    5,
    6,
    'grass',
    'umbrella',
    '下雨天，带着晴雨伞出门',
    '一把 190 克的伞。下雨天拍它，出太阳也拍它。',
    ['轻到忘记自己带了伞', '伞骨断了免费修', '有九种颜色'],
    26,
    { image: 30, quota: 30, taken: 12, confirmed: 6, budget: 900, days: 12 },
  ),
  announcement(
    6,
    11,
    'visit',
    'movie',
    '拾光影院重映夜，散场后写几句',
    '只有一个厅，六十个座位。看完电影，说说散场时你在想什么。',
    ['每周换一部老电影', '散场可以聊一聊', '爆米花不限量'],
    31,
    { image: 28, video: 66, quota: 10, taken: 4, days: 3, city: '杭州市', fans: [200] },
  ),
  announcement(
    7,
    10,
    'grass',
    'bike',
    '沿着运河骑一圈，做一条路线视频',
    '十二公里，从拱宸桥到小河直街。车和头盔我们准备，你来告诉大家哪里好看。',
    ['路线平，新手也能骑', '沿路有四处补水点', '周末有人带队'],
    38,
    { video: 150, quota: 6, taken: 2, budget: 900, days: 18, fans: [1000], level: 2, city: '杭州市', platforms: ['bilibili', 'douyin'] },
  ),
  announcement(
    8,
    7,
    'grass',
    'tea',
    '晚饭后的一盏红茶，写给没喝过茶的人',
    '不用懂茶。写写第一口是什么味道，和谁一起喝的。',
    ['茶叶来自自家的小山头', '三克一包，不用称'],
    44,
    { image: 36, quota: 16, taken: 9, confirmed: 4, days: 21, fans: [100, 5000] },
  ),
  announcement(
    9,
    5,
    'review',
    'succulent',
    '把小盆栽放在宿舍窗台，养一个月',
    '收到三盆多肉和一张手写养护卡，月底写写它们过得好不好。',
    ['浇水两周一次就够', '养不活可以再领一盆'],
    52,
    { eggs: 600, gift: '多肉 3 盆，包邮', quota: 25, taken: 11, confirmed: 5, days: 26 },
  ),
  announcement(
    10,
    9,
    'campus',
    'pen',
    '复习时的桌面，用纸飞机的本子和笔',
    '拍一张你的复习桌面。本子和笔会先寄给你。',
    ['纸不透墨', '钢笔送一盒墨囊'],
    60,
    { eggs: 300, gift: '本子和钢笔一套', quota: 40, taken: 18, confirmed: 9, days: 8, platforms: ['xiaohongshu', 'wechat'] },
  ),
  announcement(
    11,
    12,
    'review',
    'blanket',
    '盖一条新毯子，三个晚上的感受',
    '盖着看书、看电影、睡午觉都行。请写写它暖不暖，会不会掉毛。',
    ['棉和羊毛各一半', '可以机洗', '有大小两个尺寸'],
    68,
    { image: 55, video: 99, quota: 10, taken: 10, confirmed: 7, budget: 990, days: 5, fans: [500] },
  ),
  announcement(
    12,
    12,
    'grass',
    'candle',
    '香气不重的蜡烛，找五位写作者试试',
    '品牌暂时不公开，通过以后会告诉你。希望你平时就写家里的小事。',
    ['大豆蜡，能点 40 小时', '没有花哨的包装'],
    75,
    { image: 80, quota: 5, taken: 2, days: 11, fans: [2000], level: 2, hidden: true },
  ),
  announcement(
    13,
    2,
    'visit',
    'toast',
    '早上七点的麦口袋，拍第一炉面包',
    '四点起来揉面，七点第一炉出来。来得早的人，可以带走一条吐司。',
    ['只做当天的面包', '面粉和黄油写在墙上'],
    82,
    { image: 40, video: 90, quota: 6, taken: 1, days: 13, city: '上海市', platforms: ['xiaohongshu', 'douyin'] },
  ),
  announcement(
    14,
    14,
    'review',
    'blocks',
    '和孩子一起搭木头积木，写一个下午',
    '不用拍到孩子的脸。写写你们搭了什么，玩了多久。',
    ['没有油漆，圆角打磨', '六十块，装在布袋里'],
    90,
    { image: 50, quota: 15, taken: 6, confirmed: 2, days: 17 },
  ),
  announcement(
    15,
    0,
    'grass',
    'camera',
    '胶片相机店招三位同城体验官',
    '从别的平台收集来的合作，报名后由平台帮你联系发布的人。',
    ['相机现场借', '送一卷 36 张的胶片'],
    97,
    { image: 70, quota: 3, taken: 1, days: 7, city: '上海市', author: '弄堂里的照相馆' },
  ),
  announcement(
    16,
    8,
    'sales',
    'icedrink',
    '水果熟了，野果冰室当季新品推荐',
    '当季水果做的热饮和冰，一年四季都卖得很好。',
    ['水果来自建德', '热饮可以续一次'],
    110,
    { commission: [8, 8], quota: 30, taken: 14, confirmed: 6, days: 10, platforms: ['douyin', 'weibo'] },
  ),
  announcement(17, 0, 'campus', 'guitar', '校园晚会缺一位帮忙拍照的同学', '晚上六点到九点，拍二十张能用的照片就行。', [], 120, {
    eggs: 500,
    quota: 2,
    taken: 0,
    days: 2,
    author: '校园晚会',
    platforms: ['wechat'],
  }),
  announcement(
    18,
    1,
    'review',
    'drip',
    '挂耳咖啡盲测，说出你最喜欢的一包',
    '五包没有名字的挂耳，按顺序喝完，给它们排个队。',
    ['五种产地', '排对了再送一盒'],
    132,
    { image: 42, quota: 10, taken: 6, budget: 252, days: 14 },
  ),
  announcement(
    19,
    4,
    'grass',
    'vase',
    '一只花瓶的四季，找长期合作的创作者',
    '每个季节一篇，一共四篇。我们按篇付。',
    ['每一篇都可以换一只瓶子'],
    150,
    { image: 120, video: 260, quota: 2, taken: 1, days: 40, fans: [5000, 50000], level: 3, platforms: ['xiaohongshu', 'bilibili'] },
  ),
  announcement(
    20,
    7,
    'sales',
    'teapot',
    '一份茶礼，按销售额给佣金',
    '一壶两杯一罐茶。卖出去的每一份都有你的一成五。',
    ['礼盒可以写名字', '七天内可以退'],
    168,
    { share: 15, days: 24, platforms: ['wechat', 'douyin'], fans: [500] },
  ),
  announcement(21, 10, 'visit', 'badminton', '骑乐周末带队，招一位随行记录', '活动因为天气推迟，改期以后再开放报名。', [], 190, {
    image: 65,
    quota: 1,
    days: 30,
    city: '杭州市',
    status: ANNOUNCEMENT.paused,
  }),
  announcement(
    22,
    3,
    'grass',
    'postcards',
    '给老朋友寄一张明信片，写写它',
    '明信片和邮票都由我们出。谢谢大家，这一期已经结束了。',
    ['一共十二款，画的是桥'],
    420,
    { image: 26, quota: 40, taken: 37, confirmed: 37, days: -3, status: ANNOUNCEMENT.ended },
  ),
  announcement(23, 0, 'campus', '', '社团招新海报，求一篇推荐', '', [], 30, { eggs: 200, quota: 5, writer: 1, status: ANNOUNCEMENT.draft }),
  announcement(24, 0, 'review', 'soap', '自己做的手工皂，找人试用', '家里做的，没有包装。', [], 70, {
    gift: '手工皂 2 块',
    quota: 6,
    writer: 2,
    status: ANNOUNCEMENT.refused,
    refused: '请写清楚成分，并说明对哪些皮肤不合适',
  }),
]
