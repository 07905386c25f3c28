import { expect, it } from 'vitest'
import { setPageShare, sharePage, shareTimeline } from './payload'

it('gives moments what the page in front can read, also when friends get another page', async () => {
  await uni.navigateTo({ url: '/pages/campus/benefit-detail?benefit_id=4&brand_id=13' })
  const share = (path: string) => setPageShare(() => ({ title: '', path, imageUrl: '' }))

  share('/pages/campus/brand-detail?id=13')
  expect([sharePage().path, shareTimeline().query]).toEqual(['/pages/campus/brand-detail?id=13', 'benefit_id=4&brand_id=13'])
  share('/pages/campus/benefit-detail?benefit_id=4&src=share')
  expect(shareTimeline().query).toBe('benefit_id=4&src=share')
})
