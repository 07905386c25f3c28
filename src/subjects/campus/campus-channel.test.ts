import { expect, it, vi } from 'vitest'
import {
  buildCampusSharePath,
  CAMPUS_VISITOR_ID_KEY,
  resolveCampusChannelCode,
  withCampusChannelParams,
  type CampusShareKind,
} from './campus-channel'

it('sends what was asked for without empty values, and who asks', () => {
  const sent = withCampusChannelParams({ a: 'null', b: Number.NaN, c: 0, d: '', e: undefined })
  expect(sent).toEqual({ c: 0, d: '', visitor_id: expect.stringMatching(/^cv_[\da-z]+_[\da-z]{1,8}$/) as string, channel_code: '' })
  expect(withCampusChannelParams().visitor_id).toBe(sent.visitor_id)
  expect(withCampusChannelParams({ visitor_id: 'own' }).visitor_id).toBe('own')
})

it('keeps the code of an address for pages that are opened without one', () => {
  expect(resolveCampusChannelCode({ channel_code: 'spring&1' })).toBe('spring&1')
  expect([resolveCampusChannelCode({}), withCampusChannelParams().channel_code]).toEqual(['spring&1', 'spring&1'])
  expect(withCampusChannelParams({ channel_code: 'other' }).channel_code).toBe('other')

  const long = resolveCampusChannelCode({ channel_code: `${'a'.repeat(63)}🥚🥚` })
  expect(buildCampusSharePath('home', { channelCode: long })).toContain('a%F0%9F%A5%9A&')
})

it('gives a device that keeps nothing no number of its own', () => {
  uni.removeStorageSync(CAMPUS_VISITOR_ID_KEY)
  vi.mocked(uni.setStorageSync).mockImplementationOnce(() => {
    throw new Error('quota exceeded')
  })
  expect(withCampusChannelParams().visitor_id).toBe('cv_anonymous')
})

it.each<[CampusShareKind, number, string]>([
  ['brand', 7, 'brand-detail?id=7&partner_id=1&channel_code=a%26b&src=share'],
  ['brand', 0, 'partner-home?partner_id=1&channel_code=a%26b&src=share'],
  ['cases', 7, 'cases?partner_id=1&channel_code=a%26b&src=share'],
  ['claim', 3, 'gift-code?claim_id=3&partner_id=1&channel_code=a%26b&src=share'],
  ['home', 3, 'partner-home?partner_id=1&channel_code=a%26b&src=share'],
])('shares %s %i', (kind, id, path) =>
  expect(buildCampusSharePath(kind, { id, partnerId: 1, schoolId: 0, channelCode: 'a&b' })).toBe(`/pages/campus/${path}`),
)
