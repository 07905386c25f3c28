import { expect, it } from 'vitest'
import { siteRoot } from '@/utils/server-address'
import '../texts-voucher'
import { receiptImage, receiptRow, refusalText, rewardNote } from './receipt'

it('reads a row, whatever became of it', () => {
  const looks = [1, 4, 3, 0, 2, undefined].map((status) => receiptRow({ status }).tone)
  expect(looks).toEqual(['is-good', 'is-good', 'is-bad', 'is-warn', 'is-warn', 'is-warn'])
  expect(receiptRow({ amount: 0 }).amount).toBe('--')
  expect(['../../uploads/a.jpg', 'uploads/a.jpg', 'http://x.cn/a.jpg', ''].map(receiptImage)).toEqual([
    `${siteRoot}/uploads/a.jpg`,
    `${siteRoot}/uploads/a.jpg`,
    'https://x.cn/a.jpg',
    '',
  ])
})

it('explains the reward, and tells of a bonus only where there was one', () => {
  expect(rewardNote({ granted: 15, isFirst: true })).toBe('基础返蛋 8 金蛋，首单双倍再奖励 7 金蛋')
  expect(rewardNote({ granted: 15, isFirst: false })).not.toContain('双倍')
  expect(refusalText('这张小票已提交过')).not.toBe('这张小票已提交过')
})
