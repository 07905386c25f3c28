/** What distributors can pass on. A text ends with the member's own link, which is added when it is asked for. */
import type { PromotionMaterial } from '@/api/modules/distribution'

export interface SampleMaterial extends Pick<PromotionMaterial, 'id' | 'type' | 'title' | 'description' | 'content'> {
  /** Below the site root. */
  image?: string
  /** The ground of the member's own poster. */
  poster?: number
  /** Since it was put in. */
  days: number
  /** How often it was passed on since then. */
  shared: number
}

export const PROMOTION_MATERIALS: SampleMaterial[] = [
  {
    id: 1,
    type: 'image',
    days: 3,
    shared: 3,
    image: '/static/images/covers/task-signin.png',
    title: '每天签到，攒一枚是一枚',
    description: '适合早上发',
    content: '我每天打开签个到，金蛋就多几枚，攒着换东西。一起来？',
  },
  {
    id: 2,
    type: 'image',
    days: 6,
    shared: 2,
    image: '/static/images/scenes/canal.png',
    title: '周末去河边走走',
    description: '配一张自己拍的照片更好',
    content: '这个周末照着一条城市漫步的路线走走，路上还能捡金蛋。',
  },
  {
    id: 3,
    type: 'image',
    days: 12,
    shared: 1,
    image: '/static/images/covers/task-game.png',
    title: '等车时玩一局',
    description: '适合发给一起玩游戏的朋友',
    content: '等车的两分钟玩一局小游戏，赢了有金蛋。来比比谁分高？',
  },
  {
    id: 4,
    type: 'image',
    days: 20,
    shared: 0,
    image: '/static/images/share/default.png',
    title: '金蛋换好东西',
    description: '告诉朋友金蛋能做什么',
    content: '攒下的金蛋能在商城里换东西，我已经看中一样了。',
  },
  {
    id: 5,
    type: 'poster',
    days: 2,
    shared: 6,
    poster: 5,
    title: '暖金海报',
    description: '印着你的名字和邀请码',
    content: '扫海报上的码，和我一起攒金蛋。',
  },
  {
    id: 6,
    type: 'poster',
    days: 2,
    shared: 2,
    poster: 3,
    title: '清新绿海报',
    description: '印着你的名字和邀请码',
    content: '扫海报上的码，和我一起攒金蛋。',
  },
  {
    id: 7,
    type: 'text',
    days: 4,
    shared: 4,
    title: '发朋友圈的一句话',
    description: '短，配什么图都行',
    content: '做点小事，攒点金蛋，换点好东西。',
  },
  {
    id: 8,
    type: 'text',
    days: 9,
    shared: 1,
    title: '说给同事听',
    description: '适合发在群里',
    content: '午休有空的可以看看这个：做任务、玩小游戏都能攒金蛋，攒够了换东西。用我的链接加入就行。',
  },
]

/** When somebody opened an invitation of member 1 before the server began: so many days ago. */
export const SAMPLE_VISITS = [0.4, 1.7, 2.9, 4.2, 6.5, 8.8, 12.1, 33, 51, 95]
