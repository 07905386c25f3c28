/** What the assistant can answer about gold eggs. */
import type { TextPair } from '@/utils/i18n'
import { type Asker, page } from '../messages/assistant-topic'
import { defineFamily } from '../family'
import { memberById } from '../members/members'
import { inEnglish } from '../translation'
import { balanceOf } from './ledger'
import { levelOf, LEVELS } from './levels'

const count = (amount: number) => amount.toLocaleString('en-US')

const balance = ({ db, memberId }: Asker): TextPair => {
  const n = balanceOf(db, memberId)
  return [`你现在有 ${count(n)} 枚金蛋。`, `You have ${count(n)} gold ${n === 1 ? 'egg' : 'eggs'}.`]
}

function ownLevel({ db, memberId }: Asker): TextPair {
  const { growth } = memberById(db, memberId)
  const { name } = levelOf(growth)
  const next = LEVELS.find(({ minGrowth }) => minGrowth > growth)
  const missingGrowth = next && count(next.minGrowth - growth)
  return [
    `你现在是“${name}”会员。${next ? `再得 ${missingGrowth} 点成长值，就到“${next.name}”。签到、做任务、玩小游戏和兑换都会涨。` : '已经是最高一级。'}`,
    `Your level is ${inEnglish(name)}. ${next ? `${missingGrowth} more growth points lead to ${inEnglish(next.name)}. Check-ins, tasks, mini games and exchanges bring them.` : 'There is none above it.'}`,
  ]
}

