import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { rememberMember } from '../../members/former-logins'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const claim = (memberId: number, invite_code: string) =>
  server.logIn(memberId).post('/game/invite/claim', { invite_code, game_key: 'couple_match' })
const codeOf = (memberId: number) => server.db.value<string>('SELECT invite_code FROM member WHERE id = :memberId', { memberId })!
const eggs = (memberId: number) =>
  server
    .logIn(memberId)
    .get('/integral/account')
    .then(({ available_integral }) => available_integral)

it('pays two who meet in a game, once, and only so many a day', async () => {
  const before = await Promise.all([eggs(2), eggs(12)])
  expect(await claim(12, codeOf(2))).toMatchObject({ rewarded: true, inviter_reward: 5, invitee_reward: 5 })
  expect(await Promise.all([eggs(2), eggs(12)])).toEqual(before.map((balance) => balance + 5))
  expect(await claim(12, codeOf(2))).toMatchObject({ already: true })
  expect(await claim(2, codeOf(12))).toMatchObject({ already: true })
  expect(await claim(12, codeOf(3))).toMatchObject({ capped: true })
  await expect(claim(12, codeOf(12))).rejects.toMatchObject({ code: REFUSED.badRequest })
  await expect(claim(12, 'NOBODY')).rejects.toMatchObject({ code: REFUSED.notThere })

  for (const guest of [3, 4, 5, 6]) expect(await claim(guest, codeOf(2))).toMatchObject({ rewarded: true })
  expect(await claim(7, codeOf(2))).toMatchObject({ capped: true })
  server.pass(86_400_000)
  expect(await claim(7, codeOf(2))).toMatchObject({ rewarded: true })
})

it('pays nothing to whoever closed an account and comes back, as a host or a guest', async () => {
  rememberMember(server.db, 10, server.now())
  const before = await eggs(10)
  expect(await claim(11, codeOf(10))).toMatchObject({ rewarded: true, inviter_reward: 0, invitee_reward: 5 })
  await expect(claim(10, codeOf(9))).rejects.toMatchObject({ code: REFUSED.badRequest })
  expect(await eggs(10)).toBe(before)
})

it('keeps who brought a member first, and pays nothing for it', async () => {
  const member = server.logIn(8)
  const before = await eggs(8)
  for (const host of [2, 3]) await member.post('/game/invite/bind', { invite_code: codeOf(host), game_type: 'tower_climb' })
  expect(server.db.all('SELECT inviter_id, game FROM game_invite WHERE member_id = 8')).toEqual([{ inviter_id: 2, game: 'tower_climb' }])
  expect(await eggs(8)).toBe(before)
})
