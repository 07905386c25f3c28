/** Content that shows merchants what a page is for. No server knows it: what is done with it changes only the page. */
import type { Thing } from '@/utils/thing-pictures'

/**
 * The base that orders, dishes and the service page's dishes build on. The price is text and is
 * shown with as many decimals as were typed: '299.00' in an order, '28' on a menu. Whoever wants
 * to reckon with it must turn it into a number first.
 */
export interface SampleThing {
  name: string
  /** In yuan, as it is written. */
  price: string
  /** Of the ground behind the picture. */
  color: string
  thing: Thing
}

/**
 * Nothing here is worked out from anything else. The total, the words of the status and its class
 * are each written by hand, so a change to one has to be carried over to the others.
 */
export interface SampleOrder {
  orderNo: string
  status: string
  /**
   * A closed set, unlike the free text of the status: a further state has to be added here before
   * an order can use it.
   */
  statusClass: 'pending' | 'shipped' | 'completed'
  totalPrice: string
  products: (SampleThing & { quantity: number })[]
}

/**
 * Figures of their own, not counted from the orders below: three orders are listed, while the
 * total speaks of 568.
 */
export const ORDER_FIGURES = { todayOrders: 12, todayRevenue: 3280, totalOrders: 568, totalRevenue: 89600 }

/**
 * Each total is price times quantity, summed over the products: two shirts at 189.00 make 378.00.
 * Keep that true when a price or a quantity changes, since no code does it.
 */
export const SAMPLE_ORDERS: SampleOrder[] = [
  {
    orderNo: '202607170001',
    status: '待处理',
    statusClass: 'pending',
    totalPrice: '299.00',
    products: [{ name: '品牌A限定礼盒', price: '299.00', quantity: 1, color: '#E5EAFF', thing: 'wrapped-gift' }],
  },
  {
    orderNo: '202607160008',
    status: '已发货',
    statusClass: 'shipped',
    totalPrice: '378.00',
    products: [{ name: '品牌B联名T恤', price: '189.00', quantity: 2, color: '#FFF6E5', thing: 't-shirt' }],
  },
  {
    orderNo: '202607150015',
    status: '已完成',
    statusClass: 'completed',
    totalPrice: '399.00',
    products: [{ name: '品牌C护肤套装', price: '399.00', quantity: 1, color: '#E5F3FF', thing: 'lotion-bottle' }],
  },
]

/**
 * The order counts: the recommendations below pick dishes by their place in this list. Moving a
 * dish changes what is recommended, and with fewer than four dishes the last pick would be
 * undefined, which the non-null mark there hides from the type check.
 */
export const SAMPLE_DISHES: SampleThing[] = [
  { name: '招牌炒饭', price: '28', color: '#FFF6E5', thing: 'cooked-rice' },
  { name: '番茄牛腩', price: '42', color: '#E5F3FF', thing: 'pot-of-food' },
  { name: '蔬菜沙拉', price: '18', color: '#E5FFE5', thing: 'green-salad' },
  { name: '鲜榨果汁', price: '15', color: '#FFE5E5', thing: 'tropical-drink' },
  { name: '清蒸鲈鱼', price: '68', color: '#E5EAFF', thing: 'fish' },
  { name: '椒盐虾球', price: '48', color: '#F5E5FF', thing: 'fried-shrimp' },
]
/** What the store recommends on its own page. */
export const RECOMMENDED = [0, 1, 3].map((index) => SAMPLE_DISHES[index]!)

/**
 * Ids are unique within one list only, as both lists below start at 1. The time is a finished
 * phrase and can't be sorted or reckoned with.
 */
export interface SampleReview {
  id: number
  name: string
  rating: number
  time: string
  text: string
  /**
   * Left out where a list has no such count, so a reader must be ready for undefined.
   */
  likes?: number
}

/**
 * The second review praises a dish from the sample menu above, so renaming the dish there leaves
 * this text behind.
 */
export const RESTAURANT_REVIEWS: SampleReview[] = [
  { id: 1, name: '小满', rating: 5, time: '2天前', text: '菜品新鲜口味一流，环境也很舒适，服务态度热情周到' },
  { id: 2, name: '阿树', rating: 4, time: '3天前', text: '番茄牛腩非常软烂入味，分量也很足，推荐！' },
]
export const SERVICE_REVIEWS: SampleReview[] = [
  { id: 1, name: '南瓜粥', rating: 5, time: '3天前', text: '红烧肉肥而不腻，靠窗的位置很舒服，店员一直记得添茶。', likes: 56 },
  { id: 2, name: '周末出门', rating: 4, time: '1周前', text: '菜很新鲜，分量也足，就是饭点要排一会儿队。', likes: 23 },
]

/** The shop that stands on the service page until the server knows a real one. */
export const SAMPLE_SHOP = {
  name: '美味餐厅（望京店）',
  rating: 4.8,
  sales: 2000,
  address: '北京市朝阳区梧桐里 18 号',
  phone: '010-55550118',
  businessHours: '10:00 - 22:00',
  parking: '地下停车场，消费满100免费2小时',
  reviewCount: 856,
  isOpen: true,
  reviewTags: [
    { name: '味道好', count: 328 },
    { name: '环境棒', count: 256 },
    { name: '服务好', count: 198 },
    { name: '性价比高', count: 156 },
  ],
}
/**
 * The time is text to be shown: one entry has a range of days, another a phrase for no end at all.
 * It can't be read as a date.
 */
