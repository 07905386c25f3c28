import { expect, it } from 'vitest'
import { allowanceOf, amountProblem, arrivalText, rangeText, readAmount, readRules } from './withdraw-rules'

it.each([
  [{ data: { withdraw_enabled: 0 } }, { withdraw_enabled: 0 }],
  [{ rules: { min_integral: 1 } }, { rules: { min_integral: 1 } }],
  [{ data: [] }, undefined],
  [null, undefined],
])('finds the rules in %j', (answer, rules) => expect(readRules(answer)).toEqual(rules))

it('reads amounts however they are written', () => {
  expect(['1,000', '12,345,678', '150.9', ' +7 枚', '1,5', 'abc'].map(readAmount)).toEqual([1000, 12_345_678, 150, 7, 1, NaN])
})

it('reckons what is left from whatever the server names', () => {
  expect(amountProblem(150, allowanceOf({}), Infinity)).toBeUndefined()
  expect(allowanceOf(undefined, 9)).toMatchObject({ isEnabled: false, isForLevel: true, withdrawable: 9, todayLeft: 0 })
  expect(
    allowanceOf({ today_left: -1, withdrawable_integral: null, available_integral: 80, rules: { daily_limit: 500 } }, 9),
  ).toMatchObject({
    todayLeft: 500,
    withdrawable: 80,
  })
})

it('says first what stands in the way of an amount', () => {
  const rules = allowanceOf({
    withdrawable_integral: 1000,
    month_limit_integral: 500,
    month_withdrawn: 450,
    rules: { min_integral: 10, month_limit_integral: 300 },
  })
  const problems = [0, 9, 60, 50].map((amount) => amountProblem(amount, rules, 40))
  expect(problems).toEqual(['请填大于 0 的整数', '每次至少提现 10 枚', '超过这个月的提现额度了', '金蛋不够'])
  expect([amountProblem(50, rules, 50), rangeText(rules)]).toEqual([undefined, '10 枚起'])
})

it.each([
  [{ arrival_desc: '次日', pay_channel: '微信' }, '次日（微信）（非即时到账）'],
  [{ arrival_desc: '次日，非即时到账' }, '次日，非即时到账'],
  [{}, '—（非即时到账）'],
])('says when the money of %j arrives', (rules, text) => expect(arrivalText({ rules })).toBe(text))
