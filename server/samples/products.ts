/*
 * Holds the sample goods of the mall, with the small tables and functions that sort and picture
 * them. The rows of SAMPLE_PRODUCTS all come out of product, either directly or through prop and
 * sample, which fix the category and the way of delivery, so they share one shape. The id ties the
 * rest together: PROP_LOOKS, OFF_SHELF and SHOWCASE name goods by number, and isBrandShop reads a
 * range from it. The key only leads to pictures, through productImage and productViews. The rows
 * are built once, when the module loads, so a change to one is seen by whoever imports the list.
 */
import type { PropLook } from '@/subjects/eggs/prop-kinds'
/** What can be had for gold eggs. */
export interface SampleProduct {
  /**
   * Unique across goods, samples and props alike: 1 to 29, 31 to 35, 41 to 49 and 101 to 116. The
   * sample reviews point at it too, so a new number breaks those links.
   */
  id: number
  /**
   * Names a picture and is no identity: 5 and 27 are both "latte" and show the same image.
   */
  key: string
  name: string
  /**
   * 0 where no brand stands behind it, as for the props and for 21 and 22.
   */
  brand: number
  /**
   * An id from SAMPLE_CATEGORIES, or else 9 for props and 10 for samples.
   */
  category: number
  /**
   * Gold eggs to pay. It may be 0: sample 34 costs 5 in cash alone, and sample 31 costs nothing at
   * all.
   */
  points: number
  /**
   * Paid besides the eggs, as a decimal amount and not in fen as on the punch cards: the teapot
   * takes 680 eggs and 9.9.
   */
  cash: number
  /** Price in a shop, in yuan. */
  worth: number
  /**
   * At 0 the row stays in the list, as with the glass 17. Being sold out is kept apart from
   * OFF_SHELF.
   */
  stock: number
  /**
   * Typed in for goods and props, but worked out from the stock for samples.
   */
  sales: number
  /** How it reaches the member. */
  way: 'express' | 'store_pickup' | 'store_consume' | 'device_pickup' | 'digital'
  subtitle: string
  /**
   * Empty if nothing applies. A prop keeps its kind here, so a new tag must not be spelt like one
   * of PROP_TYPES.
   */
  tags: string[]
  /** Choices: a group and its values. */
  specs: Record<string, string[]>
}

/**
 * These ids are the fifth argument of the product rows, and PROMOTED_CATEGORIES uses them as keys.
 * Renumbering one here moves goods to another category unless both follow.
 */
export const SAMPLE_CATEGORIES = [
  { id: 1, name: '吃喝' },
  { id: 2, name: '生活' },
  { id: 3, name: '文创' },
  { id: 4, name: '门票' },
  { id: 5, name: '公益' },
]

/** What dresses up a member's profile and chats is sold in a shop of its own, not among the goods. So is all with a higher number. */
export const PROPS_CATEGORY = 9
/** A taste of something, which machines hand out. */
export const SAMPLES_CATEGORY = 10
/**
 * "as const" keeps the literal words, from which prop takes the type of its second argument. A new
 * kind also needs an entry in PROP_PICTURES, or its rows have no key to show.
 */
export const PROP_TYPES = ['frame', 'nameplate', 'badge_style', 'theme', 'chat_effect'] as const
/** The picture stands for the kind: a prop itself has none. */
const PROP_PICTURES = { frame: 'frame', nameplate: 'coupon', badge_style: 'vip', theme: 'ink', chat_effect: 'toy-duck' }

/** The two colours of a prop, and the duck that comes with it: the app draws a look at it on the member's own profile. */
export const PROP_LOOKS: Record<number, PropLook> = {
  41: { colours: ['#f6d98c', '#c98f2b'] },
  42: { colours: ['#26345f', '#f4dc8b'], stars: true },
  43: { colours: ['#ffe3a0', '#b8690a'] },
  44: { colours: ['#cfe6dc', '#245a4a'], icon: 'footprints' },
  45: { colours: ['#3d6fb5', '#e3bf62'] },
  46: { colours: ['#8fd0d3', '#2f8296'] },
  47: { colours: ['#f9b27c', '#b5567c'] },
  48: { colours: ['#fff0bf', '#f0b32f'], words: ['桂花', 'osmanthus'] },
  49: { colours: ['#cde9f5', '#ffd23f'], duck: 'duck_run' },
}