export default defineFamily({
  topics: [
    {
      place: 80,
      asked: ['怎么提现？', 'How do I withdraw?'],
      named: /提现|取现|变现|[换兑]成?现?钱|withdraw|cash out/,
      unless: /取消|佣金|达人|店|红包|cancel|commission|creator|shop|packet/,
      about: /提现|现金|withdraw|cash/,
      answer: [
        '在“钱包”里点“提现”。要先实名认证，设好支付密码。每次能提多少、多久到账，钱包里都写着。',
        'Tap "Withdraw" in your wallet. It needs your real name and a payment password. The wallet says how much you can take out, and when it arrives.',
      ],
      page: page('user/wallet', '打开钱包', 'Open the wallet'),
    },
    {
      place: 90,
      asked: ['我是什么等级，怎么升级？', 'What level am I, and how do I rise?'],
      named: /什么等级|几级|我的等级|等级.{0,4}(?:多少|在哪|怎么)|怎么.{0,4}升.{0,2}级|^升级$|what.{0,8}level|my level|level up|next level/,
      unless: /达人|商家|店|版本|应用|游戏|creator|shop|game|\bapp\b/,
      about: /等级|升级|level/,
      answer: ownLevel,
      page: page('user-extra/member/levels', '会员等级', 'Member levels'),
    },
    {
      place: 95,
      asked: ['VIP 有什么用？', 'What does VIP bring?'],
      named: /\bvip\b/,
      answer: ['VIP 的权益、价格和期限都写在这里，开通以前先看看。', 'What VIP brings, costs and how long it lasts is all here.'],
      page: page('user-extra/vip/index', '看看 VIP', 'See VIP'),
    },
    {
      place: 185,
      asked: ['怎么把金蛋送给朋友？', 'How do I send gold eggs to a friend?'],
      named: /转赠|金蛋.{0,4}(?:送给|转给|给)|[送转]给?.{0,3}(?:朋友|好友|别人).{0,3}金蛋|(?:send|transfer).{0,14}(?:eggs|points)/,
      unless: /红包|packet/,
      answer: [
        '在“转赠金蛋”里填对方的会员 ID 和数量。会员 ID 在 TA 的“个人资料”里。',
        'Enter their member ID and an amount under "Send gold eggs". Friends find their ID in their profile.',
      ],
      page: page('user/integral-transfer', '转赠金蛋', 'Send gold eggs'),
    },
    {
      place: 188,
      asked: ['怎么买金蛋？', 'How do I buy gold eggs?'],
      named: /(?:买|充值?).{0,2}金蛋|金蛋.{0,3}(?:充值|怎么买)|buy.{0,10}(?:eggs|points)/,
      answer: [
        '在“钱包”里点“充值”，选好数量付款，金蛋马上就到。',
        'Tap "Buy" in your wallet, choose an amount and pay. The eggs come at once.',
      ],
      page: page('user/wallet', '打开钱包', 'Open the wallet'),
    },
    {
      place: 190,
      asked: ['我的金蛋去哪了？', 'Where did my gold eggs go?'],
      named: /金蛋.{0,6}(?:少了|不见|没了|去哪|扣了)|eggs?.{0,12}(?:gone|disappear|\bgo\b)/,
      answer: ['每一笔进出都写在金蛋明细里。', 'The egg record lists all that came and went.'],
      page: page('user/integral', '金蛋明细', 'Egg record'),
    },
    {
      place: 200,
      asked: ['金蛋没有到账怎么办？', 'My gold eggs are missing'],
      named:
        /(?:金蛋|奖励).{0,6}(?:没有?[到收给发]|不到账|未到)|没(?:收到|到账).{0,4}(?:金蛋|奖励)|(?:eggs?|reward).{0,16}(?:missing|not arrive|didn't|haven't)|missing.{0,12}(?:eggs|reward)/,
      answer: [
        '有的任务要先审核，通过后自动到账。“待领取”里有的，点一下领取。仍然没有，请把任务名称告诉客服。',
        'Some tasks are checked first, and pay once they are approved. What stands under "To collect" waits for a tap. If it is still missing, tell our people the name of the task.',
      ],
      page: page('task/my-tasks', '我的任务', 'My tasks'),
    },
    {
      place: 210,
      asked: ['怎么得到金蛋？', 'How do I get gold eggs?'],
      named:
        /(?:怎么|哪里|多少|最快|更多).{0,6}(?:[赚挣攒]|得到?).{0,3}金蛋|[赚挣得]到?多少金蛋|金蛋.{0,3}(?:怎么|哪里|最快).{0,2}(?:[赚挣得]|来)|(?:earn|get).{0,8}(?:gold )?(?:eggs|points)/,
      unless: /没|兑换|refund|missing|back/,
      about: /金蛋|eggs|points/,
      answer: [
        '每天签到、做任务、玩小游戏、邀请好友，都有金蛋。任务页会写明每件事得多少枚。',
        'Check in every day, do tasks, play the mini games and invite friends. The task page says what each task brings.',
      ],
      page: page('tab-task/index', '去看任务', 'See the tasks'),
    },
    {
      place: 220,
      asked: ['我有多少金蛋？', 'How many gold eggs do I have?'],
      named:
        /[有剩].{0,3}(?:多少|几).{0,2}金蛋|金蛋.{0,3}(?:余额|还?[剩有]多少)|^(?:我的)?余额|how many.{0,12}(?:eggs|points).{0,12}(?:have|left)|^my balance|egg balance/,
      about: /金蛋|余额|eggs|balance/,
      answer: balance,
      page: page('user/wallet', '打开钱包', 'Open the wallet'),
    },
    {
      place: 230,
      asked: ['金蛋会过期吗？', 'Do gold eggs expire?'],
      named: /金蛋.{0,6}(?:过期|有效期|清零|失效)|(?:eggs|points).{0,12}expire|expire.{0,12}(?:eggs|points)/,
      answer: ['不会，金蛋一直能用。', 'No, you can use them at any time.'],
    },
    {
      place: 240,
      asked: ['金蛋是什么？', 'What are gold eggs?'],
      named:
        /金蛋(?:是什么|是啥|什么意思|值多少)|什么是金蛋|what (?:are|is) an? ?(?:gold )?(?:eggs?|points?)|what are (?:gold )?(?:eggs|points)/,
      about: /金蛋|eggs|points/,
      answer: [
        '金蛋是 Pembrik 的积分：签到、做任务能得，在“兑换”里换东西。100 枚抵 1 元。',
        'Gold eggs are the points of Pembrik. Check-ins and tasks bring them, and "Exchange" takes them. 100 are worth ¥1.',
      ],
    },
    {
      place: 570,
      asked: ['旧物怎么换金蛋？', 'How do I trade in old devices?'],
      named: /旧物|旧手机|以旧换|回收|trade.{0,4}in|old (?:phones?|devices?)|recycl/,
      answer: [
        '选好设备和成色，先看估价，会有人上门来取。检测以后，按检测的价格给金蛋。',
        'Choose your device and its condition for an estimate, and somebody picks it up. After the check you get your gold eggs, at the final price.',
      ],
      page: page('integral/integral-recycle/index', '旧物换金蛋', 'Trade in old devices'),
    },
    {
      place: 580,
      asked: ['怎么用金蛋租东西？', 'How do I rent with gold eggs?'],
      named: /租(?!车|房)|\brent(?:al)?\b/,
      answer: [
        '挑一件，用金蛋付租金和押金，还回来押金就退。',
        'Choose a thing and pay rent and deposit in gold eggs. The deposit comes back with the thing.',
      ],
      page: page('integral/integral-rental/index', '金蛋租物', 'Rent with gold eggs'),
    },
  ],
})
