import { expect, it } from 'vitest'
import { shopReview } from './shop-review'

it.each([
  { user_name: '许', score: 4, comment: '好[:pembrik_0:]', images: [{ url: 'https://x.cn/a.png' }] },
  { user: { nickname: '许' }, rating: 4, content: '好😀', images: ['https://x.cn/a.png'] },
])('reads the same review from %j', (record) => {
  expect(shopReview(record)).toMatchObject({ name: '许', stars: 4, content: '好😀', images: ['https://x.cn/a.png'], tags: [], reply: '' })
})
