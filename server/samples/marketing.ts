/** The pages of the area by what one does there. The app leaves out those that it has not. */
import type { ActivitySection, MarketingActivityEntry } from '@/api/modules/marketing'

/**
 * Four plain strings, so the compiler won't notice when two of them change places.
 */
type Row = [name: string, desc: string, icon: string, url: string]

/**
 * The order of sections and rows is carried over into the exported list and also decides the ids.
 * A url may bring its own query, as the one for the brand room does with brand_id=7.
 */
const SECTIONS: [string, Row[]][] = [
  [
    '买得便宜',
    [
      ['限时秒杀', '数量不多，先到先得', 'lightning', '/pages/marketing/seckill/index'],
      ['拼团', '人齐了就便宜', 'basket', '/pages/marketing/group-buy/index'],
      ['次卡', '付一次，每次都便宜', 'ticket', '/pages/marketing/punch-card/index'],
      ['商家优惠', '到店满减', 'shop', '/pages/activity/promotion'],
    ],
  ],
  [
    '试试手气',
    [
      ['幸运转盘', '每天免费转一次', 'ferriswheel', '/pages/activity/lucky-wheel/index'],
      ['刮刮卡', '每张都有奖', 'coin', '/pages/marketing/scratch-card/index'],
      ['老虎机', '三个一样就有奖', 'slot_machine', '/pages/marketing/slot-machine/index'],
      ['翻牌', '找到一对得金蛋', 'cards', '/pages/marketing/flip-card/index'],
      ['红包雨', '接住越多越好', 'red_packet', '/pages/marketing/red-packet-rain'],
      ['接红包', '点得快，得得多', 'red_packet', '/pages/marketing/red-rain/index'],
    ],
  ],
  [
    '一起玩',
    [
      ['阶梯奖励', '一级一级往上领', 'medal_gold', '/pages/marketing/ladder-reward/index'],
      ['品牌包间', '坐下来认识新朋友', 'house', '/pages/marketing/brand-room/index?brand_id=7'],
      ['到店场景', '点单、排队和签到', 'shop', '/pages/social/scene/entry/index'],
      ['生日礼物', '给朋友一个惊喜', 'cake', '/pages/activity/birthday-gift'],
      ['团圆接力', '接住月饼，前四棒有奖励', 'moon_cake', '/pages/marketing/reunion/index'],
      ['知识问答', '十道题，看看你知道多少', 'question', '/pages/game-extra/quiz'],
      ['短剧', '看看大家在追什么', 'theater', '/pages/activity/drama'],
      ['短剧频道', '别家的剧，看段视频就能追', 'camera', '/pages/social/drama/channel'],
      ['小说', '睡前读一章', 'book', '/pages/social/novel/index'],
      ['书架后面的门', '新剧推荐，前三集免费', 'door', '/pages/advertisement/detail?id=8'],
    ],
  ],
  [
    '说说看',
    [
      ['问卷', '说出想法，得金蛋', 'pencil', '/pages/marketing/survey/index'],
      ['投票', '选你喜欢的', 'box', '/pages/marketing/vote/index'],
      ['活动评价', '玩过的，说一句', 'star', '/pages/activity/review'],
      ['公告', '最近有什么新鲜事', 'horn', '/pages/activity/announcement'],
    ],
  ],
  [
    '我参加的',
    [
      ['我的次卡', '还剩几次', 'receipt', '/pages/marketing/punch-card/my-cards'],
      ['我的拼团', '还差几个人', 'handshake', '/pages/marketing/group-buy/my-groups'],
      ['我的报名', '凭证在这里', 'envelope', '/pages/activity/my-registrations'],
      ['到店活动', '扫码参加的，进度和权益', 'coffee', '/pages/social/scene/my-participations'],
    ],
  ],
]

/**
 * Counts on across the sections, so that an id is unique in the whole list and not just within its
 * section. The first section takes 1 to 4, so 幸运转盘 gets 5 and 阶梯奖励 gets 11.
 */
let id = 0
/**
 * Built once when the module loads, so the ids stay the same for as long as the server runs. A row
 * inserted or moved changes the ids of the rows after it: a fifth entry in the first section would
 * make 幸运转盘 6. Add at the very end where ids have to stay as they are.
 */
export const ACTIVITY_SECTIONS: (ActivitySection & { items: MarketingActivityEntry[] })[] = SECTIONS.map(([title, rows]) => ({
  title,
  items: rows.map(([name, desc, icon, url]) => ({ id: ++id, name, desc, icon, url })),
}))
