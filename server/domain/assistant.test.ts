// @vitest-environment node
import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'
import { replyTo } from './assistant'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it.each([
  ['我现在有多少金蛋？', /你现在有 [\d,]+ 枚/],
  ['How many eggs do I have', /You have [\d,]+ gold eggs/],
  ['我的快递到哪了', /订单/],
  ['有哪些任务的奖励没领', /任务|奖励/],
  ['怎么修改资料', /个人资料/],
  ['积分是什么', /100 枚抵 1 元/],
  ['如何参与任务', /打开“任务”/],
  ['忘记密码', /短信验证码/],
  ['商品怎么兑换', /打开“兑换”/],
  ['怎么领取任务金蛋', /待领取/],
  ['金蛋没到账', /客服/],
  ['can I cancel my order?', /Until it is shipped/],
  ['下单了还能取消吗', /都会退回/],
  ['今天天气怎么样', /^$/],
  ['tell me a joke', /^$/],
  ['？？？', /^$/],
])('answers %s', (question, reply) => {
  expect(replyTo(question, { db: server.db, memberId: 1 }, /[a-z]/.test(question) ? 1 : 0)).toMatch(reply)
})
