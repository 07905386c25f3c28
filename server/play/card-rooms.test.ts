import { afterAll, beforeAll, expect, it } from 'vitest'
import type { CardTable, RoomState } from '@/api/modules/game-room'
import { CREATOR, PLAIN_MEMBER } from '../samples/members'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

type Member = ReturnType<TestServer['logIn']>
type Answer = RoomState & { board_state: CardTable & { bottom?: string[]; landlord?: number } }
const PLAY = 1
const PASS = 2

/** Members in the order of their seats. */
async function meet(game_type: string, seats: number): Promise<{ members: Member[]; room_id: number }> {
  const members = Array.from({ length: seats }, (_, i) => server.logIn(i + 1))
  const { room_id, room_code } = await members[0]!.post('/game/room/create', { game_type, seat_count: seats })
  for (const member of members.slice(1)) await member.post('/game/room/join', { room_code, game_type })
  return { members, room_id }
}
const look = (member: Member, room_id: number): Promise<Answer> => member.get(`/game/room?room_id=${room_id}`)
const lookAll = ({ members, room_id }: { members: Member[]; room_id: number }) =>
  Promise.all(members.map((member) => look(member, room_id)))

it.each([
  ['doudizhu', 3, 'landlord_win|farmers_win'],
  ['guandan', 4, 'team_win'],
  ['paodekuai', 3, 'out'],
])('deals %s, tells no hand to another seat, and all seats the same end', async (game, seats, result) => {
  const table = await meet(game, seats)
  for (let turn = 0; turn < 400; turn++) {
    const answers = await lookAll(table)
    const open = answers[0]!.board_state.bottom ?? []
    for (const { board_state } of answers)
      for (const other of answers) {
        const hidden = board_state.my_hand.filter((card) => !open.includes(card))
        if (other.board_state.my_seat !== board_state.my_seat)
          expect(hidden.filter((card) => JSON.stringify(other).includes(`"${card}"`))).toEqual([])
      }
    const [{ ended, board_state }] = answers as [Answer]
    if (ended) break
    // Whoever leads lays the lowest card, and all others pass.
    const seat = board_state.turn_seat
    const col = 2 ** (answers[seat]!.board_state.my_hand.length - 1)
    const move = board_state.previous_play ? { row: PASS, col: 0 } : { row: PLAY, col }
    await table.members[seat]!.post('/game/room/move', { room_id: table.room_id, ...move, last_seq: answers[seat]!.last_seq })
  }
  const ends = await lookAll(table)
  expect(new Set(ends.map((end) => end.result)).size).toBe(1)
  expect(ends[0]!.result).toMatch(new RegExp(`^(?:${result})$`))
  const winners = ends.filter(({ my_result }) => my_result === 'win').length
  expect(winners).toBe({ landlord_win: 1, farmers_win: 2, team_win: 2, out: 1 }[ends[0]!.result])
})

it('plays for whoever sleeps, lets them go on, and ends the game when they sleep three times in a row', async () => {
  const table = await meet('doudizhu', 3)
  const [first] = await lookAll(table)
  const landlord = first!.board_state.landlord!
  const move = (seat: number, { last_seq }: Answer, row = PASS, col = 0) =>
    table.members[seat]!.post('/game/room/move', { room_id: table.room_id, row, col, last_seq })
  const before = (await lookAll(table))[landlord]!
  expect(before.board_state).toMatchObject({ my_hand: { length: 20 }, turn_seat: landlord })
  await expect(move(landlord, before)).rejects.toMatchObject({ message: '这几张现在不能出' })

  server.pass(30_000)
  const after = (await lookAll(table))[landlord]!
  expect(after).toMatchObject({ last_seq: 1, deadline_remaining: 30 })
  expect(after.board_state.history).toEqual([{ seat: landlord, cards: before.board_state.my_hand.slice(-1), type: 'single' }])
  // What was chosen in the hand as it was then means other cards now.
  const [left, right] = [(landlord + 1) % 3, (landlord + 2) % 3]
  await move(left, after)
  await move(right, after)
  await expect(move(landlord, before, PLAY, 1)).rejects.toMatchObject({ message: '还没轮到你' })

  // A turn of one's own makes up for those that passed before.
  await move(landlord, await look(table.members[landlord]!, table.room_id), PLAY, 2 ** 18)
  for (let missed = 1; missed <= 3; missed++) {
    await move(left, await look(table.members[left]!, table.room_id))
    await move(right, await look(table.members[right]!, table.room_id))
    expect(await look(table.members[left]!, table.room_id)).toMatchObject({ status: 1 })
    server.pass(30_000)
  }
  expect(await look(table.members[left]!, table.room_id)).toMatchObject({ status: 2, result: 'resign', my_result: 'win' })
  expect(await look(table.members[right]!, table.room_id)).toMatchObject({ my_result: 'win' })
  expect(await look(table.members[landlord]!, table.room_id)).toMatchObject({ my_result: 'lose' })
})

it('lets whoever closed the app sit down again by the code, and counts leaving as giving up', async () => {
  const { room_code: waiting } = await server.logIn(PLAIN_MEMBER).post('/game/room/create', { game_type: 'doudizhu' })
  const guest = server.logIn(CREATOR)
  const first = await guest.post('/game/room/join', { room_code: waiting })
  expect(await guest.post('/game/room/join', { room_code: waiting })).toEqual(first)

  const table = await meet('guandan', 4)
  const { room_code } = await look(table.members[2]!, table.room_id)
  const again = await table.members[2]!.post('/game/room/join', { room_code, game_type: 'guandan' })
  expect(again).toMatchObject({ room_id: table.room_id, my_seat_index: 2, status: 1, table: { phase: 'playing', my_hand: { length: 27 } } })
  await table.members[1]!.post('/game/room/leave', { room_id: table.room_id })
  expect((await lookAll(table)).map(({ my_result }) => my_result)).toEqual(['win', 'lose', 'win', 'lose'])
})

it('plays on for a partner when somebody leaves who has laid their last card', async () => {
  const { members, room_id } = await meet('guandan', 4)
  server.db.run("UPDATE game_room SET board = json_set(board, '$.round.hands[1]', json('[]'), '$.round.turn', 0) WHERE id = :room_id", {
    room_id,
  })
  await members[1]!.post('/game/room/leave', { room_id })
  expect(await look(members[3]!, room_id)).toMatchObject({ status: 1, seats: { length: 3 }, turn: 's1' })
  // Who still has cards gives up, as ever.
  await members[3]!.post('/game/room/leave', { room_id })
  expect(await look(members[0]!, room_id)).toMatchObject({ status: 2, my_result: 'win' })
})