/**
 * The fields a row may leave out. The defaults for them stand in product.
 */
type Extra = Partial<Pick<SampleProduct, 'way' | 'tags' | 'specs'>>
/**
 * Turns a short positional row into a full record. Row 15 has no last argument and so gets
 * "express", no tags and no specs. The defaults are created anew at each call, so two rows never
 * share an empty list. Brand and category, like stock and sales, are neighbouring numbers: the
 * compiler won't notice when they are swapped.
 */
const product = (
  id: number,
  key: string,
  name: string,
  brand: number,
  category: number,
  [points, cash, worth]: [number, number, number],
  stock: number,
  sales: number,
  subtitle: string,
  { way = 'express', tags = [], specs = {} }: Extra = {},
): SampleProduct => ({ id, key, name, brand, category, points, cash, worth, stock, sales, way, subtitle, tags, specs })

/**
 * Row 43 becomes key "coupon", brand 0, category 9, 120 eggs, no cash and the tag "nameplate". The
 * tag is the one place where the kind itself is kept, as the key only holds the name of the
 * picture. The colours are not passed here: they are found in PROP_LOOKS under the same id.
 */
const prop = (
  id: number,
  type: (typeof PROP_TYPES)[number],
  name: string,
  points: number,
  stock: number,
  sales: number,
  subtitle: string,
) => product(id, PROP_PICTURES[type], name, 0, PROPS_CATEGORY, [points, 0, 0], stock, sales, subtitle, { way: 'digital', tags: [type] })

/**
 * Sales are three times the opening stock: 118 of sample 31 give 354. They are worked out once and
 * don't follow when the stock changes later.
 */
const sample = (id: number, key: string, name: string, brand: number, price: [number, number, number], stock: number, subtitle: string) =>
  product(id, key, name, brand, SAMPLES_CATEGORY, price, stock, stock * 3, subtitle, { way: 'device_pickup' })

