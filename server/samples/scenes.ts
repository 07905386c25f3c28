/** What shops do with the codes on their tables and at their tills, and the small tasks behind them. */
import type { SceneType } from '@/api/modules/scene'

interface SampleScene {
  id: number
  qr_code_id: number
  brand_id: number
  store_id: number
  scene_type: SceneType
  name: string
  title: string
  description: string
  /** Its people have to see the guest. */
  staff_verifies: 0 | 1
  eggs: number
  coupon_id: number
  benefit_id: number
  /** In days from now. */
  ends: number
}

export const SAMPLE_SCENES: SampleScene[] = [
  {
    id: 1,
    qr_code_id: 7001,
    brand_id: 7,
    store_id: 11,
    scene_type: 'restaurant',
    staff_verifies: 1,
    ends: 120,
    name: '一盏茶的工夫',
    title: '等茶的时候，做几件小事',
    description: '坐下来先别急，做完桌上的几件小事，茶点就端来了。',
    eggs: 20,
    coupon_id: 0,
    benefit_id: 3,
  },
  {
    id: 2,
    qr_code_id: 1001,
    brand_id: 1,
    store_id: 1,
    scene_type: 'checkout',
    staff_verifies: 0,
    ends: 90,
    name: '结账时多一份桂花香',
    title: '买单前，顺手领走这些',
    description: '收银台旁的小卡片：做两件小事，下次来更划算。',
    eggs: 15,
    coupon_id: 1,
    benefit_id: 1,
  },
  {
    id: 3,
    qr_code_id: 4001,
    brand_id: 4,
    store_id: 8,
    scene_type: 'exhibition',
    staff_verifies: 1,
    ends: 45,
    name: '柴窑开窑展',
    title: '看完新窑，带一点走',
    description: '刚出窑的八十只小杯，只摆这一季。',
    eggs: 20,
    coupon_id: 3,
    benefit_id: 0,
  },
  {
    id: 4,
    qr_code_id: 2001,
    brand_id: 2,
    store_id: 4,
    scene_type: 'store',
    staff_verifies: 0,
    ends: -6,
    name: '清晨第一炉',
    title: '赶上第一炉的人',
    description: '早上九点前到店，给早起的人留的一点心意。',
    eggs: 0,
    coupon_id: 4,
    benefit_id: 0,
  },
]

/** `thing` is a coupon's number. */
type Row = [type: string, title: string, description: string, thing?: number]

const HUBS: Record<number, Row[]> = {
  1: [
    ['favorite', '收藏一盏茶社', '下次想喝茶，一下就找到'],
    ['coupon', '喝茶立减券', '一壶也能用', 5],
    ['checkin', '今天来过', '说一声你到店了'],
    ['signup', '成为茶社会员', '龙井和红茶有会员价'],
    ['task_list', '茶社的其他任务', '还想多赚一点金蛋'],
    ['physical_reward', '手作茶点一份', '桂花糕或者绿豆酥，自己挑'],
  ],
  2: [
    ['favorite', '收藏慢渡咖啡', '下次想喝咖啡，一下就找到'],
    ['checkin', '今天来过', '说一声你到店了'],
    ['points', '见面金蛋', '第一次来，先拿着'],
    ['exchange', '用金蛋换咖啡', '去兑换页看看有什么'],
    ['member', '会员能省多少', '去会员中心算一算'],
    ['physical_reward', '桂花曲奇一块', '在结账的地方拿'],
  ],
  3: [
    ['favorite', '收藏小河粗陶', '想挑杯子时，一下就找到'],
    ['points', '看展金蛋', '谢谢你走到这里'],
    ['review', '说说你喜欢哪一只', '在这里换过东西，就能写评价'],
    ['custom_link', '逛逛小河粗陶', '杯子、花瓶和老师傅的柴窑'],
  ],
  4: [
    ['favorite', '收藏麦口袋', '早上的面包不等人'],
    ['points', '早起金蛋', '谢谢你来得这么早'],
  ],
}

export const SAMPLE_MODULES = Object.entries(HUBS).flatMap(([campaign, rows]) =>
  rows.map(([type, title, description, thing_id = 0], index) => ({
    id: Number(campaign) * 100 + index + 1,
    campaign_id: Number(campaign),
    type,
    title,
    description,
    thing_id,
    sort_order: index,
  })),
)
