import { expect, it } from 'vitest'
import { getSharedPage, setPageShare, sharePage, shareTimeline } from './payload'

it('gives moments what the page in front can read, also when friends get another page', async () => {
  await uni.navigateTo({ url: '/pages/campus/benefit-detail?benefit_id=4&brand_id=13' })
  const share = (path: string) => setPageShare(() => ({ title: '', path, imageUrl: '' }))

  share('/pages/campus/brand-detail?id=13')
  expect([sharePage().path, shareTimeline().query]).toEqual(['/pages/campus/brand-detail?id=13', 'benefit_id=4&brand_id=13'])
  share('/pages/campus/benefit-detail?benefit_id=4&src=share')
  expect(shareTimeline().query).toBe('benefit_id=4&src=share')
  share('/pages/home/index?invite_code=OWN')
  expect(shareTimeline().query).toBe('benefit_id=4&brand_id=13&invite_code=OWN')
  setPageShare(() => ({ title: '', path: '/pages/home/index', imageUrl: '', moments: 'token=T1' }))
  expect(shareTimeline().query).toBe('token=T1')
})

it.each(['?invite_code=A1&id=21', '?id=21&invite_code=A1&inviter=3', '?sales_key=b2&id=21'])(
  'lets whoever came by %s invite to the same page themselves',
  async (query) => {
    await uni.navigateTo({ url: `/pages/marketing/group-buy/detail${query}` })
    expect(getSharedPage()).toBe('/pages/marketing/group-buy/detail?id=21')
  },
)

it.each([
  ['/pages/daren/earnings', '/pages/user/daren/index'],
  ['/pages/integral/integral-rental/my', '/pages/integral/integral-rental/index'],
  ['/pages/user/wallet', '/pages/home/index'],
])("leads friends from %s, which is its member's own, to %s, which is open to all", async (url, door) => {
  await uni.navigateTo({ url })
  expect(getSharedPage()).toBe(door)
})