/** Tags: hot, new, recommend, newbie (first order only), member (level 3 and up), level (a higher level pays more in eggs). */
export const SAMPLE_PRODUCTS = [
  product(1, 'teapot', '手作粗陶茶壶，一壶配两只小杯', 4, 2, [680, 9.9, 39], 86, 1204, '龙泉的老师傅手拉坯，每只纹理都不一样。', {
    tags: ['hot', 'recommend'],
    specs: { 颜色: ['米白', '炭灰'], 容量: ['400 毫升', '600 毫升'] },
  }),
  product(2, 'umbrella', '晴雨两用折伞，轻到 210 克', 6, 2, [520, 0, 49], 132, 865, '晴天挡太阳，雨天不漏水，放进包里没有感觉。', {
    tags: ['hot'],
    specs: { 颜色: ['鹅黄', '湖蓝', '黑'] },
  }),
  product(3, 'plant', '窗台小绿植，附一张手写养护卡', 5, 2, [320, 0, 26], 48, 642, '三天浇一次水就好，很难养坏。', {
    way: 'store_pickup',
    tags: ['recommend'],
  }),
  product(4, 'breakfast', '麦口袋早餐券，可颂配拿铁', 2, 1, [180, 6, 22], 260, 2318, '早上七点到十点半，任一家店都能用。', {
    way: 'store_consume',
    tags: ['hot', 'level'],
  }),
  product(5, 'latte', '慢渡咖啡桂花拿铁券', 1, 1, [260, 0, 32], 340, 3120, '秋天才有的桂花，甜度可以选。', {
    way: 'store_consume',
    tags: ['hot', 'recommend'],
  }),
  product(6, 'notebook', '空白手帐本，摊开能放平', 9, 3, [240, 0, 28], 205, 978, '一百二十页，钢笔不洇。', {
    specs: { 封面: ['麦色', '苔绿', '砖红'] },
  }),
  product(7, 'map', '老杭州手绘地图，可以挂墙上', 3, 3, [360, 5, 45], 64, 311, '照着一九三四年的城画的，有些路现在还在。', {
    tags: ['new', 'level'],
  }),
  product(8, 'movie', '拾光影院单人票', 11, 4, [390, 0, 42], 120, 756, '每周一部老电影，开场前半小时换座位号。', {
    way: 'store_consume',
    tags: ['recommend'],
  }),
  product(9, 'tea', '明前龙井小罐，三十克', 7, 1, [880, 19.9, 98], 36, 287, '梅家坞的茶农自己炒的。', { tags: ['member', 'level'] }),
  product(10, 'blanket', '棉麻盖毯，午睡刚刚好', 12, 2, [980, 29, 129], 41, 198, '洗过三次才出厂，一开始就是软的。', {
    tags: ['level'],
    specs: { 颜色: ['燕麦', '雾蓝'], 尺寸: ['单人', '双人'] },
  }),
  product(11, 'soap', '桂花手工皂', 12, 2, [120, 0, 15], 310, 1420, '泡沫很细，洗完不干。', { tags: ['newbie'] }),
  product(12, 'pen', '透明钢笔，看得见墨水', 9, 3, [420, 8, 59], 77, 403, '笔尖打磨过，写小字也顺。', {
    specs: { 笔尖: ['EF', 'F', 'M'] },
  }),
  product(13, 'tangyuan', '阿婆汤圆一碗', 13, 1, [90, 0, 12], 500, 4210, '芝麻的，六只。', {
    way: 'store_consume',
    tags: ['newbie', 'hot'],
  }),
  product(14, 'icedrink', '杨梅冰一大杯', 8, 1, [150, 0, 19], 190, 1677, '杨梅熟了才有，过季就没有了。', {
    way: 'store_consume',
    tags: ['new'],
  }),
  product(15, 'kite', '纸鸢材料包，自己糊一只', 14, 3, [280, 0, 36], 58, 264, '竹条已经削好，半小时能飞。'),
  product(16, 'bike', '半日单车券', 10, 4, [300, 0, 40], 150, 512, '从滨江骑到奥体，头盔也给你。', { way: 'store_consume' }),
  product(17, 'mug', '双层玻璃杯', 12, 2, [350, 0, 39], 0, 933, '倒热水也不烫手。'),
  product(18, 'bookbag', '折角书店帆布袋', 3, 3, [260, 0, 35], 144, 1188, '装得下十本书，底是双层的。', {
    tags: ['recommend'],
    specs: { 颜色: ['本白', '墨绿'] },
  }),
  product(19, 'bread', '乡村面包半只', 2, 1, [110, 0, 14], 90, 740, '外面脆，里面有一点点酸。', { way: 'store_pickup' }),
  product(20, 'blocks', '榉木积木，四十八块', 14, 2, [1280, 39, 168], 22, 96, '没有上漆，边角都磨圆了。', { tags: ['level'] }),
  product(21, 'tree', '为山里种一棵梭梭树', 0, 5, [600, 0, 10], 9999, 3560, '春天由护林员种下，根会把沙土抓牢。', {
    way: 'digital',
    tags: ['recommend'],
  }),
  product(22, 'lunch', '为山区孩子加一顿午餐', 0, 5, [400, 0, 4], 9999, 5120, '一荤一素一汤，学校的厨房现做。', { way: 'digital' }),
  product(23, 'tshirt', '100%纯棉T恤', 12, 2, [450, 15, 69], 64, 538, '两百克的棉，不透也不闷。', {
    tags: ['new', 'recommend'],
    specs: { 颜色: ['米白', '墨绿'], 尺码: ['S', 'M', 'L', 'XL'] },
  }),
  product(24, 'bubbletea', '桂花乌龙奶茶，四百毫升', 7, 1, [70, 0, 9], 120, 286, '冰柜里取，扫码就开门。', {
    way: 'device_pickup',
    tags: ['new'],
  }),
  product(25, 'headphones', '头戴式蓝牙耳机', 11, 2, [1980, 49, 269], 38, 174, '一次能听四十个小时，夜里看电影不吵别人。', {
    tags: ['new'],
    specs: { 颜色: ['云白', '墨黑'] },
  }),
  product(26, 'projector', '拾光影院线上片库，看三十天', 11, 4, [200, 0, 25], 900, 236, '一百二十部老电影，在家也能看。', {
    way: 'digital',
    tags: ['key'],
  }),
  product(27, 'latte', '冷萃咖啡一瓶，三百毫升', 1, 1, [100, 3, 16], 46, 158, '前一晚做好，早上放进柜子里。', { way: 'device_pickup' }),
  product(28, 'tangyuan', '冰汤圆一盒，八只', 13, 1, [90, 0, 12], 36, 207, '不用煮，放十分钟就能吃。', { way: 'device_pickup' }),
  product(29, 'toy-duck', '快闪小鸭，只在自助柜里有', 14, 3, [160, 0, 19], 2, 98, '每只都戴着不一样的帽子。', {
    way: 'device_pickup',
    tags: ['new'],
  }),
  sample(31, 'soap', '桂花手工皂小样，二十克', 12, [0, 0, 3], 118, '够洗一个星期的手。'),
  sample(32, 'drip', '挂耳咖啡一片', 1, [30, 0, 5], 96, '今天的豆子，热水一冲就好。'),
  sample(33, 'greentea', '四时花茶三小包', 7, [0, 0.01, 6], 84, '桂花、茉莉和玫瑰，各一泡。'),
  sample(34, 'ink', '杨梅色彩墨试用瓶，五毫升', 9, [0, 5, 12], 40, '能灌满一支钢笔，写得完一本手帐。'),
  sample(35, 'seeds', '罗勒种子一小包', 5, [0, 0, 2], 8, '二十粒，窗台上就能种。'),
  prop(41, 'frame', '麦穗头像框', 180, 999, 1260, '一圈麦穗，秋天最合适。'),
  prop(42, 'frame', '星夜头像框', 260, 999, 842, '深蓝的底，星星会慢慢亮起来。'),
  prop(43, 'nameplate', '早起的人', 120, 999, 2035, '名字后面带一颗小太阳。'),
  prop(44, 'nameplate', '城市漫步者', 160, 0, 977, '走过的路，别人看得见。'),
  prop(45, 'badge_style', '珐琅徽章', 320, 0, 492, '徽章换成珐琅质感，只做了五百份。'),
  prop(46, 'theme', '湖水主题', 380, 999, 610, '个人主页换成湖水的颜色。'),
  prop(47, 'theme', '晚霞主题', 380, 0, 300, '个人主页换成晚霞的颜色。'),
  prop(48, 'chat_effect', '桂花飘落', 90, 999, 1714, '说到桂花，屏幕上就落一阵。'),
  prop(49, 'chat_effect', '小鸭路过', 150, 999, 1188, '发送时有一只小鸭摇摇摆摆走过去。'),
  // The brands' own shops sell from here on.
  product(101, 'beans', '慢渡拼配咖啡豆，二百克', 1, 1, [300, 39, 68], 73, 421, '中深烘，适合做奶咖，也能手冲。', {
    tags: ['level'],
    specs: { 研磨: ['豆子', '手冲', '摩卡壶'] },
  }),
  product(102, 'drip', '挂耳咖啡十片', 1, 1, [200, 25, 49], 118, 890, '带去办公室，热水就行。', { tags: ['hot'] }),
  product(103, 'cups', '粗陶小杯一对', 4, 2, [400, 29, 59], 34, 232, '和茶壶是一窑烧的。'),
  product(104, 'vase', '柴烧小花瓶', 4, 2, [500, 49, 99], 12, 77, '插一枝就很好看。', { tags: ['new'] }),
  product(105, 'succulent', '多肉拼盘', 5, 2, [200, 19, 39], 26, 305, '五种，已经配好土。'),
  product(106, 'seeds', '四季种子盒', 5, 2, [150, 9, 24], 95, 188, '春天种罗勒，秋天种雏菊。'),
  product(107, 'greentea', '四时花茶礼盒', 7, 1, [600, 59, 128], 31, 156, '桂花、茉莉、玫瑰、菊花。', { tags: ['recommend'] }),
  product(108, 'toast', '生吐司一条', 2, 1, [100, 12, 22], 40, 1260, '当天做的，两天内吃完。'),
  product(109, 'postcards', '运河明信片一套', 3, 3, [100, 9, 18], 230, 640, '十二张，写好可以在店里寄。'),
  product(110, 'ink', '彩墨三支装', 9, 3, [180, 19, 39], 66, 251, '杨梅、湖水和枯叶。'),
  product(111, 'towel', '长绒棉毛巾两条', 12, 2, [200, 19, 45], 108, 377, '吸水快，干得也快。'),
  product(112, 'bell', '黄铜车铃', 10, 2, [220, 29, 58], 29, 118, '声音很轻，走路的人会笑着让开。'),
  product(113, 'tea', '九曲红梅，一百克', 7, 1, [500, 88, 168], 8, 96, '龙坞的红茶，汤色像梅子，密封小罐装。'),
  product(114, 'teapot', '一人茶席，一壶两杯', 7, 2, [600, 69, 129], 24, 58, '办公桌上也摆得下，附一张泡茶卡片。', {
    specs: { 颜色: ['米白', '炭灰'] },
  }),
  product(115, 'cups', '品茗小杯一对', 7, 2, [200, 19, 36], 0, 210, '一口一杯，茶不会凉。'),
  product(116, 'mug', '双层茶杯', 7, 2, [300, 25, 49], 56, 41, '看得见叶子慢慢展开。'),
]

