import { afterAll, beforeAll, expect, it } from 'vitest'
import { ROOM_REFUSED } from '@/api/codes/game-room'
import type { BlackjackRound } from '@/game-kit/rules/blackjack/round'
import { balanceOf } from '../eggs/ledger'
import { CREATOR, NEWCOMER, PLAIN_MEMBER, POTTERY_ANALYST } from '../samples/members'
import { openServer, type TestServer } from '../testing'

const ME = NEWCOMER
const SEATS = ['s1', 's2', 's3']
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
  // A price by one name and a prize by another would be eggs from nothing.
  const prices = []
  for (const scene of ['rookie', 'pro', 'no such', 'master\0']) prices.push((await start(scene)).entry_cost)
  expect(prices).toEqual([5, 10, 5, 20])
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
  server.pass(2000)
  const { session_id, entry_cost } = await start(scene)
  expect((await finish(session_id, score, result)).reward_points).toBe(eggs)
  expect(server.db.value('SELECT mark FROM game_round WHERE id = :session_id', { session_id })).toBe(eggs ? '' : 'unpaid')
  const booked = server.db.all('SELECT kind, amount, bound FROM ledger WHERE source IN (:won, :back) ORDER BY id', {
    won: `game:${session_id}`,
    back: `game:${session_id}:price:refund`,
  })
  // Nobody has earned what they had paid.
  const parts = eggs ? { refund: entry_cost, game: eggs - entry_cost } : {}
  expect(booked).toEqual(Object.entries(parts).flatMap(([kind, amount]) => (amount ? { kind, amount, bound: amount } : [])))
})

it('counts only what it brings above its price, and costs nothing once the day can bring no more', async () => {
  server.pass(86_400_000)
  const rounds = []
  for (let i = 0; i < 8; i++) {
    server.pass(2000)
    const { session_id, entry_cost } = await start('master')
    rounds.push([entry_cost, (await finish(session_id, 1250)).reward_points])
  }
  const won = rounds.reduce((sum, [cost = 0, reward = 0]) => sum + reward - cost, 0)
  expect([won, rounds[0], rounds.at(-1)]).toEqual([100, [20, 50], [0, 0]])

  // Rounds that nobody can have played bring back what they cost. One that was won as it was dealt pays.
  server.pass(86_400_000)
  await finish((await start('master')).session_id, 1250)
  server.pass(640)
  expect((await finish((await start('master')).session_id, 1250)).reward_points).toBe(50)
  expect((await finish((await start('master')).session_id, 1250)).reward_points).toBe(20)

  // So does one after a round that was played, though its end was only heard of now.
  server.pass(86_400_000)
  const { session_id } = await start('master')
  server.pass(5000)
  await finish(session_id, 0)
  expect((await finish((await start('master')).session_id, 1250)).reward_points).toBe(50)

  // Rounds that were opened at once are no more than one, however long they lie there.
  server.pass(5000)
  const opened = [await start('master'), await start('master')]
  server.pass(5000)
  const rewards = []
  for (const round of opened) rewards.push((await finish(round.session_id, 1250)).reward_points)
  expect(rewards).toEqual([50, 20])
})

it('tells boards what a round gained at the table, as the last card does', async () => {
  const bests = []
  for (const delta of [-5, 7.5, 1e6]) {
    const { session_id } = await start('rookie')
    await server.logIn(ME).post('/game/play/finish', { session_id, score: 1000, result: 'win', seat_results: [{ uid: 'player', delta }] })
    bests.push((await server.logIn(ME).get('/game/detail-stats?game_type=blackjack21')).my_best)
  }
  expect(bests).toEqual([null, 7, 20])
})

it('lets members sit at one table, which goes on without whoever sleeps or leaves', async () => {
  const members = [server.logIn(PLAIN_MEMBER), server.logIn(CREATOR), server.logIn(POTTERY_ANALYST)] as const
  const wish = { game_type: 'blackjack21', seat_count: 3, scene_id: 'pro' }
  const { room_id, room_code } = await members[0].post('/game/room/create', wish)
  await members[1].post('/game/room/join', { room_code })
  expect(await members[2].post('/game/room/join', { room_code })).toMatchObject({ status: 1, my_player: 's3', my_seat: 2 })

  type Room = { turn: string; my_seat: number; last_seq: number; board_state: BlackjackRound }
  const look = (member = members[0]): Promise<Room> => member.get(`/game/room?room_id=${room_id}`)
  /** Whoever was dealt a blackjack has no turn. */
  const fresh = async () => {
    let room = await look()
    while (room.board_state.phase === 'settled') {
      server.pass(8000)
      room = await look()
    }
    return room
  }

  const { turn, board_state: round } = await fresh()
  const seat = SEATS.indexOf(turn)
  const move = (who: number, row: number) => members[who]!.post('/game/room/move', { room_id, row, col: seat })
  await expect(move((seat + 1) % 3, 2)).rejects.toMatchObject({ message: '还没轮到你' })
  await expect(move(seat, 5)).rejects.toMatchObject({ message: '现在不能这样' })
  const next = await move(seat, 2)
  expect(next.board_state.seats[seat].stand).toEqual([true])
  expect(round.seats[seat]!.bet).toBe(10)

  // Nobody acts: the clock stands for them, the result stays for eight seconds, and then cards are dealt again.
  server.pass(90_000)
  const later = await look()
  expect(later.last_seq).toBeGreaterThan(next.last_seq)

  await members[0].post('/game/room/leave', { room_id })
  await expect(look()).rejects.toMatchObject({ code: ROOM_REFUSED.seatGone })
  let shownRoom = await look(members[1])
  for (let i = 0; i < 12 && shownRoom.board_state.seats.length > 2; i++) {
    server.pass(8000)
    shownRoom = await look(members[1])
  }
  expect(shownRoom.board_state.seats.map(({ uid }) => uid)).toEqual(['s2', 's3'])
  expect(shownRoom.my_seat).toBe(0)
  // Three turns without a word, and one is out.
  server.pass(600_000)
  expect(await members[1].post('/game/room/create', wish)).toMatchObject({ status: 0 })
  await expect(look(members[2])).rejects.toMatchObject({ code: ROOM_REFUSED.seatGone })
})
