import { beforeEach, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { callHook, openModel } from '@tests/open-page'
import { platform, fail } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { matchCouple } from '@/game-kit/rules/couple-match'
import { readClaim } from './claim'
import { useCoupleMatch } from './useCoupleMatch'
import './texts'

beforeEach(() => setActivePinia(createPinia()))

it.each([
  [{ data: { rewarded: true, invitee_reward: 20, inviter_reward: 30 } }, 'rewarded', '邀请成功！你获得 20 金蛋，好友获得 30 金蛋'],
  [{ rewarded: false }, 'already', '你已参与过这次邀请'],
  [{ rewarded: false, capped: true }, 'capped', '今日邀请奖励已达上限，明天再来'],
  [{ capped: 1 }, 'failed', '邀请已失效或过期'],
])('reads the claim %j', (answer, type, text) => {
  expect(readClaim(answer)).toMatchObject({ type, text })
})

it('matches the same two always alike', () => {
  expect(matchCouple('小满', ' 阿树')).toEqual(matchCouple('阿树', '小满'))
})

it('offers a visitor the login, then claims once, and tells a member nothing again', async () => {
  platform.api({ 'POST /game/invite/claim': { rewarded: true, invitee_reward: 5, inviter_reward: 5 } })
  const claims = () => platform.requests.filter(({ path }) => path.includes('/claim')).length
  const page = await openModel(useCoupleMatch, { invite_code: 'EGG002' })
  expect([page.model.claim.value?.type, claims()]).toEqual(['login', 0])

  saveSession('token', { id: 7, invite_code: 'EGG007' })
  await callHook(page.page, 'show')
  await vi.waitFor(() => expect(page.model.claim.value?.type).toBe('rewarded'))
  const again = await openModel(useCoupleMatch, { invite_code: 'EGG002' })
  const ownInvite = await openModel(useCoupleMatch, { invite_code: 'EGG007' })
  const later = await openModel(useCoupleMatch)
  expect([again, ownInvite, later].map(({ model }) => model.claim.value)).toEqual([undefined, undefined, undefined])
  expect(claims()).toBe(1)
})

it('claims the invitation that first led to the app, and says nothing where there is none', async () => {
  saveSession('token', { id: 7 })
  platform.storage.set('invite_code', 'EGG004')
  platform.api({ 'POST /game/invite/claim': fail(404, '没有找到这个邀请码') })
  const refused = await openModel(useCoupleMatch)
  await vi.waitFor(() => expect(platform.storage.get('couple_match_invite')).toBe('7:EGG004'))
  expect(refused.model.claim.value).toBeUndefined()
  platform.storage.set('invite_code', 'EGG005')
  platform.api({ 'POST /game/invite/claim': { rewarded: true, invitee_reward: 5, inviter_reward: 5 } })
  const { model } = await openModel(useCoupleMatch)
  await vi.waitFor(() => expect(model.claim.value?.type).toBe('rewarded'))
})

it('calls no invitation over because no server answers', async () => {
  saveSession('token', { id: 7 })
  platform.api({ 'POST /game/invite/claim': fail(503, '', 503) })
  const { model } = await openModel(useCoupleMatch, { invite_code: 'EGG003' })
  await vi.waitFor(() => expect(model.claim.value?.type).toBe('unsent'))
  platform.api({ 'POST /game/invite/claim': { rewarded: true, invitee_reward: 5, inviter_reward: 5 } })
  await model.claimAgain()
  expect(model.claim.value?.type).toBe('rewarded')
})
