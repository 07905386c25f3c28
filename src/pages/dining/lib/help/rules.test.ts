import { expect, it } from 'vitest'
import '../texts-help'
import { groupMealProblem, storeVisitProblem } from './rules'

const meal = { contact_name: '小满', contact_phone: ' 13900001111 ', party_size: '6', meal_date: '2026-05-02' }
it.each([
  [{}, ''],
  [{ party_size: '5' }, '团餐至少 6 人'],
  [{ party_size: '' }, '团餐至少 6 人'],
  [{ contact_phone: '23900001111' }, '请填写正确的手机号'],
  [{ contact_phone: '1390000111', party_size: '' }, '请填写正确的手机号'],
  [{ contact_name: ' ' }, '请填写联系人'],
])('says what a group meal with %j lacks', (change, words) => expect(groupMealProblem(11, { ...meal, ...change })).toBe(words))

it('wants a shop first, and a plan of ten characters', () => {
  const visit = { ...meal, account_name: '小满吃茶', content_plan: '  拍一条后院喝茶短片  ' }
  expect(storeVisitProblem(11, visit)).toBe('内容计划至少 10 个字')
  expect(storeVisitProblem(11, { ...visit, content_plan: '拍一条后院喝茶的短片' })).toBe('')
  expect([groupMealProblem(0, meal), storeVisitProblem(0, visit)]).toEqual(['请从门店页进入后再提交', '请从门店页进入后再报名'])
})
