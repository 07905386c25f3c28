import { beforeEach, describe, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { saveSession, setMemoryToken } from '@/utils/auth'
import { renewSession } from '@/utils/auth/renewal'
import { requestClient } from '@/utils/request'
import {
  appendActivityInvite,
  appendInviteCode,
  buildActivityInviteQuery,
  buildShareMenu,
  captureActivityInvite,
  captureInviteCode,
  getInviteCode,
  reportActivityInvite,
  reportKeptActivityInvite,
} from '.'

beforeEach(() => setMemoryToken(''))

it('keeps the first code seen, and shares the member’s own', async () => {
  expect(appendInviteCode()).toBe('/pages/home/index')
  // Kept, it would keep the place of a real one.
  expect(captureInviteCode({ invite_code: 'A'.repeat(41) })).toBe('')
  expect(captureInviteCode({ invite_code: 'A' })).toBe('A')
  expect(captureInviteCode({ query: { invite_code: 'B&x=1' } })).toBe('B&x=1')
  expect([captureInviteCode({}), getInviteCode()]).toEqual(['A', 'A'])

  const menu = buildShareMenu({ path: '/pages/task/detail?id=1' })
  saveSession('a.b.c', { invite_code: 'ME & YOU' })
  expect(menu.onShareAppMessage()).toEqual({
    title: 'Pembrik，做任务赚金蛋兑好礼',
    path: '/pages/task/detail?id=1&invite_code=ME%20%26%20YOU',
    imageUrl: '',
  })
  expect(menu.onShareTimeline().query).toBe('invite_code=ME%20%26%20YOU')

  saveSession('a.b.c', { invite_code: 'ME' }, undefined, 'r')
  platform.api({ 'POST /auth/refresh-token': { token: 'new', user_info: { id: 1, invite_code: null } } })
  await renewSession()
  expect(getInviteCode()).toBe('ME')
})

describe('an activity that was shared', () => {
  const shared = { inviter: '12', atype: ' Seckill', aid: '99' }
  const read = { inviter: 12, activity_type: 'seckill', activity_id: '99', channel: 'friend' }

  it.each([
    ['in short names', shared, read],
    ['in a query text', { query: '?inviter=12&atype=Seckill&aid=99&channel=Timeline' }, { ...read, channel: 'timeline' }],
    [
      'in long names, which the page itself sets',
      { query: { inviter_id: 1, type: 'trial' }, inviter_user_id: 12, activity_type: 'seckill', id: 99 },
      read,
    ],
    ['by nobody', { ...shared, inviter: '0' }, undefined],
    ['by a half', { ...shared, inviter: 1.5 }, undefined],
    ['of a type that is none', { ...shared, atype: 'sec-kill' }, undefined],
    ['of too long a type', { ...shared, atype: 'a'.repeat(51) }, undefined],
    ['with a path as id', { ...shared, aid: 'a/b' }, undefined],
    ['with an empty name before a good one', { ...shared, activity_id: '' }, undefined],
  ])('%s', (_, options, expected) => {
    const context = captureActivityInvite(options)
    expect(context && { ...context, captured_at: undefined }).toEqual(expected && { ...expected, captured_at: undefined })
    expect(platform.storage.get('activity_invite_context')).toEqual(context)
  })

  it('names the member, even when only the token does', () => {
    expect(appendActivityInvite('/pages/a?b=1', { activityType: 'Trial', activityId: 7, channel: 'Timeline' })).toBe(
      '/pages/a?b=1&atype=trial&aid=7',
    )
    setMemoryToken(`x.${btoa('{"user_id":31,"name":"??>"}').replaceAll('/', '_').replaceAll('+', '-').replaceAll('=', '')}.z`)
    expect(buildActivityInviteQuery({ activityType: 'trial', activityId: 'a:1' })).toBe('inviter=31&atype=trial&aid=a%3A1&channel=friend')
  })

  it('counts for each of several that a visitor was invited to', async () => {
    const request = vi.spyOn(requestClient, 'request').mockResolvedValue({ count: 1 })
    for (const aid of ['1', '2', '1']) await reportActivityInvite({ ...shared, aid })
    setMemoryToken('a.b.c')
    await reportKeptActivityInvite()
    await reportKeptActivityInvite()
    const toldInvites = request.mock.calls.filter(([{ url }]) => url === '/activity-invite/entry').map(([{ data }]) => data)
    expect(toldInvites).toMatchObject([{ activity_id: '2' }, { activity_id: '1' }])
  })

  it('is reported for a member only, and in order', async () => {
    const request = vi.spyOn(requestClient, 'request').mockResolvedValue({ count: 1 })
    expect(await reportActivityInvite(shared)).toBeUndefined()
    expect(request).not.toHaveBeenCalled()
    expect(platform.storage.has('activity_invite_context')).toBe(true)

    setMemoryToken('a.b.c')
    // Whoever was a guest is told of after the login, and once.
    expect(await reportKeptActivityInvite()).toEqual({ count: 1 })
    expect(await reportKeptActivityInvite()).toBeUndefined()
    // The page that the link opens tells of it too.
    expect(await reportActivityInvite(shared)).toEqual({ count: 1 })
    expect(platform.storage.has('activity_invite_context')).toBe(false)
    request.mockRejectedValueOnce(new Error('refused'))
    expect(await reportActivityInvite({ ...shared, aid: '100' })).toBeUndefined()
    expect(request.mock.calls.map(([{ url }]) => url)).toEqual([
      '/activity-invite/entry',
      '/activity-invite/sync',
      '/activity-invite/entry',
    ])
    expect(request.mock.calls[0]![0].data).toEqual({ inviter_user_id: 12, activity_type: 'seckill', activity_id: '99', channel: 'friend' })
  })
})
