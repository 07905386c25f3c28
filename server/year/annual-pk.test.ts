/*
 * Plays whole comparisons through the server's routes and checks results, history and the ledger.
 * One server and its database serve all the tests, so what one test settles is still there in the
 * next, and each uses member ids of its own. The clock stands in January 2027: 2026 is over and
 * can be settled, while 2027 is still running. Members and lights are written straight into the
 * tables, but follows, blocks and challenges go through requests.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { momentOf } from '../time'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer(momentOf('2027-01-20 10:00:00'))))
afterAll(() => server.close())

const NEW = 900
/**
 * Sends whatever number it is given, so a test can try a bare member id as well as the number
 * passed on.
 */
const challenge = (member: number, friend_id: number, year = 2026) => server.logIn(member).post('/footprint/annual/pk', { friend_id, year })
const historyOf = (member: number) => server.logIn(member).get('/footprint/annual/pk/history')
/** By the number that the friend has passed on. */
const play = async (member: number, friend: number, year?: number) => challenge(member, (await historyOf(friend)).my_user_id, year)
/**
 * Looks into the ledger itself, so a reward that was only announced in an answer would not count.
 */
const eggsOf = (member: number) =>
  server.db.value<number>("SELECT COUNT(*) FROM ledger WHERE member_id = :member AND title = '足迹年报 PK 获胜' AND bound = 200", {
    member,
  })
/** Somebody who has walked nowhere. */
function join(id: number, isVip = false) {
  // Having joined in February 2026, such a member has no report for 2025 or earlier. Twice the
  // present time puts the end of a VIP far into the future.
  server.db.insert('member', {
    id,
    nickname: `新人${id}`,
    invite_code: `N${id}`,
    created_at: momentOf('2026-02-01'),
    vip_ends_at: isVip ? server.now() * 2 : 0,
  })
  return id
}
/** Lights so many places. */
const walk = (member: number, places: number) => {
  // Spots count from 1 for everyone, so members share places and differ in how many they have lit.
  // All lights fall in June 2026, inside the year that is compared.
  for (let i = 1; i <= places; i++)
    server.db.insert('footprint_light', {
      member_id: member,
      spot_id: i,
      seq: member + i,
      reward: 0,
      created_at: momentOf('2026-06-01') + i,
    })
}

it('settles a pair once for a year, and tells both the same', async () => {
  walk(join(NEW), 3)
  join(NEW + 1)
  // The member's own number leads back to the same member, which is refused before anything is
  // stored.
  await expect(play(NEW, NEW)).rejects.toMatchObject({ code: REFUSED.badRequest })
  expect(await historyOf(NEW + 1)).toMatchObject({ total: 0 })
  // Neither had joined by 2020, so there is no report to compare and the answer is empty.
  expect(await play(NEW, NEW + 1, 2020)).toEqual({})

  const won = await play(NEW, NEW + 1)
  // `already` is true on the very first answer too: it says that the pair is settled, not that it
  // was settled earlier.
  expect(won).toMatchObject({ result: 'win', lose: 0, reward: 200, already: true })
  expect(won.items.find(({ key }: { key: string }) => key === 'lights')).toMatchObject({ mine: 3, theirs: 0, result: 'win' })
  // What was walked since changes nothing.
  walk(NEW + 1, 9)
  // By now the friend has 9 lights against 3, yet the stored figures come back. Only the reward
  // and its note differ.
  expect(await play(NEW, NEW + 1)).toEqual({ ...won, reward: 0, reward_note: '赢得的 200 金蛋已经给过了' })
  // The same row seen from the other side: scores and titles swap places, and the loser is told of
  // no reward.
  expect(await play(NEW + 1, NEW)).toMatchObject({ result: 'lose', lose: won.win, reward: 0, my_title: won.their_title, already: true })
  expect(await historyOf(NEW + 1)).toMatchObject({ lose: 1, total: 1, items: [{ peer_name: `新人${NEW}`, my_score: 0, result: 'lose' }] })
  expect(eggsOf(NEW)).toBe(1)
})

it('compares a year that is not over, and settles nothing', async () => {
  const [one, other] = [join(970), join(971)]
  const light = (spot_id: number, member_id: number) =>
    server.db.insert('footprint_light', { member_id, spot_id, seq: member_id + spot_id, reward: 0, created_at: server.now() })
  light(1, one)
  // The reward stays 0 for a win, because a running year is neither paid nor stored.
  expect(await play(one, other, 2027)).toMatchObject({ result: 'win', reward: 0, reward_note: '', already: false })
  // Three lights against one turn the result around, which could not happen if the first
  // comparison had been kept.
  for (const spot of [1, 2, 3]) light(spot, other)
  expect(await play(one, other, 2027)).toMatchObject({ result: 'lose', already: false })
  expect(await historyOf(one)).toMatchObject({ total: 0 })
})

it('opens a year to strangers by the number alone that its member passes on, to friends also by the id', async () => {
  const [one, other] = [join(960), join(961)]
  const { my_user_id } = await historyOf(other)
  expect((await historyOf(other)).my_user_id).toBe(my_user_id)
  await expect(challenge(one, other)).rejects.toMatchObject({ code: REFUSED.notThere })
  await server.logIn(one).post(`/community/users/${other}/follow`)
  // One following the other is not enough; both have to follow before a bare id works.
  await expect(challenge(one, other)).rejects.toMatchObject({ code: REFUSED.notThere })
  await server.logIn(other).post(`/community/users/${one}/follow`)
  expect(await challenge(one, other)).toMatchObject({ result: 'tie' })
  await server.logIn(other).post(`/community/users/${one}/block`)
  // Asks for 2025 because the pair has settled 2026, and a settled year is answered from its row
  // before blocks are looked at.
  await expect(challenge(one, my_user_id, 2025)).rejects.toMatchObject({ code: REFUSED.notThere })
})

it.each([
  ['three wins a year', 910, false, 3],
  ['six for a VIP', 930, true, 6],
])('pays %s, also when the friend began', async (_, first, isVip, paid) => {
  const winner = join(first, isVip)
  walk(winner, 2)
  // The friends begin here, so the winner is paid without having asked. Ids run from first + 1 to
  // first + 3, or to first + 6 for the VIP.
  for (let friend = first + 1; friend <= first + paid; friend++) await play(join(friend), winner)
  // A fourth win, or a seventh for the VIP, still counts as won but brings nothing.
  expect(await play(winner, join(first + 9))).toMatchObject({ result: 'win', reward: 0, reward_note: '今年得金蛋的胜场已满' })
  expect(eggsOf(winner)).toBe(paid)
})

it('calls equal years a draw, which stands in no record', async () => {
  expect(await play(join(951), join(950))).toMatchObject({ result: 'tie', win: 0, lose: 0, reward: 0, already: false })
  // The draw is stored and raises the total, while wins and losses both stay 0.
  expect(await historyOf(950)).toMatchObject({ win: 0, lose: 0, total: 1, items: [{ result: 'tie' }] })
})
