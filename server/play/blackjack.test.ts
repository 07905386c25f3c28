import { afterAll, beforeAll, expect, it } from 'vitest'
import { balanceOf } from '../eggs/ledger'
import { openServer, type TestServer } from '../testing'

const ME = 12
let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const balance = () => balanceOf(server.db, ME)
const start = (difficulty: string, idempotency_key?: string) =>
  server.logIn(ME).post('/game/play/start', { game_type: 'blackjack21', difficulty, idempotency_key })
const finish = (session_id: number, score: number, result = 'win') =>
  server.logIn(ME).post('/game/play/finish', { session_id, score, result })

it('costs the entry of its scene once, however often it is asked for', async () => {
  const before = balance()
  const first = await start('master', 'once')
  expect([await start('master', 'once'), first.entry_cost, balance()]).toEqual([first, 20, before - 20])
  expect([(await start('rookie')).entry_cost, (await start('pro')).entry_cost, (await start('no such')).entry_cost]).toEqual([5, 10, 5])
})

it.each([
  ['rookie', 1000, 'win', 10],
  ['rookie', 1250, 'win', 12],
  ['pro', 500, 'draw', 10],
  ['master', 1250, 'win', 50],
  ['master', 0, 'lose', 0],
  ['master', 1000, 'lose', 0],
  ['pro', 0, 'fail', 0],
])('at the table "%s", %i points for a "%s" bring %i eggs, which only buy things', async (scene, score, result, eggs) => {
  const { session_id } = await start(scene)
  expect((await finish(session_id, score, result)).reward_points).toBe(eggs)
  const booked = server.db.all('SELECT amount, bound FROM ledger WHERE source = :source', { source: `game:${session_id}` })
  expect(booked).toEqual(eggs ? [{ amount: eggs, bound: eggs }] : [])
})

it('counts only what it brings above its price, and costs nothing once the day can bring no more', async () => {
  server.pass(86_400_000)
  const rounds = []
  for (let i = 0; i < 8; i++) {
    const { session_id, entry_cost } = await start('master')
    rounds.push([entry_cost, (await finish(session_id, 1250)).reward_points])
  }
  const won = rounds.reduce((sum, [cost = 0, reward = 0]) => sum + reward - cost, 0)
  expect([won, rounds[0], rounds.at(-1)]).toEqual([100, [20, 50], [0, 0]])
})
