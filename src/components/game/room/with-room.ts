/**
 * A game that is played on this phone or in a room, as one model for `GameRound`:
 *   const isOnline = ref(false)                                  its mode, as it is chosen before a round
 *   const game = withRoom(local, useGameRoom('doudizhu', …), isOnline)
 * While `game.inRoom`, the round is the room's: it can't rest, and giving up takes the place of the pause.
 */
import { computed, ref, watch, type Ref } from 'vue'
import type { useGameRoom } from '@/composables/useGameRoom'
import type { RoundModel } from '../types'

/** So long each of them has. */
const TURN_SECONDS = 30

type Room = Pick<ReturnType<typeof useGameRoom>, 'phase' | 'busy' | 'turnLeft' | 'match' | 'leave' | 'resign' | 'wantsToResign'> &
  Pick<RoundModel, 'notice'>

export function withRoom<Game extends RoundModel>(game: Game, room: Room, isOnline: Ref<boolean>) {
  const inRoom = computed(() => room.phase.value !== 'idle')
  // A friend's link leads straight to a room.
  watch(inRoom, (now) => now && (isOnline.value = true), { flush: 'sync' })
  const either = <T,>(online: () => T, ownRef: Ref<T> | undefined) => computed(() => (inRoom.value ? online() : (ownRef?.value as T)))

  /** After a game, all ways to the next one are open again. */
  function play() {
    if (!isOnline.value) return game.play()
    return inRoom.value ? room.leave() : room.match()
  }

  const asking = ref(false)
  /** Whoever plays others gives up first, and may think better of it. */
  async function leave(): Promise<unknown> {
    asking.value = true
    const isSure = (await (room.phase.value === 'playing' ? room.wantsToResign() : game.leave?.())) !== false
    asking.value = isSure
    return isSure
  }

  return {
    ...game,
    inRoom,
    phase: either(() => (room.phase.value === 'ended' ? 'over' : 'playing'), game.phase),
    isBefore: either(() => false, game.isBefore),
    busy: computed(() => game.busy.value || room.busy.value),
    /** Games against members earn nothing, and say so themselves. */
    reward: either<RoundModel['reward']['value']>(() => ({ reward: null }), game.reward),
    result: either(() => ({}), game.result),
    notice: either(() => room.notice?.value, game.notice),
    secondsLeft: either(() => room.turnLeft.value ?? 0, game.secondsLeft),
    limit: either(() => (room.turnLeft.value === undefined ? 0 : TURN_SECONDS), game.limit),
    play,
    changeLevel: () => (inRoom.value ? room.leave() : game.changeLevel?.()),
    asking: computed(() => asking.value || !!game.asking?.value),
    leave,
    resign: room.resign,
  }
}
