/** What brands offer to creators of their choice, and how far the sample creators are with it. */

export interface SampleOffer {
  /**
   * Unique across SAMPLE_OFFERS and PAST_OFFERS together, since a cooperation names its offer by
   * this number alone.
   */
  id: number
  brand: number
  title: string
  /** Words for the kind of work. */
  type: string
  /** In yuan: for the work, and on top of it. */
  base: number
  /**
   * 0 where there is nothing on top; offer 1 comes to 120 + 30 = 150 yuan when both are paid.
   */
  bonus: number
  /** Which part of its price each product in the work brings, in per cent. */
  rate: number
  /**
   * Product ids that `rate` goes with: at rate 15, a price of 40 yuan brings 6. Empty for past
   * offers, whose rate is 0.
   */
  products: number[]
  requirements: string[]
}

/**
 * The same words as the notes in commission.ts for POST and VISIT, so a finished cooperation and
 * its payment name the work alike.
 */
const [POST, VIDEO, VISIT] = ['图文笔记', '短视频', '探店短视频']
/**
 * Closes the requirements of each offer, and is the only one that past offers have.
 */
const KEEP = '发布后至少保留 30 天'

export const SAMPLE_OFFERS: SampleOffer[] = [
  {
    id: 1,
    brand: 1,
    title: '桂花落进杯子里',
    type: POST,
    base: 120,
    bonus: 30,
    rate: 15,
    products: [5, 101, 102],
    requirements: ['至少 3 张自己拍的照片，看得见杯子', '写写第一口是什么味道', KEEP],
  },
  {
    id: 2,
    brand: 3,
    title: '折角的那一页，念给大家听',
    type: VIDEO,
    base: 200,
    bonus: 40,
    rate: 10,
    products: [7, 18, 109],
    requirements: ['一段 30 秒以上的短视频，声音要清楚', '说出书名，和为什么折了那一页', KEEP],
  },
  {
    id: 3,
    brand: 7,
    title: '后院看得见桥',
    type: VISIT,
    base: 260,
    bonus: 60,
    rate: 12,
    products: [9, 107],
    requirements: ['到店坐满半小时，拍到后院和桥', '介绍一款自己喝过的茶', KEEP],
  },
  {
    id: 4,
    brand: 5,
    title: '给窗台换一点绿',
    type: POST,
    base: 90,
    bonus: 20,
    rate: 20,
    products: [3, 105, 106],
    requirements: ['同一个窗台，拍换之前和换之后', '养护的办法写清楚', KEEP],
  },
  {
    id: 5,
    brand: 9,
    title: '写满一页再合上',
    type: POST,
    base: 110,
    bonus: 0,
    rate: 10,
    products: [6, 12, 110],
    requirements: ['用清单里的纸笔写满一页，拍下来', KEEP],
  },
  {
    id: 6,
    brand: 10,
    title: '沿江骑到日落',
    type: VIDEO,
    base: 180,
    bonus: 20,
    rate: 8,
    products: [16, 112],
    requirements: ['全程戴好头盔', '拍到江边的日落', KEEP],
  },
  {
    id: 7,
    brand: 11,
    title: '散场以后聊十分钟',
    type: POST,
    base: 100,
    bonus: 0,
    rate: 10,
    products: [8],
    requirements: ['不说结局', KEEP],
  },
]

/** What was done long ago, for a fixed sum. */
const past = (id: number, brand: number, title: string, type: string, base: number): SampleOffer => ({
  id,
  brand,
  title,
  type,
  base,
  bonus: 0,
  rate: 0,
  products: [],
  requirements: [KEEP],
})

/**
 * Numbered from 11 to stay clear of the ids above. Title, type and base reappear in the commission
 * of the cooperation that finished the offer: 11 is the 260 yuan booked for `cooperation:6`.
 */
export const PAST_OFFERS = [
  past(11, 7, '一盏茶，坐一个下午', POST, 260),
  past(12, 3, '给书页折一个角', POST, 150),
  past(13, 1, '手冲的第三种喝法', VISIT, 240),
  past(14, 7, '把茶壶带回家', POST, 180),
  past(15, 10, '骑车去看一座桥', VISIT, 300),
  past(16, 5, '种一盆会结果的', POST, 260),
]

export interface SampleCooperation {
  /**
   * commission.ts refers to this number as `cooperation:6` and the like, so renumbering here cuts
   * that tie.
   */
  id: number
  member_id: number
  /**
   * An id from either list of offers.
   */
  offer: number
  /**
   * Each 'completed' row points to a past offer, and the other states point to SAMPLE_OFFERS.
   */
  status: string
  /** When the brand asked, and when the creator last did something. */
  askedAgo: number
  /**
   * In days, like `askedAgo`, and at most as large; a 'pending' row has the same number in both.
   * For completed work it is also the age of the payment: 26 for cooperation 6.
   */
  changedAgo: number
  /**
   * The one of cooperation 3 quotes the bonus of offer 3, 60 yuan, so the two have to be changed
   * together.
   */
  remark?: string
  /**
   * Set only on the row that is 'reviewing'.
   */
  content_url?: string
}

/**
 * One offer can go to several creators: offer 4 is with members 2 and 3, offer 2 with members 2
 * and 10. Only the pair of member and offer is unique here.
 */
export const SAMPLE_COOPERATIONS: SampleCooperation[] = [
  { id: 1, member_id: 2, offer: 1, status: 'pending', askedAgo: 0.2, changedAgo: 0.2 },
  { id: 2, member_id: 2, offer: 2, status: 'pending', askedAgo: 1, changedAgo: 1 },
  { id: 3, member_id: 2, offer: 3, status: 'negotiating', askedAgo: 4, changedAgo: 2, remark: '额外奖励加到了 60 元，看看合不合适' },
  { id: 4, member_id: 2, offer: 4, status: 'active', askedAgo: 6, changedAgo: 5 },
  { id: 5, member_id: 2, offer: 5, status: 'reviewing', askedAgo: 9, changedAgo: 1, content_url: 'https://example.com/notes/a-full-page' },
  { id: 6, member_id: 2, offer: 11, status: 'completed', askedAgo: 34, changedAgo: 26 },
  { id: 7, member_id: 2, offer: 12, status: 'completed', askedAgo: 27, changedAgo: 19 },
  { id: 8, member_id: 2, offer: 6, status: 'rejected', askedAgo: 16, changedAgo: 15 },
  { id: 9, member_id: 2, offer: 7, status: 'cancelled', askedAgo: 40, changedAgo: 30, remark: '这部电影提前下映了' },
  { id: 10, member_id: 3, offer: 13, status: 'completed', askedAgo: 12, changedAgo: 6 },
  { id: 11, member_id: 4, offer: 14, status: 'completed', askedAgo: 11, changedAgo: 4 },
  { id: 12, member_id: 5, offer: 15, status: 'completed', askedAgo: 25, changedAgo: 15 },
  { id: 13, member_id: 11, offer: 16, status: 'completed', askedAgo: 50, changedAgo: 38 },
  { id: 14, member_id: 3, offer: 4, status: 'pending', askedAgo: 1, changedAgo: 1 },
  { id: 15, member_id: 10, offer: 2, status: 'active', askedAgo: 3, changedAgo: 2 },
]
