/*
 * Claims and binds invite codes on one server that the tests share, then checks the answers, the
 * balances and the stored rows. Bookings and the moved clock carry over from one test to the next,
 * so daily limits depend on the order of the claims. A balance is read through the account route,
 * as the member would see it.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { rememberMember } from '../../members/former-logins'
import {
  CREATOR,
  NEWCOMER,
  POTTERY_ADMIN,
  POTTERY_ANALYST,
  POTTERY_MANAGER,
  STUDENT,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_OWNER,
} from '../../samples/members'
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
  const before = await Promise.all([eggs(CREATOR), eggs(NEWCOMER)])
  expect(await claim(NEWCOMER, codeOf(CREATOR))).toMatchObject({ rewarded: true, inviter_reward: 5, invitee_reward: 5 })
  expect(await Promise.all([eggs(CREATOR), eggs(NEWCOMER)])).toEqual(before.map((balance) => balance + 5))
  expect(await claim(NEWCOMER, codeOf(CREATOR))).toMatchObject({ already: true })
  // The pair is booked under the smaller id first, so swapping host and guest finds the same
  // booking.
  expect(await claim(CREATOR, codeOf(NEWCOMER))).toMatchObject({ already: true })
  // A new pair, but this guest has already used the one claim a day.
  expect(await claim(NEWCOMER, codeOf(POTTERY_ANALYST))).toMatchObject({ capped: true })
  await expect(claim(NEWCOMER, codeOf(NEWCOMER))).rejects.toMatchObject({ code: REFUSED.badRequest })
  await expect(claim(NEWCOMER, 'NOBODY')).rejects.toMatchObject({ code: REFUSED.notThere })

  // With the newcomer's claim these four make five, the host's limit, so the sixth guest is
  // capped.
  for (const guest of [3, 4, 5, 6]) expect(await claim(guest, codeOf(CREATOR))).toMatchObject({ rewarded: true })
  expect(await claim(TEA_HOUSE_OWNER, codeOf(CREATOR))).toMatchObject({ capped: true })
  // The capped claim booked nothing, so the same pair is paid a day later.
  server.pass(86_400_000)
  expect(await claim(TEA_HOUSE_OWNER, codeOf(CREATOR))).toMatchObject({ rewarded: true })
})

it('pays nothing to whoever closed an account and comes back, as a host or a guest', async () => {
  // From here on the member counts as one who came back: paid nothing as a host, refused as a
  // guest.
  rememberMember(server.db, POTTERY_ADMIN, server.now())
  const before = await eggs(POTTERY_ADMIN)
  expect(await claim(POTTERY_MANAGER, codeOf(POTTERY_ADMIN))).toMatchObject({ rewarded: true, inviter_reward: 0, invitee_reward: 5 })
  await expect(claim(POTTERY_ADMIN, codeOf(STUDENT))).rejects.toMatchObject({ code: REFUSED.badRequest })
  expect(await eggs(POTTERY_ADMIN)).toBe(before)
})

it('keeps who brought a member first, and pays nothing for it', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const before = await eggs(TEA_HOUSE_ANALYST)
  // One after the other, since the first bind has to win.
  for (const host of [2, 3]) await member.post('/game/invite/bind', { invite_code: codeOf(host), game_type: 'tower_climb' })
  expect(server.db.all('SELECT inviter_id, game FROM game_invite WHERE member_id = 8')).toEqual([
    { inviter_id: CREATOR, game: 'tower_climb' },
  ])
  expect(await eggs(TEA_HOUSE_ANALYST)).toBe(before)
})
