/**
 * Answers what members ask about Pembrik by simple rules: from the questions of the help page, and from what is true of them
 * at this moment. What it does not know it leaves unanswered.
 */
import type { TextPair } from '@/utils/i18n'
import { ORDER, TASK_STATUS } from '../../src/api/codes'
import { HELP } from '../../src/pages/user/lib/help'
import type { Database } from '../family'
import { balanceOf } from './ledger'
import { orderStatusText } from './order-record'
import type { Order } from './orders'
import { inEnglish } from '../translation'
import { LISTED, nameOf, wholeOrder } from './whole-orders'

interface Asker {
  db: Database
  memberId: number
}
interface Topic {
  /** Ways to ask for it. */
  asked: string[]
  answer: TextPair | ((asker: Asker) => TextPair)
}

const count = (amount: number) => amount.toLocaleString('en-US')
const MOST_NAMED = 3

const eggs = ({ db, memberId }: Asker): TextPair => {
  const n = balanceOf(db, memberId)
  return [`你现在有 ${count(n)} 枚金蛋。`, `You have ${count(n)} gold ${n === 1 ? 'egg' : 'eggs'}.`]
}

function tasks({ db, memberId }: Asker): TextPair {
  const rows = db.all<{ title: string; reward: number; status: number }>(
    `SELECT t.title, t.reward, p.status FROM participation p JOIN task t ON t.id = p.task_id
    WHERE p.member_id = :memberId AND p.status IN (${TASK_STATUS.joined}, ${TASK_STATUS.claimable}) ORDER BY p.changed_at DESC`,
    { memberId },
  )
  const [done, open] = [TASK_STATUS.claimable, TASK_STATUS.joined].map((status) => rows.filter((row) => row.status === status))
  if (!rows.length) return ['你手上没有任务。打开“任务”，挑一个就能开始。', 'You have no tasks right now. Open "Tasks" and choose one.']
  const names = (list: typeof rows, language: 0 | 1) =>
    list
      .slice(0, MOST_NAMED)
      .map(({ title }) => (language ? `"${inEnglish(title)}"` : `“${title}”`))
      .join(language ? ', ' : '、')
  return [
    [
      done!.length && `${done!.length} 个奖励等你领取：${names(done!, 0)}。`,
      open!.length && `${open!.length} 个任务在进行：${names(open!, 0)}。`,
    ]
      .filter(Boolean)
      .join('\n'),
    [
      done!.length && `To collect: ${names(done!, 1)} (${done!.length}).`,
      open!.length && `Under way: ${names(open!, 1)} (${open!.length}).`,
    ]
      .filter(Boolean)
      .join('\n'),
  ]
}

function orders({ db, memberId }: Asker): TextPair {
  const rows = db.all<Order>(
    `SELECT * FROM purchase WHERE ${LISTED} AND status IN (${[ORDER.unpaid, ORDER.paid, ORDER.shipped, ORDER.refunding].join()})
    ORDER BY created_at DESC, id DESC LIMIT ${MOST_NAMED}`,
    { memberId },
  )
  if (!rows.length) return ['你没有进行中的订单。以前的都在“我的订单”里。', 'No order is under way. Earlier ones are under "My orders".']
  const named = rows.map((order) => ({ name: nameOf(wholeOrder(db, order)), status: orderStatusText(order) }))
  return [
    ['你最近的订单：', ...named.map(({ name, status }) => `· ${name}：${status}`)].join('\n'),
    ['Your latest orders:', ...named.map(({ name, status }) => `· ${inEnglish(name)}: ${inEnglish(status).toLowerCase()}`)].join('\n'),
  ]
}

