/** Blackjack at one table with other members. The server deals and judges; the member's own action shows at once. */
import { computed, ref, shallowRef, type Ref } from 'vue'
import { gameRoomApi } from '@/api/modules/game-room'
import { useFleeting } from '@/composables/useFleeting'
import { useGameRoom } from '@/composables/useGameRoom'
import { confirmDialog } from '@/utils/dialog'
import { act, ACTIONS, seatOutcome, type BlackjackAction, type BlackjackRound } from '@/game-kit/rules/blackjack/round'
import type { BlackjackScene } from '@/game-kit/rules/blackjack/scenes'
import { ROOM_STATUS } from '@/game-kit/room-answer'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { t, textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import '@/components/game/cards/room/texts'
import { refusalOf, toldOf } from './actions'
import { readRound, readSeat } from './read-round'
import { useReveal } from './useReveal'
import './texts'

const say = textsOf('blackjackPage')

interface Wish {
  scene: Ref<BlackjackScene>
  seatCount: Ref<number>
  /** Nobody else came. */
  alone: (reason: string) => void
}

export function useSharedTable({ scene, seatCount, alone }: Wish) {
  const table = shallowRef<BlackjackRound>()
  const mySeat = ref(0)
  const { revealed, isRevealing, reveal, clear } = useReveal()
  const notice = useFleeting<{ key: TextKey }>(1500)
  const tell = (key: TextKeys['blackjackPage']) => notice.show({ key: `blackjackPage.${key}` })
  /** The count of changes when the member's own action was shown: what the server told before it is out of date. */
  let ahead: number | undefined
  /** The last change that the server told of, and the one after which the member acted last: the answer to that may get lost. */
  let knownChange = 0
  let acted: number | undefined
  /** The settled round that was shown last. */
  let shown = ''

  const room = useGameRoom('blackjack21', {
    wish: () => ({
      seat_count: seatCount.value,
      scene_id: scene.value.id,
      decks: scene.value.decks,
      soft17_hit: Number(scene.value.soft17Hit),
      room_code_length: 6,
    }),
    say(event) {
      if (event === 'notYourTurn') return say('toastNotYet')
      if (event === 'moveFailed') return say('errMove')
      if (event === 'created') return say('friendInviteNote')
      return t(`cardRoom.${event}`, { all: room.room.value.seat_count ?? seatCount.value })
    },
    begin() {
      table.value = ahead = acted = undefined
      shown = ''
      clear()
    },
    apply(answer) {
      const { last_seq = 0 } = answer
      const next = readRound(answer)
      // Where changes aren't counted, the newest answer holds.
      if (!next || (ahead !== undefined && answer.last_seq !== undefined && last_seq <= ahead)) return false
      ahead = undefined
      const seat = readSeat(answer, next) ?? mySeat.value
      // Without an action of theirs, the clock has stood for the member.
      const wasMine = table.value?.phase === 'player' && table.value.turnSeat === seat && (next.phase === 'player' || next.result)
      if (wasMine && next.turnSeat !== seat && knownChange !== acted) tell('toastMissed')
      knownChange = last_seq
      mySeat.value = seat
      show(next)
      return false
    },
    hasTable: (answer) => !!readRound(answer),
    goesOn: true,
    // Only an action that the round allows is sent at all.
    isTurn: () => true,
    alone,
  })

  function show(next: BlackjackRound) {
    table.value = next
    if (next.phase === 'player') return clear()
    // The same end is told each second.
    const end = JSON.stringify([next.dealer, next.seats.map(({ hands }) => hands)])
    if (end === shown) return undefined
    shown = end
    if (!next.result?.seats[mySeat.value]) return undefined
    const outcome = seatOutcome(next, mySeat.value)
    return reveal(next.dealerDraws.length, () =>
      outcome === 'push' ? playTapCue() : playEndCue(outcome === 'win' || outcome === 'blackjack'),
    )
  }

  async function press(action: BlackjackAction) {
    const before = table.value
    if (!before || room.moving.value) return
    const refusal = refusalOf(before, mySeat.value, action)
    if (refusal) {
      playErrorCue()
      return tell(refusal)
    }
    const { round: next } = act(before, mySeat.value, action, Math.random)
    ahead = acted = room.room.value.last_seq ?? 0
    tell(toldOf(action, mySeat.value, before, next))
    show(next)
    const isTaken = await room.move(ACTIONS.indexOf(action) + 1, mySeat.value)
    if (ahead === undefined) return
    ahead = undefined
    if (isTaken) return
    // It didn't arrive: all is as before, until the server tells more.
    shown = ''
    notice.clear()
    show(before)
  }

  /** No other round follows, as far as the server tells. */
  const hasEnded = computed(() => !!room.room.value.ended || room.room.value.status === ROOM_STATUS.over)
  /** Nobody is asked at a table that has closed. At any other the others play on. */
  const mayLeave = async () =>
    hasEnded.value ||
    confirmDialog({ title: say('leaveTableTitle'), note: say('leaveTableNote'), yes: say('btnConfirm'), no: say('btnCancel') })

  /** Whoever gets up from a running round gives it up first, so that nobody waits for them. */
  function leave() {
    const { room_id } = room.room.value
    if (room_id && room.phase.value === 'playing') void gameRoomApi.resignRoom({ room_id }).catch(() => {})
    room.leave()
  }

  return {
    ...room,
    leave,
    isMeeting: computed(() => room.phase.value === 'waiting' || room.phase.value === 'matching'),
    table,
    mySeat,
    revealed,
    isOver: computed(() => table.value?.phase === 'settled' && !isRevealing.value),
    hasEnded,
    notice: notice.shown,
    press,
    mayLeave,
  }
}
