/**
 * A game against other members, from the search for them to its end. Rooms are made, joined by a code, or found by a quick
 * match, and then followed: the server judges each move, and the page shows what it answers.
 *   const room = useGameRoom('connect_four', { wish: () => ({ board_size: 9 }), say, begin, apply, alone })
 *   onLoad((query) => room.open(pageQuery(query).room_code))        a friend's link joins at once, and who was playing goes on
 *   room.create()  room.join(code)  room.match()                    each asks for the login where it is missing
 *   room.move(row, col)  room.resign()  room.leave()
 */
import { onUnload } from '@dcloudio/uni-app'
import { computed, getCurrentInstance, onBeforeUnmount, ref, shallowRef } from 'vue'
import { isRefused } from '@/api/codes'
import { ROOM_REFUSED } from '@/api/codes/game-room'
import { gameRoomApi, type MatchState, type RoomWish } from '@/api/modules/game-room'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, noticeDialog, showToast } from '@/utils/dialog'
import { GIVEN_UP, readMatch, readRoom, ROOM_STATUS, type RoomAnswer as Answer } from '@/game-kit/room-answer'
import { handleGameStartError } from '@/game-kit/start-error'
import { playEndCue, playTapCue } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { numberIn } from '@/utils/fields'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { useAction } from './useAction'
import { usePageTimers } from './usePageTimers'
import { onSessionChanged } from './useSessionChange'

const sayOfGameRoom = textsOf('gameRoom')

export type RoomPhase = 'idle' | 'waiting' | 'matching' | 'playing' | 'ended'
/** How the members came together. Whoever joined while others were still missing is `seated`. */
type Meeting = 'joined' | 'seated' | 'matched' | 'arrived'
export type RoomOutcome = 'win' | 'lose' | 'draw'

const WAITING_MS = 2000
const PLAYING_MS = 1000
/** Then the computer plays. */
const PATIENCE_SECONDS = 5
const EARLY_MS = 50
/** After so long without an answer the page says so. A slow line takes half of it. */
const SILENCE_SECONDS = 8
/** So long a code is kept for whoever logs in first. */
const KEPT_CODE_MS = 10 * 60_000

const OUTCOMES: RoomOutcome[] = ['win', 'lose', 'draw']

interface RoomGame {
  wish: () => Omit<RoomWish, 'game_type'>
  /** Each game has its own words for these. */
  say: (event: 'created' | Meeting | 'notYourTurn' | 'moveFailed' | 'playOn' | 'resignNote') => string
  /** Clears the table for a game that begins. */
  begin: (answer: Answer) => void
  /** Takes each state that the server tells, with what the game adds to it, and answers whether that was the end. */
  apply(answer: Answer): boolean | void
  /** Nobody wants to play now: the computer does, and this is why. */
  alone: (reason: string) => void
  /** Where several win together: whether this seat is on the member's side. */
  isMySide?: (token: string) => boolean
  /** Whether an answer shows a table, in games that begin once all are there. Who joins any other game plays at once. */
  hasTable?: (answer: Answer) => boolean
  /** Whether the member is to act, where the table tells it and not the room. */
  isTurn?: () => boolean
  /** How it went for the member, where the table alone tells. */
  outcomeAt?: () => RoomOutcome | undefined
  /** Whether the member has played to the end while their partner plays on: leaving gives up nothing. */
  isOut?: () => boolean
  /** A server may end what it can't judge. Neither side hears then that it has won or lost. */
  isUndecided?: () => boolean
  /** After a round the next one follows at the same table. */
  goesOn?: boolean
  /** The seats of who opens a room and of who comes, where the server doesn't name them. */
  seats?: readonly [host: string, guest: string]
  /** A room that expires while it is played in ends the game with a result, as any other end does. */
  endsExpired?: boolean
}

