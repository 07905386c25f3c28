/**
 * Answers what members ask about Pembrik by simple rules: what a topic's own words name, what the help page asks, and what is
 * true of them at this moment. It never guesses: where it is not sure, it offers the questions that may be meant.
 */
import type { AiWays } from '@/api/modules/ai-tools'
import type { TextPair } from '@/utils/i18n'
import { ORDER } from '../../src/api/codes/order'
import { TASK_STATUS } from '../../src/api/codes/task'
import { HELP } from '../../src/utils/help'
import type { Database } from '../family'
import { PEOPLE, TOPICS, UNTOLD, type Topic } from './assistant-topics'
import { balanceOf } from '../eggs/ledger'
import { levelOf, LEVELS } from '../eggs/levels'
import { memberById } from '../members/members'
import { orderStatusText } from '../orders/order-record'
import type { Order } from '../orders/orders'
import { inEnglish } from '../translation'
import { LISTED, nameOf, wholeOrder } from '../orders/whole-orders'

interface Asker {
  db: Database
  memberId: number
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

function level({ db, memberId }: Asker): TextPair {
  const { growth } = memberById(db, memberId)
  const { level, name } = levelOf(growth)
  const next = LEVELS.find(({ minGrowth }) => minGrowth > growth)
  const left = next && count(next.minGrowth - growth)
  return [
    `你现在是 ${level} 级“${name}”。${next ? `再得 ${left} 点成长值，就到“${next.name}”。签到、做任务、玩小游戏和兑换都会涨。` : '已经是最高一级。'}`,
    `You are at level ${level}, ${inEnglish(name)}. ${next ? `${left} more growth points lead to ${inEnglish(next.name)}. Check-ins, tasks, mini games and exchanges bring them.` : 'There is none above it.'}`,
  ]
}

const FACTS = { eggs, tasks, orders, level }

const SAME: [RegExp, string][] = [
  [/如何|怎样|咋/g, '怎么'],
  [/参与/g, '参加'],
  [/积分/g, '金蛋'],
  [/’/g, "'"],
  [/[\s?？!！。.~～]+$/g, ''],
]
const usual = (question: string) => SAME.reduce((words, [other, one]) => words.replace(other, one), question.trim().toLowerCase())

const isNamed = ({ named, unless }: Topic, question: string) => !!named?.test(question) && !unless?.test(question)

/** What the help page asks, too, where no topic answers it already. */
const KNOWN: Topic[] = [
  ...TOPICS,
  ...HELP.flatMap(({ questions }) => questions.map(({ q, a }): Topic => ({ asked: q, answer: a }))).filter(
    ({ asked }) => !TOPICS.some((topic) => asked.some((question) => isNamed(topic, usual(question)))),
  ),
]

const EMPTY_WORDS = new Set(
  'a an the i me my do does did how is are was what which of for to in on it and or can could please you your'.split(' '),
)

/** English words without their plural, Chinese in pairs of characters. */
function partsOf(question: string): Set<string> {
  const english = (question.match(/[a-z]+/g) ?? []).filter((word) => !EMPTY_WORDS.has(word)).map((word) => word.replace(/(?<=..)s$/, ''))
  const chinese = (question.match(/\p{Script=Han}+/gu) ?? []).flatMap((run) => {
    const signs = Array.from(run)
    return signs.slice(1).map((sign, index) => signs[index]! + sign)
  })
  return new Set([...english, ...chinese])
}

/** The share of their parts that two questions have in common. */
function likeness(one: Set<string>, other: Set<string>): number {
  const shared = [...one].filter((part) => other.has(part)).length
  return shared / (one.size + other.size - shared || 1)
}

/** Nearly the same words. */
const SAME_QUESTION = 0.6
const MOST_OFFERED = 3

/** The one topic that is meant, or those that may be. */
function understood(question: string): { topic?: Topic; near: Topic[] } {
  const text = usual(question)
  const same = KNOWN.find(({ asked }) => asked.some((words) => usual(words) === text))
  if (same) return { topic: same, near: [] }
  const named = TOPICS.filter((topic) => isNamed(topic, text))
  if (named.length === 1 && !UNTOLD.test(text)) return { topic: named[0], near: [] }
  if (!named.length) {
    const parts = partsOf(text)
    const likest = KNOWN.map((topic) => ({ topic, like: Math.max(...topic.asked.map((words) => likeness(parts, partsOf(usual(words))))) }))
      .sort((one, other) => other.like - one.like)
      .find(({ like }) => like >= SAME_QUESTION)
    if (likest) return { topic: likest.topic, near: [] }
  }
  const near = new Set([...named, ...TOPICS.filter(({ about }) => about?.test(text))])
  return { near: [...near].slice(0, MOST_OFFERED) }
}

/** Empty for what it does not know. */
export function replyTo(question: string, asker: Asker, language: 0 | 1): string {
  const { answer } = understood(question).topic ?? {}
  return answer ? (typeof answer === 'string' ? FACTS[answer](asker) : answer)[language] : ''
}

/** Where an answer leads: to the page where it is done; without one, to what may be meant and to our people. */
export function waysFrom(question: string, language: 0 | 1): AiWays {
  const { topic, near } = understood(question)
  const page = topic ? topic.page : PEOPLE
  return {
    ...(page && { page: { url: page.url, name: page.name[language] } }),
    ...(near.length && { choices: near.map(({ asked }) => asked[language]) }),
  }
}