export const SERVICE_OFFERS = [
  { id: 1, name: '新客立减20', time: '7.1-7.31', tag: '限时' },
  { id: 2, name: '满100减30', time: '长期有效', tag: '优惠' },
  { id: 3, name: '工作日套餐', time: '周一至周五', tag: '套餐' },
]
/**
 * Listed from the most sold to the least, 568 down to 356. Nothing sorts them, so a new dish has
 * to be put in its place by hand.
 */
export const SERVICE_DISHES: (SampleThing & { id: number; sales: number })[] = [
  { id: 1, name: '招牌红烧肉', price: '38', sales: 568, color: '#FFE5E5', thing: 'cut-of-meat' },
  { id: 2, name: '宫保鸡丁', price: '28', sales: 432, color: '#FFF6E5', thing: 'poultry-leg' },
  { id: 3, name: '麻婆豆腐', price: '18', sales: 389, color: '#E5FFE5', thing: 'hot-pepper' },
  { id: 4, name: '鱼香肉丝', price: '32', sales: 356, color: '#F5E5FF', thing: 'eggplant' },
]

export const BRANCHES = ['梧桐里店', '小河边店', '南门店']
export const RESTAURANT = { address: '杭州市拱墅区桥弄街 26 号', phone: '0571-55550126', hours: '周一至周日 09:00-22:00' }
/**
 * The opening hours stand inside the status as plain text and repeat those of the restaurant
 * above. Neither is taken from the other.
 */
export const STORE = { name: '小满饭堂（梧桐里店）', status: '营业中 09:00-22:00', address: '杭州市拱墅区梧桐里 8 号' }
export const QUEUE = { waiting: 3, estimate: 15 }

/**
 * Times are told relative to today, so the entries don't grow old as fixed dates would.
 */
export const SAMPLE_CUSTOMERS = [
  { name: '林小满', tags: ['VIP', '活跃'], recentTime: '今天10:30', recentInteraction: '购买了2件商品' },
  { name: '周树', tags: ['高频', '新客'], recentTime: '昨天14:20', recentInteraction: '领取了优惠券' },
  { name: '陈一舟', tags: ['沉默'], recentTime: '3天前', recentInteraction: '浏览了门店页面' },
  { name: '苏木', tags: ['VIP', '达人'], recentTime: '今天09:15', recentInteraction: '发表了评价' },
  { name: '何青', tags: ['活跃'], recentTime: '昨天16:45', recentInteraction: '兑换了金蛋商品' },
]

/**
 * The three active ones match the three running entries below. The other two figures go beyond the
 * list, which shows two completed ones and none that is pending.
 */
export const COOPERATION_FIGURES = { active: 3, completed: 12, pending: 2 }
/**
 * The status is written out, not derived from the two dates, so an entry stays as it is when its
 * end has passed.
 */
export const SAMPLE_COOPERATIONS = [
  { brand: '青禾面包', dateStart: '2026-06-01', dateEnd: '2026-12-31', status: '进行中', commissionRate: 15 },
  { brand: '山月茶铺', dateStart: '2026-05-15', dateEnd: '2026-11-30', status: '进行中', commissionRate: 12 },
  { brand: '南风花店', dateStart: '2026-07-01', dateEnd: '2027-03-31', status: '进行中', commissionRate: 20 },
  { brand: '木木文具', dateStart: '2026-03-01', dateEnd: '2026-06-30', status: '已完成', commissionRate: 10 },
  { brand: '橙子影像', dateStart: '2026-04-01', dateEnd: '2026-05-31', status: '已完成', commissionRate: 8 },
]

/**
 * The balance is what was issued less what was used: 568000 - 311200 = 256800. Change one of the
 * three and another has to follow.
 */
export const EGG_ACCOUNT = { balance: 256800, todayUsed: 1250, totalIssued: 568000, totalUsed: 311200 }
/**
 * Newest first. Amounts are positive in both directions, and only the type tells whether one is
 * added or taken away.
 */
export const EGG_RECORDS = [
  { type: 'income', desc: '用户兑换商品消耗', time: '2026-07-17 10:30', amount: 500 },
  { type: 'income', desc: '签到金蛋发放', time: '2026-07-17 08:15', amount: 1000 },
  { type: 'expense', desc: '兑换礼品消耗', time: '2026-07-16 14:20', amount: 2000 },
  { type: 'income', desc: '任务奖励金蛋', time: '2026-07-16 11:00', amount: 3000 },
  { type: 'expense', desc: '营销活动消耗', time: '2026-07-15 16:45', amount: 1500 },
]

export const SAMPLE_CERTIFICATE = {
  name: '示例品牌',
  validDate: '2027-12-31',
  certNo: 'BR-2025-00001',
  certDate: '2025-01-15',
  type: '美妆护肤',
  level: '金牌商家',
  fans: 12580,
}
