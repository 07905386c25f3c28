import { expect, it } from 'vitest'
import { accountOf } from './account'

it.each([
  [
    { available_integral: 900, balance: 30, expiring_points: '1,500' },
    { balance: 900, expiring: 1500 },
  ],
  [{ data: { balance: '680', frozen_integral: null } }, { balance: 680, frozen: undefined }],
  [
    { points: 0, total_earned: 5 },
    { balance: 0, earned: 5 },
  ],
  [2680, { balance: 2680 }],
  [{}, { balance: undefined }],
  [null, { balance: undefined }],
])('reads the account %j', (answer, account) => expect(accountOf(answer)).toMatchObject(account))