/**
 * Rows with the same key get the same path. productViews hands this function straight to map,
 * which also passes an index, so a second parameter here would receive that index. For "umbrella",
 * sent by post, three paths come out; for "plant", collected in a shop, just one.
 */
export const productImage = (key: string) => `/static/images/products/${key}.png`
/** What is sent by post can be seen from more than one side. */
export const productViews = ({ key, way }: Pick<SampleProduct, 'key' | 'way'>) =>
  [key, ...(way === 'express' ? [`${key}-close`, `${key}-parcel`] : [])].map(productImage)
/** Taken out of the shop for now. */
export const OFF_SHELF = [116]
/**
 * 100 itself doesn't count; the first such row is 101. The answer rests on the number alone, not
 * on the brand, so any other product given an id above 100 would count as one from a brand's shop.
 */
export const isBrandShop = (id: number) => id > 100

/** The showcase of the mall sorts products once more, by what they are for: kinds up to 12, and parts of the first three. */
export const SHOWCASE: Record<number, number[]> = {
  1: [25],
  103: [25],
  2: [11, 111],
  204: [11, 111],
  3: [4, 5, 13, 14, 9, 19, 101, 102, 107, 108],
  301: [4, 13, 19, 108],
  302: [5, 14, 9, 101, 102, 107],
  4: [17, 1],
  5: [2, 18],
  6: [16, 15, 112],
  7: [20],
  8: [6, 7, 109],
  9: [1, 3, 10, 103, 104, 105, 106],
  10: [6, 12, 110],
  11: [20, 15],
}
/**
 * Gives 1 to 12, without the keys for parts such as 103 or 204. SHOWCASE has no row for 12, so
 * looking it up gives undefined although the type promises a list.
 */
export const SHOWCASE_KINDS = Array.from({ length: 12 }, (_, index) => index + 1)
