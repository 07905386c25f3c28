// @vitest-environment node
import { expect, it } from 'vitest'
import { checked, polished, rated, titleFor } from './writing-help'

it.each([
  ['今天  天气很好,出门走走!!', '今天天气很好，出门走走！'],
  ['骑了10公里,  see you 明天', '骑了 10 公里，see you 明天'],
  ['回家了 :) 明天见', '回家了 :) 明天见'],
  ['Hello, world! It costs 3.5 yuan', 'Hello, world! It costs 3.5 yuan'],
  ['一\n\n\n\n二 \n', '一\n\n二'],
])('tidies %j', (text, tidy) => {
  expect(polished(text)).toBe(tidy)
})

it('finds a title in the first sentence, and never half a word', () => {
  expect(titleFor(' 小河直街有一棵枇杷树。门很小。')).toBe('小河直街有一棵枇杷树')
  expect(titleFor(`${'走'.repeat(20)}，${'看'.repeat(20)}`)).toBe('走'.repeat(20))
  expect(titleFor('字'.repeat(50))).toHaveLength(30)
})

it('rates a whole text above a short one, and both above an advertisement', () => {
  const whole = `${'今天走了很远的路，看见了桥和船。'.repeat(8)}\n${'晚上回来煮了面。'.repeat(4)}`
  const scores = [whole, '天气不错', '加微信13800000000，稳赚'].map((text) => rated(text).total_score)
  expect(scores).toEqual([...scores].sort((one, other) => other - one))
  expect(scores[0]).toBeLessThanOrEqual(100)
})

it.each([
  ['今天走了很远的路，看见了桥和船。订单号 20260501123', 'low', []],
  ['想买的加微信 13800000000', 'medium', ['contact']],
  ['稳赚不赔，看 https://a.example/x', 'high', ['fraud', 'link']],
  ['我的身份证 33010619900101123X', 'high', ['private']],
  ['加我微信 tea_8899，包治百病', 'high', ['fraud', 'contact']],
  ['V信：tea8899 私聊优惠', 'medium', ['contact']],
  ['薇信 tea8899', 'medium', ['contact']],
  ['好茶➕V abc12345', 'medium', ['contact']],
  ['都在 www.abc.shop', 'medium', ['link']],
  ['我的电话是一三八一二三四五六七八', 'medium', ['contact']],
  ['tea.example.cn/buy 点这里领钱', 'medium', ['link']],
  ['你就是个白痴', 'high', ['insult']],
  ['Guaranteed profit, add me on WeChat', 'high', ['fraud', 'contact']],
  ['You idiot, see tea.shop/buy', 'high', ['insult', 'link']],
])('finds in %j a %s risk', (text, risk, kinds) => {
  const { points, ...verdict } = checked(text)
  expect(verdict).toEqual({ risk, passed: risk !== 'high' })
  expect(points.filter(({ found }) => found.length).map(({ kind }) => kind)).toEqual(kinds)
})

it.each([
  '可以用微信支付，加一份芋圆只要 3.5 元。妈妈的菜最好吃',
  '旧瓶子废物利用，做了一盏灯。垃圾分类别忘了',
  '我和朋友在微信群里约好 2026-05-01 10:30 出发，一共 13 个人',
  '这个月还完贷款，老板把杯子包好了，治好了我的选择困难',
  'Good tea.Shop again next week! It took 1.5 hours, version 2.0.1',
  '小店保本微利，复制按 Ctrl+V',
  '加我一个！第 1386 号，走了 12000 步',
])('finds nothing in %j', (text) => {
  expect(checked(text).points.flatMap(({ found }) => found)).toEqual([])
})
