/** Rooms in which members play each other: made, found by code or by a quick match, and played in. */
import { REFUSED } from '@/api/codes'
import type { gameRoomApi, RoomState } from '@/api/modules/game-room'
import { ROOM_STATUS } from '@/game-kit/room-answer'
import { answers, defineFamily, refuse, type Call } from '../../family'
import { noteTry, wrongTries } from '../../members/tries'
import { gameCode } from '../game-rows'
import { seek, startSeeking, stopSeeking } from '../room-queue'
import { judge, leaveRoom, leaveRooms, move, openRoom, openRoomOf, roomState, ROOM_GONE, runningRoomOf, sitDown, type Wish } from '../rooms'

/**
 * Five wrong codes are looked up; the next request is refused before any lookup.
 */
const MOST_WRONG_CODES = 5

/**
 * Reads what kind of room is wanted. The options come from the game's own judge, and a game whose
 * judge reads none gets an empty object.
 */
function wishIn({ input }: Call): Wish {
  const game = gameCode(input.text('game_type', undefined, 60))
  return { game, options: judge(game).options?.(input) ?? {} }
}

/**
 * Ends the member's search and then leaves rooms. The routes call it inside their transaction and
 * before they open a room, sit down or seek anew, so that a failure later on doesn't leave the
 * step half done.
 */
function leaveOthers({ db, memberId, now }: Call, game: string): void {
  stopSeeking(db, memberId)
  leaveRooms(db, memberId, now, game)
}

/** Whoever sits down reads seat and table by other names. */
const asSeated = (state: RoomState): RoomState => ({
  my_seat: state.my_player,
  seat_index: state.my_seat_index,
  table: state.board_state,
  ...state,
})

/** One in which a seat is free, or in which the member's own waits for them: they may have closed the app. */
function roomByCode({ db, memberId, input, now }: Call) {
  // The count belongs to the member, whichever codes were tried.
  const subject = `room:${memberId}`
  // Even a right code is refused here, with the same words as for a room that isn't there.
  if (wrongTries(db, subject, now) >= MOST_WRONG_CODES) refuse(REFUSED.notThere, ROOM_GONE)
  const askedRoom = { code: input.text('room_code', undefined, 20), game: gameCode(input.text('game_type', '', 60)) }
  // First a room with status 0 that isn't due yet, open to whoever has the code. Failing that, one
  // with status 1, but only if the member has a seat in it. An empty game matches rooms of every
  // game.
  const room =
    db.one<{ id: number; game: string }>(
      `SELECT id, game FROM game_room WHERE code = :code AND status = 0 AND due_at > :now AND (:game = '' OR game = :game)`,
      { ...askedRoom, now },
    ) ??
    db.one<{ id: number; game: string }>(
      `SELECT r.id, r.game FROM game_seat s JOIN game_room r ON r.id = s.room_id
      WHERE s.member_id = :memberId AND r.status = 1 AND r.code = :code AND (:game = '' OR r.game = :game)`,
      { ...askedRoom, memberId },
    )
  // The code of one's own room is no guess: it would begin the count anew.
  if (!room || openRoomOf(db, memberId, room.game) !== room.id) noteTry(db, subject, !!room, now)
  return room ?? refuse(REFUSED.notThere, ROOM_GONE)
}

/**
 * Asks the queue how the search stands and adds the room once there is one. The search's status is
 * spread last, so it replaces the status of the room in the answer.
 */
const found = (call: Call, game: string) => {
  const { status, seconds, roomId } = seek(call.db, call.memberId, game, call.now)
  const room = roomId ? asSeated(roomState(call.db, roomId, call.memberId, call.now)) : {}
  return { ...room, matched: !!roomId, status, wait_seconds: seconds }
}

export default defineFamily({
  routes: {
    'POST /game/room/create': answers<typeof gameRoomApi.createRoom>((call) => {
      const { db, memberId, now } = call
      const wish = wishIn(call)
      return db.transaction(() => {
        leaveOthers(call, wish.game)
        // Only the maker is seated at first; others come in through the join route.
        return roomState(db, openRoom(db, wish, [memberId], now), memberId, now)
      })
    }),

    'POST /game/room/join': answers<typeof gameRoomApi.joinRoomByCode>((call) => {
      const { db, memberId, now } = call
      // Stays outside the transaction, so that a wrong try is noted apart from it and the refusal
      // that follows doesn't concern it.
      const { id, game } = roomByCode(call)
      // Must be known before anything changes: whoever already has a seat here neither leaves
      // rooms nor sits down a second time.
      const isSeated = openRoomOf(db, memberId, game) === id
      return db.transaction(() => {
        if (!isSeated) {
          leaveOthers(call, game)
          sitDown(db, id, memberId, now)
        }
        // Read after sitting down, so that a newcomer's seat is in it. Of those seated before,
        // seat 0 of a waiting room is refused below, while a guest in another seat gets the state
        // again.
        const state = roomState(db, id, memberId, now)
        // Guests ask again when the answer got lost.
        if (isSeated && state.status === ROOM_STATUS.waiting && !state.my_seat_index)
          refuse(REFUSED.barred, '这是你自己的房间，把房间码发给好友吧')
        return asSeated(state)
      })
    }),

    'POST /game/room/match': answers<typeof gameRoomApi.startMatch>((call) => {
      const wish = wishIn(call)
      return call.db.transaction(() => {
        // With a game of this kind running, nothing is left and no search begins. Otherwise
        // leaving must come first: it also stops searches, and would end the new one.
        if (!runningRoomOf(call.db, call.memberId, wish.game, call.now)) {
          leaveOthers(call, wish.game)
          startSeeking(call.db, call.memberId, wish, call.now)
        }
        // Looks at once, so a partner who is already there is found in this same request.
        return found(call, wish.game)
      })
    }),
    'GET /game/room/match': answers<typeof gameRoomApi.pollMatch>((call) =>
      call.db.transaction(() => found(call, gameCode(call.input.text('game_type', undefined, 60)))),
    ),

    'GET /game/room': answers<typeof gameRoomApi.pollRoom>(({ db, memberId, input, now }) =>
      db.transaction(() => roomState(db, input.id('room_id'), memberId, now, input.integer('last_seq', 0, 0))),
    ),
    'POST /game/room/move': answers<typeof gameRoomApi.submitMove>(({ db, memberId, input, now }) => {
      const id = input.id('room_id')
      // A missing last_seq is read in two ways: the move gets the largest safe number, while the
      // state below is asked for from 0, as in polling.
      const since = input.integer('last_seq', Number.MAX_SAFE_INTEGER, 0)
      return db.transaction(() => {
        move(db, id, memberId, { row: input.integer('row', 0), col: input.integer('col'), since }, now)
        return roomState(db, id, memberId, now, input.integer('last_seq', 0, 0))
      })
    }),

    'POST /game/room/resign': answers<typeof gameRoomApi.resignRoom>(({ db, memberId, input, now }) =>
      db.transaction(() => leaveRoom(db, input.id('room_id'), memberId, now)),
    ),
    'POST /game/room/leave': answers<typeof gameRoomApi.leaveRoom>((call) => {
      const { db, memberId, input, now } = call
      return db.transaction(() => {
        // With a room named, only that one is left and a search goes on. Without one, the search
        // ends too.
        if (input.has('room_id')) leaveRoom(db, input.id('room_id'), memberId, now)
        // Somebody may have found them since they last asked.
        else leaveOthers(call, gameCode(input.text('game_type', '', 60)))
        return null
      })
    }),
  },
})
