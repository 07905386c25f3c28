/** Activities that one registers for, and money off in shops, with which the server starts. */
import { REGISTRATION } from '@/api/codes/registration'
import { DAY, HOUR, startOfDay } from '../time'

interface SampleActivity {
  id: number
  /** 0 for the platform's own. */
  brand_id: number
  title: string
  description: string
  cover: string
  category: string
  /** Empty for what happens online. */
  place: string
  quota: number
  taken: number
  /** Gold eggs for taking part, for bringing a friend, and for coming with one. */
  eggs: [reward: number, inviter: number, invitee: number]
  /** For each day's check-in by its code. */
  daily?: number
  /** Beginning and end from now, and after how long it begins again, in hours; 0 for never. */
  hours: [number, number, number]
  /** What the form asks for, and what of it must be filled in. */
  fields: Partial<Record<'real_name' | 'phone' | 'remark', boolean>>
}

const WEEK = 7 * 24
const contact = { real_name: true, phone: true }

export const SAMPLE_ACTIVITIES: SampleActivity[] = [
  {
    id: 1,
    brand_id: 0,
    title: '运河灯会，一起放一盏灯',
    description: '傍晚六点，小河直街的码头边。纸灯、蜡烛和笔都备好了，写一句话，让它顺着河走。',
    cover: 'activity-lantern',
    category: '夜游',
    place: '杭州 小河直街 码头',
    quota: 200,
    taken: 86,
    eggs: [30, 10, 5],
    daily: 5,
    hours: [-20, WEEK - 20, WEEK],
    fields: { ...contact, remark: false },
  },
  {
    id: 2,
    brand_id: 4,
    title: '拉坯课，做一只自己的杯子',
    description: '老师傅带着做，两个小时。杯子烧好以后寄到家，也可以来店里取。',
    cover: 'activity-craft',
    category: '手作',
    place: '杭州 小河粗陶 工作室',
    quota: 12,
    taken: 11,
    eggs: [40, 10, 5],
    hours: [-30, 3 * 24, WEEK],
    fields: { ...contact, remark: true },
  },
  {
    id: 3,
    brand_id: 1,
    title: '河边听歌，带一把椅子来',
    description: '三位歌手，一个傍晚。咖啡照常开着，自己带杯子少两元。',
    cover: 'activity-music',
    category: '音乐',
    place: '杭州 慢渡咖啡 河边',
    quota: 80,
    taken: 0,
    eggs: [25, 10, 5],
    hours: [50, 5 * 24, WEEK],
    fields: contact,
  },
  {
    id: 4,
    brand_id: 5,
    title: '草地野餐，换一盆植物回家',
    description: '带一盆养得好的，换一盆没养过的。垫子和茶水由店里准备。',
    cover: 'activity-picnic',
    category: '户外',
    place: '杭州 运河公园 大草坪',
    quota: 30,
    taken: 30,
    eggs: [30, 0, 0],
    hours: [-10, 4 * 24, WEEK],
    fields: contact,
  },
  {
    id: 5,
    brand_id: 0,
    title: '老粮仓市集，带一件旧物来',
    description: '换一件新故事回家。每件旧物挂一张小卡片，写上它从哪里来。',
    cover: 'activity-market',
    category: '市集',
    place: '杭州 桥西 老粮仓',
    quota: 0,
    taken: 143,
    eggs: [20, 10, 5],
    daily: 5,
    hours: [-40, WEEK - 40, WEEK],
    fields: { real_name: true, phone: false },
  },
  {
    id: 6,
    brand_id: 10,
    title: '沿着河晨跑五公里',
    description: '在桥头集合，跑得慢也没关系，有人陪在最后。跑完一起吃早饭。',
    cover: 'activity-run',
    category: '运动',
    place: '杭州 拱宸桥 桥头',
    quota: 40,
    taken: 0,
    eggs: [30, 0, 0],
    hours: [90, 6 * 24, WEEK],
    fields: { phone: true },
  },
  {
    id: 7,
    brand_id: 3,
    title: '七天读完一本书',
    description: '每天读二十页，在自己的本子上记一句。不用到店，读完那天金蛋自动到账。',
    cover: 'task-book',
    category: '阅读',
    place: '',
    quota: 0,
    taken: 57,
    eggs: [20, 0, 0],
    hours: [-60, WEEK - 60, WEEK],
    fields: {},
  },
  {
    id: 8,
    brand_id: 0,
    title: '老街散步，拍下一扇门',
    description: '沿着小河走一圈，看看谁家的门最有意思。',
    cover: 'task-street',
    category: '散步',
    place: '杭州 大兜路',
    quota: 60,
    taken: 48,
    eggs: [20, 0, 0],
    hours: [-9 * 24, -6 * 24, 0],
    fields: contact,
  },
  {
    id: 9,
    brand_id: 11,
    title: '老电影之夜，散场聊一聊',
    description: '放一部三十年前的片子，散场以后留下来说说话。',
    cover: 'brand-shiguang',
    category: '电影',
    place: '杭州 拾光影院',
    quota: 36,
    taken: 36,
    eggs: [20, 0, 0],
    hours: [-6 * 24, -4 * 24, 0],
    fields: contact,
  },
]

