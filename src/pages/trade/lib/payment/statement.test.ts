import { expect, it } from 'vitest'
import { statementRow } from './statement'

it.each([
  [{ amount: 5 }, true, '+5'],
  [{ type: 'income', amount: -5 }, true, '+5'],
  [{ type: 'expense', amount: 5 }, false, '−5'],
  [{ type: 'signin', amount: 10, balance_after: 0 }, true, '+10', '0'],
  [{ type: 'exchange', amount: 0, change_amount: -1680 }, false, '−1,680'],
])('reads the direction of %j', (row, income, amount, balance = '') => {
  expect(statementRow(row)).toMatchObject({ income, amount, balance })
})
