import type { Flag } from '@/api/types'
import type { BlackjackRound } from '@/game-kit/rules/blackjack/round'
import { requestClient } from '@/utils/request'

/** What a room is made for; games add settings of their own, and whoever wants the same meets in a quick match. */
export interface RoomWish {
  game_type: string
  seat_count?: number
  board_size?: number
  [setting: string]: unknown
}

export interface RoomMove {
  seq: number
  row: number
  col: number
  /** The token of the seat that moved. */
  player: string
}

export interface RoomSeat {
  /** Such as "black" or "s2". */
  token: string
  nickname: string
  avatar?: string
}

/** How a room stands, as the member's own seat may see it. Games add their table. */
export interface RoomState {
  room_id: number
  room_code: string
  my_player: string
  my_seat_index: number
  /** 0 it waits for players, 1 they play, 2 it is over, 3 it has expired. */
  status: number
  started: Flag
  ended: Flag
  seat_count: number
  /** Those that are taken, in their order. */
  seats: RoomSeat[]
  /** Whose turn it is, and the seconds that are left of it. */
  turn: string
  deadline_remaining: number
  /** Those after the last one that the app named. */
  moves: RoomMove[]
  last_seq: number
  /** Empty until it is over. */
  result: string
  winner: string
  my_result: string
  my_settlement: { result: string }
  /** The seat that gave up, if that ended it. */
  resigned: string
  /** What lies on the table, by the game's own names. */
  board_state?: object
  /** The same, and the member's seat, when somebody sits down. */
  table?: object
  my_seat?: string | number
  seat_index?: number
}

/** A board game's room. */
export interface BoardRoomState extends RoomState {
  board_rows?: number
  board_state?: { grid: string[][] }
  /** Who moved last, and whether that has won. */
  player?: string
  is_win?: Flag
}

/** What a seat did: it laid these cards, or none and passed. */
export interface CardAction {
  seat: number
  cards: string[]
  type: string
}

/** A table of cards that are laid in turn, as one of its seats sees it: `board_state` of its room. */
export interface CardTable {
  phase: string
  /** From the highest; a move names places in it. */
  my_hand: string[]
  my_seat: string
  my_seat_index: number
  seats: { seat: number; token: string; count?: number; team?: number }[]
  turn: string
  turn_seat: number
  /** What is to be beaten, and whose it is, or -1. */
  previous_play: CardAction | null
  table_owner: number
  /** The last action of each seat. */
  history: CardAction[]
  completed: Flag
}
export interface DoudizhuTable extends CardTable {
  /** The three cards that the landlord took. */
  bottom: string[]
  landlord: number
  /** "landlord" or "farmers"; empty until one of them is out. */
  winning_side: string
}
export interface GuandanTable extends CardTable {
  level_rank: string
  my_team: number
  partner_seat: number
  winning_team: number | null
  /** The seats that are out, the first one first. */
  finished_order: number[]
}
export interface PaodekuaiTable extends CardTable {
  winner_seat: number
}

/** A blackjack table, with all cards and the shoe. It goes on until nobody is there. */
export interface BlackjackRoomState extends RoomState {
  board_state?: BlackjackRound
  /** The member's place among the seats of the round, which may be fewer than the room's. */
  my_seat?: number
}

/** A quick match; once somebody is found, it comes with the room. */
export interface MatchState extends Partial<Omit<RoomState, 'status'>> {
  matched: Flag
  /** "matched", "waiting", or "fallback_to_pve" and "idle" when nobody will come. */
  status: string
  wait_seconds: number
}

/** The table shows by itself that something is going on, and the page says what went wrong. */
const call = <Answer,>(method: 'GET' | 'POST', url: string, data: object) =>
  requestClient.request<Answer>({ url, method, data, showLoading: false, silentBizError: true })
/** Asked each second: one that gets lost is no matter. */
const poll = <Answer,>(url: string, data: object) => requestClient.request<Answer>({ url, data, silent401: true, silentFail: true })

/** Rooms in which members play each other. Who wins there earns nothing. */
export const gameRoomApi = {
  createRoom: (wish: RoomWish) => call<RoomState>('POST', '/game/room/create', wish),
  joinRoomByCode: (body: { room_code: string; game_type?: string }) => call<RoomState>('POST', '/game/room/join', body),
  startMatch: (wish: RoomWish) => call<MatchState>('POST', '/game/room/match', wish),
  pollMatch: (query: { game_type: string }) => poll<MatchState>('/game/room/match', query),
  pollRoom: (query: { room_id: number; last_seq?: number }) => poll<RoomState>('/game/room', query),
  /** What the two numbers mean is the game's matter. A move is refused if the member has moved since `last_seq`. */
  submitMove: (body: { room_id: number; row: number; col: number; last_seq?: number }) => call<RoomState>('POST', '/game/room/move', body),
  resignRoom: (body: { room_id: number }) =>
    call<Pick<RoomState, 'result' | 'winner'> & Partial<RoomState>>('POST', '/game/room/resign', body),
  /** Without a room it ends the quick match. */
  leaveRoom: (body: { room_id?: number; game_type?: string }) =>
    requestClient.request({ url: '/game/room/leave', method: 'POST', data: body, silent401: true, silentFail: true, showLoading: false }),
}
