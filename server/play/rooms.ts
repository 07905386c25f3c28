/** Rooms in which members play each other: codes, seats, turns and how it ended. The games' referees judge what happens there. */
import { randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { ROOM_REFUSED } from '@/api/codes/game-room'
import type { RoomState } from '@/api/modules/game-room'
import { ROOM_STATUS } from '@/game-kit/room-answer'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { DAY, MINUTE } from '../time'
import { refereeOf, type Outcome, type Referee } from './referee'

export const ROOM_GONE = '房间不存在或已失效'
/** A room waits so long for its players. */
const WAITING_MS = 10 * MINUTE
/** Whoever lets so many turns pass in a row has given up. */
const MOST_MISSED = 3

interface Room extends RowOf<typeof TABLES, 'game_room'> {
  /** What its maker chose, and how the table stands: each game keeps its own. */
  options: string
  board: string
  /** When the turn ends, or the waiting. */
  due_at: number
  outcome: string
}
interface Seat extends RowOf<typeof TABLES, 'game_seat'> {
  nickname: string
  avatar: string
}

/** What somebody wants to play. */
export interface Wish {
  game: string
  options: object
}
export const judge = (game: string): Referee => refereeOf(game) ?? refuse(REFUSED.notThere, '这个游戏不能联机')
export const seatsOf = ({ game, options }: Wish) => judge(game).seats(options)

const roomById = (db: Database, id: number) => db.one<Room>('SELECT * FROM game_room WHERE id = :id', { id })
const wishOf = ({ game, options }: Room): Wish => ({ game, options: JSON.parse(options) as object })
const seated = (db: Database, roomId: number) =>
  db.all<Seat>(
    'SELECT s.*, m.nickname, m.avatar FROM game_seat s JOIN member m ON m.id = s.member_id WHERE room_id = :roomId ORDER BY place',
    {
      roomId,
    },
  )

/** The room that a member waits or plays in. */
export const openRoomOf = (db: Database, memberId: number, game: string) =>
  db.value<number>(
    'SELECT r.id FROM game_seat s JOIN game_room r ON r.id = s.room_id WHERE s.member_id = :memberId AND r.game = :game AND r.status < 2',
    { memberId, game },
  )

function newCode(db: Database): string {
  const code = String(randomInt(100_000, 1_000_000))
  return db.has('SELECT 1 FROM game_room WHERE code = :code AND status = 0', { code }) ? newCode(db) : code
}

/** The members sit down in this order; the game begins as soon as no seat is free. */
export function openRoom(db: Database, wish: Wish, memberIds: number[], now: number): number {
  const id = db.insert('game_room', { ...wish, code: newCode(db), due_at: now + WAITING_MS })
  for (const memberId of memberIds) sitDown(db, id, memberId, now)
  return id
}

/** Whoever sits down has left all other rooms of this game. */
export function sitDown(db: Database, roomId: number, memberId: number, now: number): void {
  const room = roomById(db, roomId)!
  leaveRooms(db, memberId, now, room.game)
  const names = seatsOf(wishOf(room))
  const taken = seated(db, roomId).map(({ place }) => place)
  const place = names.findIndex((_, index) => !taken.includes(index))
  db.insert('game_seat', { room_id: roomId, place, member_id: memberId })
  if (taken.length + 1 < names.length) return
  // Changes are counted from the first move on.
  setTable(db, { ...room, seq: -1 }, judge(room.game).begin(wishOf(room).options, names), now)
}

/** Keeps a changed table, and sees whether it is over. Whoever moved can't do so again without having seen it. */
function setTable(db: Database, { id, game, seq }: Room, board: unknown, now: number, mover?: { place: number; missed: number }): void {
  const referee = judge(game)
  const outcome = referee.outcome(board)
  db.update('game_room', id, {
    board: JSON.stringify(board),
    seq: seq + 1,
    due_at: now + referee.seconds(board) * 1000,
    status: outcome ? ROOM_STATUS.over : ROOM_STATUS.playing,
    ...(outcome && { outcome }),
  })
  if (mover)
    db.run('UPDATE game_seat SET moved_at = :seq, missed = :missed WHERE room_id = :id AND place = :place', { seq: seq + 1, id, ...mover })
}

/** A room in which nobody is left has expired. */
function freeSeat(db: Database, id: number, place: number): void {
  db.run('DELETE FROM game_seat WHERE room_id = :id AND place = :place', { id, place })
  if (!seated(db, id).length) db.update('game_room', id, { status: ROOM_STATUS.expired })
}

/** Mostly that ends the game; where the others play on, the seat is empty from now on. */
function giveUp(db: Database, room: Room, place: number, now: number): void {
  const names = seatsOf(wishOf(room))
  const next = judge(room.game).gaveUp?.(JSON.parse(room.board), names[place]!) ?? { winners: names.filter((_, index) => index !== place) }
  if ('table' in next) {
    setTable(db, room, next.table, now)
    freeSeat(db, room.id, place)
  } else {
    const outcome: Outcome = { result: 'resign', winners: next.winners, resigned: names[place] }
    db.update('game_room', room.id, { seq: room.seq + 1, status: ROOM_STATUS.over, outcome })
  }
}

/** The room as it stands now: what the clock has done since the last call is made up for. */
function currentRoom(db: Database, id: number, now: number): Room | undefined {
  const room = roomById(db, id)
  if (!room || room.status > ROOM_STATUS.playing || now < room.due_at) return room
  if (room.status === ROOM_STATUS.waiting) db.update('game_room', id, { status: ROOM_STATUS.expired })
  else {
    const { overdue, turn } = judge(room.game)
    const board: unknown = JSON.parse(room.board)
    const place = seatsOf(wishOf(room)).indexOf(turn(board))
    const missed = 1 + (seated(db, id).find((seat) => seat.place === place)?.missed ?? 0)
    const next = missed < MOST_MISSED ? overdue?.(board) : undefined
    // The next turn began when this one ended, however late that is noticed.
    if (next) setTable(db, room, next, room.due_at, { place, missed })
    else giveUp(db, room, place, room.due_at)
  }
  return currentRoom(db, id, now)
}

/** The member's own place in a room; strangers learn nothing of it. */
function ownPlace(db: Database, id: number, memberId: number, now: number) {
  const ownSeat = () => db.one<Seat>('SELECT * FROM game_seat WHERE room_id = :id AND member_id = :memberId', { id, memberId })
  const room = (ownSeat() && currentRoom(db, id, now)) ?? refuse(ROOM_REFUSED.seatGone, ROOM_GONE)
  const seat = ownSeat() ?? refuse(ROOM_REFUSED.seatGone, ROOM_GONE)
  return { room, seat, name: seatsOf(wishOf(room))[seat.place]! }
}

export interface SentMove {
  row: number
  col: number
  /** What the app knew last. */
  since: number
}

export function move(db: Database, id: number, memberId: number, { since, ...sent }: SentMove, now: number): void {
  const { room, seat, name } = ownPlace(db, id, memberId, now)
  if (room.status !== ROOM_STATUS.playing)
    refuse(ROOM_REFUSED.notPlaying, room.status === ROOM_STATUS.waiting ? '还在等人' : '这一局已经结束')
  const { turn, play } = judge(room.game)
  const board: unknown = JSON.parse(room.board)
  // Sent twice, or the clock has moved for the member meanwhile: what was meant for another table isn't for this one.
  if (turn(board) !== name || since < seat.moved_at) refuse(ROOM_REFUSED.badMove, '还没轮到你')
  setTable(db, room, play(board, name, sent), now, { place: seat.place, missed: 0 })
}

/** The room in which the member still plays: they may have closed the app. */
export function runningRoomOf(db: Database, memberId: number, game: string, now: number): number | undefined {
  const id = openRoomOf(db, memberId, game)
  // The clock may have ended it meanwhile, or given their seat away.
  const isRunning = !!id && currentRoom(db, id, now)?.status === ROOM_STATUS.playing && openRoomOf(db, memberId, game) === id
  return isRunning ? id : undefined
}

/** Who leaves while it goes on has given up. Answers how it ended. */
export function leaveRoom(db: Database, id: number, memberId: number, now: number) {
  const { room, seat, name } = ownPlace(db, id, memberId, now)
  if (room.status === ROOM_STATUS.playing) giveUp(db, room, seat.place, now)
  if (room.status === ROOM_STATUS.waiting) freeSeat(db, id, seat.place)
  return endOf(roomById(db, id)!, name)
}

/** All rooms, or those of one game. Whoever slept for too long may have lost their seat already. */
export function leaveRooms(db: Database, memberId: number, now: number, game = ''): void {
  const sits = `SELECT r.id FROM game_seat s JOIN game_room r ON r.id = s.room_id
    WHERE s.member_id = :memberId AND r.status < 2 AND :game IN ('', r.game) AND :id IN (0, r.id)`
  for (const { id } of db.all<{ id: number }>(sits, { memberId, game, id: 0 })) {
    currentRoom(db, id, now)
    if (db.has(sits, { memberId, game, id })) leaveRoom(db, id, memberId, now)
  }
}

/** How it ended for a seat; empty until then. */
function endOf({ status, outcome }: Room, name: string) {
  if (status !== ROOM_STATUS.over) return { result: '', winner: '', my_result: '', resigned: '' }
  const { result, winners, resigned = '' } = JSON.parse(outcome) as Outcome
  return { result, resigned, winner: winners[0] ?? 'draw', my_result: !winners.length ? 'draw' : winners.includes(name) ? 'win' : 'lose' }
}

/** How the room stands for this member; of its moves, those that came after `since`. */
export function roomState(db: Database, id: number, memberId: number, now: number, since = 0): RoomState {
  const { room, seat, name } = ownPlace(db, id, memberId, now)
  const names = seatsOf(wishOf(room))
  const board: unknown = JSON.parse(room.board)
  const { turn, show } = judge(room.game)
  const { moves = [], ...table } = board ? (show(board, name) as Partial<Pick<RoomState, 'moves'>>) : {}
  const isOver = room.status === ROOM_STATUS.over
  const end = endOf(room, name)
  return {
    room_id: id,
    room_code: room.code,
    my_player: name,
    my_seat_index: seat.place,
    status: room.status,
    started: !!board,
    ended: isOver,
    seat_count: names.length,
    seats: seated(db, id).map(({ place, nickname, avatar }) => ({ token: names[place]!, nickname, avatar })),
    turn: board && !isOver ? turn(board) : '',
    deadline_remaining: room.status < ROOM_STATUS.over ? Math.ceil((room.due_at - now) / 1000) : 0,
    moves: moves.filter(({ seq }) => seq > since),
    last_seq: room.seq,
    ...end,
    my_settlement: { result: end.my_result },
    ...table,
  }
}

const TABLES = `
  CREATE TABLE game_room (
    id INTEGER PRIMARY KEY AUTOINCREMENT, game TEXT NOT NULL, code TEXT NOT NULL, options TEXT NOT NULL DEFAULT '{}', status INTEGER NOT NULL DEFAULT 0,
    board TEXT NOT NULL DEFAULT 'null', seq INTEGER NOT NULL DEFAULT 0, due_at INTEGER NOT NULL, outcome TEXT NOT NULL DEFAULT '{}');
  CREATE INDEX game_room_code ON game_room (code) WHERE status = 0;
  CREATE INDEX game_room_due ON game_room (due_at);
  CREATE TABLE game_seat (
    room_id INTEGER NOT NULL, place INTEGER NOT NULL, member_id INTEGER NOT NULL, moved_at INTEGER NOT NULL DEFAULT 0,
    missed INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (room_id, place));
  CREATE INDEX game_seat_member ON game_seat (member_id);
`

export default defineFamily({
  tables: TABLES,
  personal: { game_seat: 'delete' },
  onLeave: leaveRooms,
  // Nothing that happened there counts anywhere.
  passTime(db, now) {
    const gone = { since: now - DAY }
    db.run('DELETE FROM game_seat WHERE room_id IN (SELECT id FROM game_room WHERE due_at < :since)', gone)
    db.run('DELETE FROM game_room WHERE due_at < :since', gone)
  },
})
