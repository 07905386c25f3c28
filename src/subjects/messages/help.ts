/** Questions that members ask, with their answers. Each text is Chinese first, then English. */
import type { TextPair } from '@/utils/i18n'

export interface HelpCategory {
  id: string
  title: TextPair
  icon: string
  ground: string
  questions: { q: TextPair; a: TextPair }[]
}

export const HELP: HelpCategory[] = [
  {
    id: 'eggs',
    title: ['金蛋', 'Gold eggs'],
    icon: 'wallet',
    ground: 'sand',
    questions: [
      {
        q: ['怎么得到金蛋？', 'How do I get gold eggs?'],
        a: [
          '每天签到、做任务、开宝箱，都有金蛋。任务页会写明每件事得多少枚。',
          'Check in every day, do tasks and open chests. The task page says what each of them brings.',
        ],
      },
      {
        q: ['金蛋没有到账怎么办？', 'My gold eggs are missing'],
        a: [
          '有的任务要先审核，通过后自动到账。“待领取”里有的，点一下领取。仍然没有，请把任务名称告诉客服。',
          'Some tasks are checked first, and pay once they are approved. What stands under "To collect" waits for a tap. If it is still missing, tell customer service the name of the task.',
        ],
      },
      {
        q: ['我的金蛋用到哪里了？', 'Where did my gold eggs go?'],
        a: [
          '“我的订单”里写着每次兑换用了多少枚，取消的订单会全数退回。对不上时，把时间和数目告诉客服。',
          'My orders says how many each exchange took. A cancelled order gives all of them back. If something does not add up, tell customer service when and how many.',
        ],
      },
      {
        q: ['金蛋能换什么？', 'What can I exchange them for?'],
        a: [
          '打开“兑换”，可以按金蛋数量筛选。有的商品还需要付一部分现金，价格会一起写出来。',
          'Open "Exchange" and filter by price. Some things also cost a little money, which is shown beside the eggs.',
        ],
      },
    ],
  },
  {
    id: 'tasks',
    title: ['任务与签到', 'Tasks and check-in'],
    icon: 'task',
    ground: 'pond',
    questions: [
      {
        q: ['浏览任务为什么没有完成？', 'Why does a browsing task not count?'],
        a: [
          '需要在页面里停留到规定的时间，再回到任务里核验。中途离开会重新计时。',
          'Stay on the page for the whole time, then return to the task. Leaving early starts the clock anew.',
        ],
      },
      {
        q: ['漏签了能补吗？', 'Can I make up a missed day?'],
        a: [
          '签到页上点“漏了哪天？去补签”就能补签，次数有限，会花一些金蛋。',
          'Yes: tap "Missed a day?" on the check-in page. It works a few times, for some gold eggs.',
        ],
      },
    ],
  },
  {
    id: 'orders',
    title: ['兑换与订单', 'Exchange and orders'],
    icon: 'package',
    ground: 'clay',
    questions: [
      {
        q: ['下单后能取消吗？', 'Can I cancel an order?'],
        a: ['还没有发货就可以在订单里取消，金蛋和现金都会退回。', 'Until it is shipped, yes. Your gold eggs and your money come back.'],
      },
      {
        q: ['收货地址填错了怎么改？', 'The address is wrong. Can I change it?'],
        a: [
          '付款前在付款页换一个就行。付款后不能改地址：还没有发货就先取消订单，再重新下单；已经发货请尽快告诉客服。',
          'Until you pay, choose another one on the payment page. Then, until it is shipped, cancel the order and place it again. After that, tell customer service soon.',
        ],
      },
      {
        q: ['收到的东西想退换？', 'How do returns work?'],
        a: [
          '打开订单，点“申请售后”，写明原因就行。那里没有这个按钮时，把订单号和问题告诉客服。',
          'Open the order, tap "Return or refund" and say what is wrong. If it is not offered there, send customer service the order number.',
        ],
      },
    ],
  },
  {
    id: 'promotion',
    title: ['新人与分享', 'Newcomers and sharing'],
    icon: 'personadd',
    ground: 'plum',
    questions: [
      {
        q: ['新人从哪里开始？', 'Where do I start?'],
        a: [
          '从新人任务开始：第一次登录、完善资料，做完就能领金蛋。',
          'With the tasks for newcomers: log in, complete your profile and collect your first gold eggs.',
        ],
      },
      {
        q: ['怎么分享给好友？', 'How do I share with friends?'],
        a: [
          '任务和商品页都有分享按钮。每周的分享任务也有金蛋。',
          'Tasks and products have a share button. The weekly sharing task brings gold eggs too.',
        ],
      },
    ],
  },
]