const TOPICS: Topic[] = [
  { asked: ['我有多少金蛋', '我的金蛋余额', '还剩几枚金蛋', 'how many gold eggs do I have', 'my balance'], answer: eggs },
  { asked: ['我的任务', '我的任务做到哪了', '有奖励没领吗', 'my tasks', 'which rewards are waiting'], answer: tasks },
  { asked: ['我的订单', '订单到哪了', '快递到哪了', '什么时候发货', 'my orders', 'where is my parcel', 'delivery'], answer: orders },
  {
    asked: ['怎么修改个人资料', '改头像', '改昵称', 'how do I edit my profile', 'change my photo', 'change my name'],
    answer: [
      '打开“我的”里的“设置”，点“个人资料”，就能改头像、昵称和生日。',
      'Open "Settings" under "Me", then "Profile": photo, name and birthday are there.',
    ],
  },
  {
    asked: ['金蛋是什么', '什么是金蛋', 'what are gold eggs', 'what are points'],
    answer: [
      '金蛋是 Pembrik 的积分：签到、做任务能得，在“兑换”里换东西。100 枚抵 1 元。',
      'Gold eggs are the points of Pembrik. Check-ins and tasks bring them, and "Exchange" takes them. 100 are worth ¥1.',
    ],
  },
  {
    asked: ['怎么参加任务', '怎么做任务', 'how do I join a task', 'how do tasks work'],
    answer: [
      '打开“任务”，挑一个点进去领取，照着步骤做完，再回来提交或核验。',
      'Open "Tasks", choose one and join it. Follow its steps, then come back to hand it in.',
    ],
  },
  {
    asked: ['忘记密码怎么办', '密码忘了', '找回密码', 'I forgot my password', 'reset password'],
    answer: [
      '登录时换成短信验证码，不用密码。进来以后，在“设置”的账号安全里设一个新的。',
      'Log in with a code by SMS instead. Then set a new password in "Settings", under account security.',
    ],
  },
  {
    asked: ['怎么兑换商品', '怎么换东西', 'how do I exchange gold eggs for goods', 'how do I redeem'],
    answer: [
      '打开“兑换”，挑好商品，选规格和地址，确认后就会扣金蛋。还没有发货都能取消，金蛋全数退回。',
      'Open "Exchange", choose a product, its variant and your address, and confirm. Until it is shipped you can cancel and get every egg back.',
    ],
  },
  {
    asked: ['怎么领取任务奖励', '任务的金蛋怎么领', 'how do I collect the reward of a task', 'claim task points'],
    answer: [
      '任务通过后，到“我的任务”的“待领取”里点一下领取。有的任务会自动到账。',
      'Once a task is approved, collect its eggs under "To collect" in "My tasks". Some arrive by themselves.',
    ],
  },
  ...HELP.flatMap(({ questions }) => questions.map(({ q, a }): Topic => ({ asked: [...q], answer: a }))),
]

const EMPTY_WORDS = new Set(
  'a an the i me my do does did how is are was what which of for to in on it and or can could please you your'.split(' '),
)

const SAME: [RegExp, string][] = [
  [/如何|怎样|咋/g, '怎么'],
  [/参与/g, '参加'],
  [/积分/g, '金蛋'],
]

/** English words without their plural, Chinese in pairs of characters. */
function partsOf(given: string): Set<string> {
  const text = SAME.reduce((words, [other, usual]) => words.replace(other, usual), given)
  const english = (text.toLowerCase().match(/[a-z]+/g) ?? [])
    .filter((word) => !EMPTY_WORDS.has(word))
    .map((word) => word.replace(/(?<=..)s$/, ''))
  const chinese = (text.match(/\p{Script=Han}+/gu) ?? []).flatMap((run) => {
    const signs = Array.from(run)
    return signs.slice(1).map((sign, index) => signs[index]! + sign)
  })
  return new Set([...english, ...chinese])
}

const WAYS = TOPICS.flatMap(({ asked, answer }) => asked.map((text) => ({ parts: partsOf(text), answer })))
/** What stands in every question says little. */
const weightOf = (part: string) => Math.log(1 + WAYS.length / (1 + WAYS.filter(({ parts }) => parts.has(part)).length))
const weights = new Map([...new Set(WAYS.flatMap(({ parts }) => [...parts]))].map((part) => [part, weightOf(part)]))
const RARE = Math.log(1 + WAYS.length)
const sumOf = (parts: Iterable<string>) => [...parts].reduce((sum, part) => sum + (weights.get(part) ?? RARE / 2), 0)

const ALIKE = 0.34

/** Empty for what it does not know. */
export function replyTo(question: string, asker: Asker, language: 0 | 1): string {
  const parts = partsOf(question)
  const whole = sumOf(parts)
  let best: { likeness: number; answer?: Topic['answer'] } = { likeness: ALIKE }
  for (const way of WAYS) {
    const shared = sumOf([...parts].filter((part) => way.parts.has(part)))
    const likeness = shared / Math.sqrt(whole * sumOf(way.parts) || 1)
    if (likeness > best.likeness) best = { likeness, answer: way.answer }
  }
  const { answer } = best
  return answer ? (typeof answer === 'function' ? answer(asker) : answer)[language] : ''
}
