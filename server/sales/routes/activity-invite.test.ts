import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { PLAIN_MEMBER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('counts a member for the first one who invited them', async () => {
  const activity = { activity_type: 'trial', activity_id: '7', channel: 'friend' }
  const member = server.logIn(PLAIN_MEMBER)
  const come = async (inviter_user_id: number) => [
    await member.post('/activity-invite/entry', { ...activity, inviter_user_id }),
    await member.post('/activity-invite/sync', { ...activity, inviter_user_id }),
  ]
  expect(await come(2)).toMatchObject([{ is_new: true }, { is_counted: true, invited_count: 1 }])
  expect(await come(2)).toMatchObject([{ is_new: false }, { is_counted: true, invited_count: 1 }])
  expect(await come(3)).toMatchObject([{ is_new: false }, { is_counted: false, invited_count: 0 }])
  // Two friends who open each other's links didn't both bring the other.
  expect(await server.logIn(2).post('/activity-invite/entry', { ...activity, inviter_user_id: PLAIN_MEMBER })).toEqual({ is_new: false })
  await expect(come(1)).rejects.toMatchObject({ message: '不能邀请自己' })
  await expect(come(999)).rejects.toMatchObject({ code: REFUSED.notThere })
  // Whoever has closed their account keeps no friend from those who invite them next.
  server.db.update('member', 2, { disabled_at: server.now() })
  expect(await come(3)).toMatchObject([{ is_new: true }, { is_counted: true, invited_count: 1 }])
  expect(await come(2)).toMatchObject([{ is_new: false }, { is_counted: false }])
})