/** In yuan: from so much on, so much less. Counted at the shop's counter. */
interface SamplePromotion {
  id: number
  brand_id: number
  name: string
  rules: [from: number, off: number][]
  scope: 'all' | 'category'
  scope_name?: string
  days: number
}

export const SAMPLE_PROMOTIONS: SamplePromotion[] = [
  { id: 1, brand_id: 1, name: '慢渡咖啡，下午茶满减', rules: [[50, 8], [100, 20]], scope: 'all', days: 20 }, // prettier-ignore
  { id: 2, brand_id: 2, name: '麦口袋，晚七点后满减', rules: [[30, 6]], scope: 'category', scope_name: '当天的面包', days: 12 },
  { id: 3, brand_id: 3, name: '折角书店，旧书满减', rules: [[60, 12], [120, 30]], scope: 'category', scope_name: '旧书', days: 30 }, // prettier-ignore
  { id: 4, brand_id: 7, name: '一盏茶社，两人同行', rules: [[88, 18]], scope: 'all', days: 9 },
  { id: 5, brand_id: 12, name: '云朵家居，换季满减', rules: [[199, 40]], scope: 'category', scope_name: '毯子和床品', days: 16 },
]

/** `when` is a day of the week, from 1 for Monday, and an hour; `pinned` are hours. */
type News = [type: 'platform' | 'activity' | 'merchant' | 'system', title: string, summary: string, content: string, when: [day: number, hour: number], reads: number, likes: number, pinned?: number] // prettier-ignore

export const SAMPLE_NEWS: News[] = [
  [
    'activity',
    '运河灯会开始报名',
    '傍晚六点，小河直街码头，一起放一盏灯。',
    '灯会每周都有，名额 200 个。\n\n在活动里报名，到场出示凭证码，得 30 枚金蛋。带一位朋友来，你们各多得几枚。',
    [5, 9],
    862,
    45,
  ],
  [
    'platform',
    '金蛋可以在更多店里用了',
    '新来了十四家小店，兑换页能看到。',
    '咖啡、面包、旧书、粗陶，都能用金蛋换。\n\n每家店在品牌页写了能换什么、怎么用。到店把码给店员看就行。',
    [3, 11],
    2310,
    128,
  ],
  ['merchant', '麦口袋周三休息一天', '', '麦口袋本周三休息，想吃刚出炉的面包，请改天来。', [1, 17], 417, 12],
  [
    'system',
    '周四凌晨维护两小时',
    '2:00 到 4:00 之间可能打不开。',
    '周四凌晨 2:00 到 4:00 维护。\n\n金蛋、订单和签到都不会丢。连续签到不受影响。',
    [2, 10],
    1033,
    8,
    42,
  ],
  [
    'platform',
    '怎么把旧设备换成金蛋',
    '手机、电脑和相机都收，上门来取。',
    '在回收页选好设备和成色，先看估价，会有人上门来取。\n\n检测以后，按检测的价格给金蛋。',
    [6, 10],
    1764,
    91,
  ],
  [
    'activity',
    '上周市集，换出去 143 件旧物',
    '谢谢每一张写了故事的小卡片。',
    '有人用一台旧收音机换了一把椅子，有人换到了小时候读过的书。\n\n这周日还在老粮仓，带一件旧物来就行。',
    [1, 10],
    689,
    77,
  ],
]

/** The first member has places in these: one still good, one cancelled. */
export const SAMPLE_REGISTRATIONS = [
  { id: 1, activity_id: 5, member_id: 1, status: REGISTRATION.joined, code: '80000051' },
  { id: 2, activity_id: 8, member_id: 1, status: REGISTRATION.cancelled, code: '80000082' },
]

/** So many hours from now or a little sooner, at a time of day when people go out. */
const around = (now: number, hours: number, clock: number) => startOfDay(now + hours * HOUR) - DAY + clock * HOUR
export const beginning = (now: number, hours: number) => around(now, hours, 9)
export const ending = (now: number, hours: number) => around(now, hours, 18)