export function useGameRoom(gameType: string, game: RoomGame) {
  const { wish, say, begin, apply, alone } = game
  const phase = ref<RoomPhase>('idle')
  const room = shallowRef<Answer>({})
  /** Seconds for which a quick match has been looked for. */
  const waited = ref(0)
  const outcome = shallowRef<{ result: string; mine: RoomOutcome }>()
  const seatOf = (place: 0 | 1): Answer => (game.seats ? { my_player: game.seats[place] } : {})
  /** Seconds since the server last told of the room. */
  const silence = ref(0)
  /** By a tap here. Whose game is told to have ended so without it let a turn pass. */
  const hasResigned = ref(false)
  const timers = usePageTimers()
  let stopAsking = () => {}
  /** Names the room as long as the member plays there, for a page that is loaded anew. */
  const seatKey = `room_seat_${gameType}`

  function ask(everyMs: number, task: () => unknown) {
    stopAsking()
    stopAsking = timers.every(everyMs, task)
  }

  function follow(everyMs: number) {
    silence.value = 0
    ask(everyMs, () => {
      silence.value += everyMs / 1000
      void look()
    })
  }

  function reset() {
    stopAsking()
    removeStorageSafe(seatKey)
    silence.value = 0
    phase.value = 'idle'
    room.value = {}
    outcome.value = undefined
  }

  // ── ways in ──
  const { busy, run: enter } = useAction((way: () => Promise<void>) => way())
  const isFree = () => !busy.value && (phase.value === 'idle' || phase.value === 'ended')

  function isMember(): boolean {
    if (getAccessToken()) return true
    handleGameStartError({ needLogin: true, message: sayOfGameRoom('loginNote') })
    return false
  }

  async function refuse(error: unknown, title: string, words: string) {
    reset()
    if (!timers.isGone() && !isAlreadyTold(error)) await noticeDialog({ title, note: reasonOr(error, words), ok: sayOfGameRoom('gotIt') })
  }

  function create() {
    if (!isFree() || !isMember()) return
    void enter(async () => {
      try {
        const answer = { ...seatOf(0), ...readRoom(await gameRoomApi.createRoom({ ...wish(), game_type: gameType })) }
        if (timers.isGone()) return tellGone(answer.room_id)
        room.value = answer
        phase.value = 'waiting'
        follow(WAITING_MS)
        showToast(say('created'))
      } catch (error) {
        await refuse(error, sayOfGameRoom('createFailed'), sayOfGameRoom('tryLater'))
      }
    })
  }

  let keptCode: { code: string; at: number } | undefined
  function join(typed = '') {
    const code = typed.trim()
    if (!code || !isFree()) return
    keptCode = { code, at: Date.now() }
    if (!isMember()) return
    keptCode = undefined
    void enter(async () => {
      try {
        const answer = readRoom(await gameRoomApi.joinRoomByCode({ room_code: code, game_type: gameType }))
        if (!(answer.room_id! > 0)) throw new Error(sayOfGameRoom('gone'))
        // Nobody sits there any more, and the friend must not wait.
        if (timers.isGone()) return tellGone(answer.room_id)
        sit({ ...answer, room_code: answer.room_code || code }, answer.last_seq ? 'returned' : 'joined')
      } catch (error) {
        // The link of an earlier game still stands in the address of a page that is loaded anew.
        if (await sitAgain()) return
        await refuse(error, sayOfGameRoom('joinFailed'), sayOfGameRoom('gone'))
      }
    })
  }
  onSessionChanged(() => {
    if (keptCode && getAccessToken() && Date.now() - keptCode.at < KEPT_CODE_MS) join(keptCode.code)
  })

  function match() {
    if (!isFree() || !isMember()) return
    phase.value = 'matching'
    waited.value = 0
    void enter(async () => {
      try {
        const answer: Partial<MatchState> = (await gameRoomApi.startMatch({ ...wish(), game_type: gameType })) ?? {}
        if (phase.value !== 'matching') return leaveMatch(answer)
        // A game of theirs still goes on: that is where they sit.
        if (answer.matched) return sit(readMatch(answer), answer.last_seq ? 'returned' : 'matched')
        const begun = Date.now()
        ask(PLAYING_MS, () => lookForMatch(begun))
      } catch (error) {
        if (phase.value !== 'matching') return
        reset()
        if (!isAlreadyTold(error)) showToast(reasonOr(error, sayOfGameRoom('matchFailed')))
      }
    })
  }

  async function lookForMatch(begun: number) {
    const answer = await gameRoomApi.pollMatch({ game_type: gameType }).then(
      (matchState): Partial<MatchState> => matchState ?? {},
      () => undefined,
    )
    // Without a room there is none to leave, and the member may wait in another one by now.
    if (phase.value !== 'matching') return answer?.room_id && leaveMatch(answer)
    if (answer?.matched || answer?.status === 'matched') return sit(readMatch(answer), 'matched')
    // On a slow line a question takes longer than a second. A clock may ring a little early.
    const seconds = Math.floor((Date.now() - begun + EARLY_MS) / 1000)
    if (answer) waited.value = Math.max(numberIn(answer, 'wait_seconds'), seconds)
    const isOver = answer?.status === 'fallback_to_pve' || answer?.status === 'idle'
    if (!isOver && Math.max(waited.value, seconds) < PATIENCE_SECONDS) return
    if (!isOver) stopLooking()
    reset()
    alone(sayOfGameRoom(answer ? 'nobody' : 'matchTimeout'))
  }

  /** Whoever closed the app or loaded the page anew goes on with their game. Answers whether there is one. */
  async function sitAgain(): Promise<boolean> {
    const id = readStorageSafe(seatKey, 0)
    removeStorageSafe(seatKey)
    if (!id || !getAccessToken()) return false
    const answer = readRoom(await gameRoomApi.pollRoom({ room_id: id }).catch(() => undefined))
    if (answer.status !== ROOM_STATUS.playing || timers.isGone()) return false
    sit(answer, 'returned')
    return true
  }

  const tellGone = (id?: number) => void gameRoomApi.leaveRoom(id ? { room_id: id } : { game_type: gameType }).catch(() => {})
  const stopLooking = () => tellGone()
  /** Found after the member had stopped looking: the other one must not wait. */
  const leaveMatch = ({ room_id }: { room_id?: number }) => tellGone(room_id)

  /** All are there, or as many as have come so far. */
  function sit(roomAnswer: Answer, meeting: Meeting | 'returned') {
    if (!roomAnswer.room_id) return
    const answer = { ...seatOf(1), ...roomAnswer }
    const isEarly = meeting === 'joined' && game.hasTable?.(answer) === false
    const { status = isEarly ? ROOM_STATUS.waiting : ROOM_STATUS.playing } = answer
    const isWaiting = status === ROOM_STATUS.waiting
    outcome.value = undefined
    hasResigned.value = false
    room.value = answer
    const words = meeting === 'returned' ? sayOfGameRoom('returned') : say(meeting === 'joined' && isWaiting ? 'seated' : meeting)
    // A game may be over before its first member has looked again.
    if (status < ROOM_STATUS.over) showToast(words, { duration: 1800 })
    if (isWaiting) {
      phase.value = 'waiting'
      return follow(WAITING_MS)
    }
    phase.value = 'playing'
    writeStorageSafe(seatKey, answer.room_id)
    begin(answer)
    take(answer)
    if (phase.value !== 'playing') return
    follow(PLAYING_MS)
    // Not each answer to a meeting tells all of the table.
    if (!answer.moves) void look()
  }

  // ── at the table ──
  /** The member was away for too long, while the others played on. */
  function loseSeat() {
    reset()
    showToast(sayOfGameRoom('seatGone'))
  }
  const { run: look } = useAction(async () => {
    const { room_id: id, last_seq } = room.value
    if (!id || phase.value === 'ended') return
    const roomState = await gameRoomApi
      .pollRoom({ room_id: id, last_seq: (phase.value === 'playing' && last_seq) || 0 })
      .catch((error: unknown) => void (id === room.value.room_id && isRefused(error, ROOM_REFUSED.seatGone) && loseSeat()))
    if (id !== room.value.room_id || !roomState) return
    silence.value = 0
    const answer = readRoom(roomState)
    if (answer.status === ROOM_STATUS.expired && !(game.endsExpired && phase.value === 'playing')) {
      reset()
      return showToast(sayOfGameRoom('expired'))
    }
    if (phase.value !== 'waiting') return take(answer)
    const isDealt = answer.started || (answer.status === undefined ? game.hasTable?.(answer) : answer.status >= ROOM_STATUS.playing)
    if (isDealt) sit({ ...room.value, status: ROOM_STATUS.playing, ...answer }, 'arrived')
    else room.value = { ...room.value, ...answer }
  })

  /** An answer that was overtaken by a later one tells nothing new. */
  function take(answer: Answer) {
    if (phase.value !== 'playing' || (answer.last_seq ?? Infinity) < (room.value.last_seq ?? 0)) return
    room.value = { ...room.value, ...answer }
    const { ended, status = ROOM_STATUS.playing, result } = room.value
    const isOver = apply(answer) || ended || status >= ROOM_STATUS.over
    if (!isOver || game.goesOn) return
    const mine = mineIn(room.value)
    end(result || mine, mine)
  }

  function mineIn({ my_result, my_settlement, winner, result = '' }: Answer): RoomOutcome {
    const toldOutcome = [my_result, my_settlement?.result].find((how) => OUTCOMES.includes(how as RoomOutcome)) as RoomOutcome | undefined
    const hasWon = !!winner && (winner === room.value.my_player || !!game.isMySide?.(winner))
    if (toldOutcome || GIVEN_UP.includes(result)) return toldOutcome ?? (hasWon ? 'win' : 'lose')
    return game.outcomeAt?.() ?? (!winner || winner === 'draw' ? 'draw' : hasWon ? 'win' : 'lose')
  }

  function end(result: string, mine: RoomOutcome) {
    if (phase.value !== 'playing') return
    stopAsking()
    removeStorageSafe(seatKey)
    phase.value = 'ended'
    outcome.value = { result, mine }
    const isGivenUp = hasResigned.value || GIVEN_UP.includes(result)
    if (mine === 'draw' || (!isGivenUp && game.isUndecided?.())) playTapCue()
    else playEndCue(mine === 'win')
  }

  const isMyTurn = computed(() => {
    const { turn, my_player } = room.value
    return phase.value === 'playing' && (game.isTurn ? game.isTurn() : !!turn && turn === my_player)
  })

  /** Seconds of the turn, where the server tells of them. Without a connection they pass all the same. */
  const turnLeft = computed(() => {
    const { deadline_remaining: seconds } = room.value
    return seconds === undefined ? undefined : Math.max(0, seconds - Math.max(0, silence.value - 1))
  })

  const { busy: moving, run: move } = useAction(async (row: number, col: number) => {
    const { room_id: id, last_seq } = room.value
    if (phase.value !== 'playing' || !id) return false
    if (!isMyTurn.value) {
      showToast(say('notYourTurn'))
      return false
    }
    try {
      take(readRoom(await gameRoomApi.submitMove({ room_id: id, row, col, last_seq })))
      if (phase.value === 'playing') playTapCue()
      return true
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('moveFailed')))
      void look()
      return false
    }
  })

  /** On the way out, too: closing the page then tells the server, and without a connection the clock does. */
  const wantsToResign = async () =>
    !!game.isOut?.() ||
    confirmDialog({
      title: sayOfGameRoom('resignTitle'),
      note: say('resignNote'),
      yes: sayOfGameRoom('resign'),
      no: say('playOn'),
    })

  async function resign() {
    if (phase.value !== 'playing' || !(await wantsToResign()) || phase.value !== 'playing') return
    if (game.isOut?.()) return leave()
    hasResigned.value = true
    try {
      // The game may have ended otherwise just before.
      const answer = readRoom(await gameRoomApi.resignRoom({ room_id: room.value.room_id! }))
      end(answer.result || 'resign', mineIn({ ...answer, result: 'resign' }))
    } catch (error) {
      hasResigned.value = false
      if (!isAlreadyTold(error)) showToast(reasonOr(error, sayOfGameRoom('resignFailed')))
    }
  }

  /** Out of the room or the search, whatever the state. Who leaves a game has lost it. */
  function leave() {
    const [now, { room_id }] = [phase.value, room.value]
    reset()
    if (now === 'matching') stopLooking()
    else if (room_id) tellGone(room_id)
  }
  onUnload(leave)
  if (getCurrentInstance()) onBeforeUnmount(leave)
  // #ifdef H5
  // The browser closes a page without a word to the framework, and friends would wait in vain. Whoever plays may come back.
  const close = () => phase.value === 'playing' || leave()
  window.addEventListener('pagehide', close)
  if (getCurrentInstance()) onBeforeUnmount(() => window.removeEventListener('pagehide', close))
  // #endif

  return {
    phase,
    /** What the server told last. */
    room,
    waited,
    outcome,
    hasResigned,
    busy,
    moving,
    isMyTurn,
    turnLeft,
    /** The server has not been heard of for a while. */
    isCutOff: computed(() => silence.value > SILENCE_SECONDS),
    create,
    join,
    match,
    /** A friend's link names the room. */
    open: (code?: string) => (code ? join(code) : void enter(async () => void (await sitAgain()))),
    move,
    wantsToResign,
    resign,
    leave,
  }
}
