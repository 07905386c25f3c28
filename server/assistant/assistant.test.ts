// @vitest-environment node
import { existsSync } from 'node:fs'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { PLAIN_MEMBER } from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { allTopics, replyTo, waysFrom } from './assistant'
import { PEOPLE } from '../messages/assistant-topic'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

/**
 * One lowercase Latin letter is enough to give 1, the English half of an answer pair. Anything
 * else gives 0, so 'how do I' asks in English, while '？？？' asks in Chinese.
 */
const languageOf = (question: string) => (/[a-z]/.test(question) ? 1 : 0)
/**
 * Reads `server` only when it is called, because the variable stays unset until `beforeAll` has
 * finished.
 */
const ask = (question: string) => replyTo(question, { db: server.db, memberId: PLAIN_MEMBER }, languageOf(question))

it.each([
  ['我现在有多少金蛋？', /你现在有 [\d,]+ 枚/],
  ['How many eggs do I have', /You have [\d,]+ gold eggs/],
  ['我的快递到哪了', /订单/],
  ['我的伞到哪了', /订单/],
  ['where is my umbrella', /order/],
  ['有哪些任务的奖励没领', /任务|奖励/],
  ['为什么我的任务没通过', /申诉/],
  ['怎么换手机号', /新手机号/],
  ['change my phone number', /new number/],
  ['怎么签到', /每天签到/],
  ['签到断了怎么办', /补签/],
  ['帮我退款', /申请售后/],
  ['how do I get a refund?', /Return or refund/],
  ['收到的杯子是坏的', /退货或换货/],
  ['怎么提现', /钱包/],
  ['我是什么等级', /你现在是“.+”会员/],
  ['what level am I', /Your level is \w+/],
  ['where are my coupons', /My coupons/],
  ['实名认证怎么做', /身份证号/],
  ['红包没人领会退吗', /24 小时/],
  ['怎么注销账号', /撤回/],
  ['talk to a human', /Write to us/],
  ['turn off notifications', /switch/],
  ['积分会过期吗', /不会/],
  ['金蛋怎么赚最快', /每天签到/],
  ['how can I earn more eggs', /Check in every day/],
  ['积分是什么', /100 枚抵 1 元/],
  ['如何参与任务', /打开“任务”/],
  ['忘记密码', /短信验证码/],
  ['can I cancel my order?', /Until it is shipped/],
  ['收货地址怎么改', /不能改地址/],
  ['浏览任务为什么没有完成', /停留/],
  ['能切换成英文吗', /外观与语言/],
  ['晚上看界面太亮', /深色/],
  ['log out of my account', /"Log out"/],
  ['怎么取消预约', /预约排队/],
  ['年度报告在哪里看', /年度称号/],
  ['怎么参加骑行挑战', /报名/],
  ['how do I join a challenge', /sign up/],
  ['礼物没人收会退吗', /24 小时/],
])('answers %s', (question, reply) => {
  expect(ask(question)).toMatch(reply)
})

// The second column is the exact, ordered list of choices, or undefined where none are offered.
// '运费' stands in `UNTOLD`, so that question would stay unanswered even if it named a single topic.
it.each([
  ['退货运费谁出', ['怎么退货或换货？', '怎么退款？']],
  ['优惠券', ['我的优惠券在哪里？']],
  ['退货退款和取消订单', ['怎么退货或换货？', '怎么取消订单？', '怎么退款？']],
  ['my phone is broken', ['How do I change my phone number?']],
  ['明天会下雨吗', undefined],
  ['tell me a joke', undefined],
  ['？？？', undefined],
])('does not guess what is meant by %s', (question, choices) => {
  expect(ask(question)).toBe('')
  const language = languageOf(question)
  // With no topic understood, the page falls back to `PEOPLE`. Without choices the spread adds no
  // key at all.
  expect(waysFrom(question, language)).toEqual({ page: { url: PEOPLE.url, name: PEOPLE.name[language] }, ...(choices && { choices }) })
})

it('offers each topic by words that it understands, and leads to a page that is there', () => {
  for (const { asked: questionWords, named, page } of allTopics()) {
    // The position in `asked` is the language: 0 for Chinese, 1 for English.
    questionWords.forEach((question, language) => {
      // A topic's own question is matched word for word before any pattern is tried, so these two
      // checks would pass even with a broken `named`. That is why the pattern is tested separately
      // below.
      expect(ask(question), question).not.toBe('')
      expect(waysFrom(question, language as 0 | 1).page?.url, question).toBe(page?.url)
      // Also when somebody says a little more.
      expect(question.toLowerCase()).toMatch(named!)
    })
    // The path is relative to the folder the tests run in. Topics without a page are passed over.
    if (page) expect(existsSync(`src${page.url}.vue`), page.url).toBe(true)
  }
})
