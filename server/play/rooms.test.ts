/*
 * Plays whole games as several logged-in members and checks what each of them gets to see. They
 * meet by a code or a quick match, send moves, and read the room again to learn what the others or
 * the clock have done. Moving the clock with server.pass reaches deadlines and expiries without
 * waiting. All tests share one server, so a search or room left over from one must run out before
 * the next begins.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest'
import { CREATOR, PLAIN_MEMBER, POTTERY_ANALYST, POTTERY_OWNER } from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { defineReferee } from './referee'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())
/** Nobody waits any more, and wrong codes are forgotten. */
beforeEach(() => server.pass(3_600_000))

type Member = ReturnType<TestServer['logIn']>
const game = { game_type: 'connect_four', board_size: 9 }
/**
 * Only moves numbered above since come back, so 0 asks for the whole game.
 */
const look = (member: Member, room_id: number, since = 0) => member.get(`/game/room?room_id=${room_id}&last_seq=${since}`)

/**
 * Whoever makes the room takes the first seat, black, and is on turn as soon as the second has
 * joined.
 */
async function meet(first: Member, second: Member): Promise<number> {
  const { room_id, room_code } = await first.post('/game/room/create', game)
  await second.post('/game/room/join', { room_code })
  return room_id
}

it('brings two members to one board by a code, and tells both who has won', async () => {
  const [host, guest, stranger] = [server.logIn(PLAIN_MEMBER), server.logIn(CREATOR), server.logIn(POTTERY_ANALYST)]
  const made = await host.post('/game/room/create', game)
  expect(made).toMatchObject({ status: 0, my_player: 'black', started: false, turn: '', result: '', winner: '', my_result: '' })
  expect(made.room_code).toMatch(/^\d{6}$/)
  await expect(host.post('/game/room/join', made)).rejects.toMatchObject({ message: expect.stringContaining('自己的房间') })
  await expect(host.post('/game/room/move', { room_id: made.room_id, col: 3 })).rejects.toMatchObject({ message: '还在等人' })
  const joined = await guest.post('/game/room/join', made)
  expect(joined).toMatchObject({ status: 1, my_player: 'white', turn: 'black', deadline_remaining: 60, seats: { length: 2 } })

  const { room_id } = made
  const drop = (member: Member, col: number, last_seq?: number) => member.post('/game/room/move', { room_id, row: 0, col, last_seq })
  // Four different reasons to refuse: white is not on turn, the stranger has no seat and may not
  // even look, and column 7 lies past the last one, 6, although board_size says 9.
  const wrong = await Promise.allSettled([drop(guest, 3), drop(stranger, 3), drop(host, 7), look(stranger, room_id)])
  expect(wrong.every(({ status }) => status === 'rejected')).toBe(true)
  // Sent twice at once, a move counts once, and its row follows from the board.
  const twice = await Promise.allSettled([drop(host, 3, 0), drop(host, 3, 0)])
  // Sorted, because it does not matter which of the two is refused. The accepted one becomes move
  // 1 and hands the turn to white.
  expect(twice.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
  // The guest begins and both alternate until three black stones lie in column 3 and three white
  // ones in column 4. Rows count from the top, so stones fall to 5, 4 and 3, and move 6 lands in
  // row 3.
  for (let turn = 0; turn < 5; turn++) await drop(turn % 2 ? host : guest, turn % 2 ? 3 : 4)
  expect(await look(guest, room_id, 5)).toMatchObject({ last_seq: 6, moves: [{ seq: 6, row: 3, col: 4, player: 'white' }] })

  // The fourth black stone on top of the other three in column 3 completes the line.
  expect(await drop(host, 3)).toMatchObject({
    status: 2,
    ended: true,
    result: 'black_win',
    winner: 'black',
    my_result: 'win',
    is_win: true,
  })
  expect(await look(guest, room_id)).toMatchObject({ status: 2, winner: 'black', my_result: 'lose' })
  await expect(drop(guest, 0)).rejects.toMatchObject({ message: '这一局已经结束' })
})

// The one who acts is always the host, who plays black and is on turn. The last case sends
// nothing: the 60 seconds run out, and that counts as giving up too.
it.each<[string, (host: Member, room_id: number) => unknown]>([
  ['resigns', (host, room_id) => host.post('/game/room/resign', { room_id })],
  ['leaves', (host, room_id) => host.post('/game/room/leave', { room_id })],
  ['calls off a search that has just brought them here', (host) => host.post('/game/room/leave', { game_type: 'connect_four' })],
  ['opens another room', (host) => host.post('/game/room/create', game)],
  ['lets a turn pass', () => server.pass(60_000)],
])('lets the other one win when somebody %s', async (_, act) => {
  const [host, guest] = [server.logIn(PLAIN_MEMBER), server.logIn(CREATOR)]
  const room_id = await meet(host, guest)
  await act(host, room_id)
  expect(await look(guest, room_id)).toMatchObject({ status: 2, result: 'resign', winner: 'white', my_result: 'win' })
  expect(await look(host, room_id)).toMatchObject({ my_result: 'lose' })
})

it('leads whoever looks for somebody back to the game that they still play, and to a new one once it is over', async () => {
  const [host, guest] = [server.logIn(PLAIN_MEMBER), server.logIn(CREATOR)]
  const room_id = await meet(host, guest)
  await host.post('/game/room/move', { room_id, row: 0, col: 3 })
  // Another board size than the room's, to show that a running game goes before a new wish.
  const seek = () => host.post('/game/room/match', { ...game, board_size: 7 })
  expect(await seek()).toMatchObject({ matched: true, room_id, my_player: 'black', turn: 'white', last_seq: 1, moves: { length: 1 } })
  // White is to move and lets the time run out, so black has won and the next search starts
  // afresh.
  server.pass(60_000)
  expect(await seek()).toMatchObject({ matched: false, status: 'waiting' })
  expect(await look(host, room_id)).toMatchObject({ status: 2, my_result: 'win' })
})

it('forgets a room in which somebody waits for ten minutes, and takes no codes from whoever guesses', async () => {
  const [host, guest] = [server.logIn(PLAIN_MEMBER), server.logIn(CREATOR)]
  const { room_id, room_code } = await host.post('/game/room/create', game)
  const join = (code: string) => guest.post('/game/room/join', { room_code: code, game_type: 'connect_four' })
  // A code that does exist, so that its answer can be told apart from that for a wrong one.
  const ownRoom = await guest.post('/game/room/create', game)
  for (let i = 0; i < 5; i++) {
    await expect(join(ownRoom.room_code)).rejects.toMatchObject({ message: expect.stringContaining('自己的房间') })
    await expect(join('000000')).rejects.toMatchObject({ message: '房间不存在或已失效' })
  }
  // After five wrong codes even the right one gets the answer of a wrong one, so guessing on
  // reveals nothing.
  await expect(join(room_code)).rejects.toMatchObject({ message: '房间不存在或已失效' })
  server.pass(600_000)
  expect(await look(host, room_id)).toMatchObject({ status: 3 })
  server.pass(600_000)
  await expect(join(room_code)).rejects.toMatchObject({ message: '房间不存在或已失效' })
})

it('matches who asks at the same time, and nobody who has gone', async () => {
  const [first, second, third] = [server.logIn(PLAIN_MEMBER), server.logIn(CREATOR), server.logIn(POTTERY_ANALYST)]
  const seek = (member: Member) => member.post('/game/room/match', game)
  const ask = (member: Member) => member.get('/game/room/match?game_type=connect_four')

  expect(await seek(first)).toMatchObject({ matched: false, status: 'waiting' })
  // Exactly two seconds of silence are already too long: seek wants seen_at to be later than now
  // minus 2000.
  server.pass(2000)
  expect(await seek(second)).toMatchObject({ matched: false })
  server.pass(1000)
  // Whoever waited may have gone within this second, and shows by asking again that they have not.
  expect(await seek(third)).toMatchObject({ matched: false })
  // The second has waited longer than the third and so opens the room by asking, which also gives
  // them the first seat, black.
  const { room_id, ...matched } = await ask(second)
  expect(matched).toMatchObject({ matched: true, status: 'matched', my_player: 'black', turn: 'black' })
  // Opening the room has removed both searches, so the third is led to it as to any open room.
  expect(await ask(third)).toMatchObject({ matched: true, room_id, my_player: 'white' })

  // Whoever stops looking is met by nobody, and whoever stays alone plays the computer.
  await seek(first)
  await first.post('/game/room/leave', { game_type: 'connect_four' })
  expect(await ask(first)).toMatchObject({ matched: false, status: 'idle' })
  await seek(first)
  for (let i = 1; i < 5; i++) {
    server.pass(1000)
    expect(await ask(first)).toMatchObject({ status: 'waiting', wait_seconds: i })
  }
  // The fifth second ends the patience, and the search is deleted with this answer.
  server.pass(1000)
  expect(await ask(first)).toMatchObject({ matched: false, status: 'fallback_to_pve' })
  expect(await seek(server.logIn(POTTERY_OWNER))).toMatchObject({ matched: false })
})

it('lets the others play on where a referee says so, and moves for whoever sleeps', async () => {
  interface Count {
    turn: number
    sum: number
    there: string[]
  }
  // The turn is an index into the seats still there, and wraps around after the last.
  const next = (table: Count, sum: number): Count => ({ ...table, sum, turn: (table.turn + 1) % table.there.length })
  defineReferee<Count, { goal: number }>('counting', {
    options: (input) => ({ goal: input.integer('goal') }),
    seats: () => ['s1', 's2', 's3'],
    begin: (_, there) => ({ turn: 0, sum: 0, there: [...there] }),
    turn: ({ there, turn }) => there[turn]!,
    seconds: () => 30,
    play: (table, _, { row }) => next(table, table.sum + row),
    overdue: (table) => next(table, table.sum + 1),
    // The leaver's seat drops out, and the turn goes back to 0, an index that is still valid in
    // the shorter list.
    gaveUp: (table, seat) => ({ table: { ...table, turn: 0, there: table.there.filter((name) => name !== seat) } }),
    outcome: ({ sum, there }) => (sum < 9 ? undefined : { result: 'full', winners: there }),
    show: ({ sum }, seat) => ({ sum, own: seat }),
  })
  const members = [server.logIn(PLAIN_MEMBER), server.logIn(CREATOR), server.logIn(POTTERY_ANALYST)] as const
  const seek = (member: Member, goal: number) => member.post('/game/room/match', { game_type: 'counting', goal })
  // Three seats need two others with the very same options, so the goal of 8 keeps the second
  // member out.
  await seek(members[0], 9)
  await seek(members[1], 8)
  expect(await seek(members[2], 9)).toMatchObject({ matched: false })
  // The new wish of members[1] is now a millisecond younger than that of members[2], which puts
  // them on the last seat, s3.
  server.pass(1)
  await seek(members[1], 9)
  const { room_id } = await members[0].get('/game/room/match?game_type=counting')

  // Two turns pass. What was sent before the clock moved for the member is refused.
  server.pass(60_000)
  // Two turns of 30 seconds each add 1 and pass on, from s1 over s2 to s3. Two in a row is the
  // most the clock plays.
  expect(await look(members[0], room_id)).toMatchObject({ turn: 's3', sum: 2 })
  const play = (member: Member, last_seq: number) => member.post('/game/room/move', { room_id, row: 3, col: 0, last_seq })
  const [last, middle] = [members[1], members[2]]
  expect(await play(last, 2)).toMatchObject({ turn: 's1', own: 's3', sum: 5 })
  // It is the turn of s1, but last_seq 0 is older than the two moves that the clock made.
  await expect(play(members[0], 0)).rejects.toMatchObject({ message: '还没轮到你' })
  await middle.post('/game/room/leave', { room_id })
  expect(await look(last, room_id)).toMatchObject({ status: 1, seats: { length: 2 } })
  // Leaving counted as number 4, so this is the fifth: 5 + 3 = 8, still below 9. The next one
  // makes 11 and ends the game, won by both who stayed.
  await play(members[0], 4)
  expect(await play(last, 5)).toMatchObject({ status: 2, result: 'full', my_result: 'win' })
})
