/*
 * Plays duck_merge rounds through the routes of a test server and checks what each costs and pays.
 * The tests share one server with its database and clock, so they build on each other: the second
 * expects the pottery owner to pay for a round because the first has used up the free ones. A
 * round lasts as long as `play` moves the clock on before it reports the result.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { balanceOf } from '../eggs/ledger'
import { NEWCOMER, POTTERY_OWNER, TEA_HOUSE_ADMIN } from '../samples/members'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const start = (memberId: number, idempotency_key?: string) =>
  server.logIn(memberId).post('/game/play/start', { game_type: 'duck_merge', idempotency_key })
async function play(memberId: number, highest_tier: number, score: number, seconds = 90) {
  const { session_id, entry_cost } = await start(memberId)
  server.pass(seconds * 1000)
  const { reward_points } = await server.logIn(memberId).post('/game/play/finish', { session_id, score, highest_tier, result: 'lose' })
  return [entry_cost, reward_points]
}

it('costs 10 eggs after two free rounds, once for one key', async () => {
  const before = balanceOf(server.db, POTTERY_OWNER)
  expect([(await start(POTTERY_OWNER)).free_left, (await start(POTTERY_OWNER)).free_left]).toEqual([1, 0])
  const paid = await start(POTTERY_OWNER, 'once')
  // The array asks again with the same key and gets an equal answer; the balance below falls by
  // 10, not by 20.
  expect([await start(POTTERY_OWNER, 'once'), paid.entry_cost]).toEqual([paid, 10])
  expect(balanceOf(server.db, POTTERY_OWNER)).toBe(before - 10)
})

it('pays for the largest egg, but only with the score and the time that it takes', async () => {
  // At the highest level games bring 120 eggs a day.
  server.db.run('UPDATE member SET growth = 30000 WHERE id = 5')
  expect([await play(TEA_HOUSE_ADMIN, 2, 40), await play(TEA_HOUSE_ADMIN, 3, 18)]).toEqual([
    [0, 0],
    [0, 5],
  ])
  // 986 points are enough for tier 7, as the last round below shows after 90 seconds. After 40
  // seconds the same report pays nothing, and the price is still gone.
  expect(await play(POTTERY_OWNER, 7, 986, 40)).toEqual([10, 0])
  expect([await play(TEA_HOUSE_ADMIN, 7, 50), await play(TEA_HOUSE_ADMIN, 6, 444), await play(TEA_HOUSE_ADMIN, 7, 986)]).toEqual([
    [10, 0],
    [10, 25],
    // Of its 125 eggs the day leaves so many.
    [10, 95],
  ])
})

it('costs nothing once the day can bring nothing more', async () => {
  const offer = async () => (await server.logIn(NEWCOMER).get('/game/tasks?game_type=duck_merge')).list[0]
  expect(await offer()).toMatchObject({ points_cost: 10, free_left: 2, max_reward_per_round: 125 })
  // The first two are free. The others bring 15 more than they cost, until the 100 of the day are reached.
  const rounds = []
  for (let i = 0; i < 6; i++) rounds.push(await play(NEWCOMER, 5, 1500))
  // Two free rounds leave 50 eggs and the next three 15 each, which makes 95. The sixth has room
  // for 5 beyond its price, so it pays 15 instead of 25.
  expect(rounds).toEqual([
    [0, 25],
    [0, 25],
    [10, 25],
    [10, 25],
    [10, 25],
    [10, 15],
  ])
  expect(await offer()).toMatchObject({ points_cost: 0, free_left: 0 })
  expect(await play(NEWCOMER, 7, 1500)).toEqual([0, 0])
})
