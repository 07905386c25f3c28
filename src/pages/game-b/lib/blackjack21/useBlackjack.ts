/** Blackjack as the page plays it: against computer players, or at a table with other members. */
import { computed, ref, watch } from 'vue'
import { showToast } from '@/utils/dialog'
import { legalActions, type BlackjackAction } from '@/game-kit/rules/blackjack/round'
import { BLACKJACK_SCENES, sceneById } from '@/game-kit/rules/blackjack/scenes'
import { useOwnTable } from './useOwnTable'
import { useSharedTable } from './useSharedTable'

export type BlackjackMode = 'pve' | 'online'
const MOST_SEATS = 4

export function useBlackjack() {
  const mode = ref<BlackjackMode>('pve')
  const levelId = ref<string>(BLACKJACK_SCENES[0]!.id)
  const scene = computed(() => sceneById(levelId.value))
  const wantedSeats = ref(1)
  /** Nobody opens a room for themselves. */
  const seatChoices = computed(() => (mode.value === 'pve' ? [1, 2, 3, MOST_SEATS] : [2, 3, MOST_SEATS]))
  const seatCount = computed({ get: () => Math.max(wantedSeats.value, seatChoices.value[0]!), set: (count) => (wantedSeats.value = count) })

  const ownTable = useOwnTable({ scene, seatCount })
  const shared = useSharedTable({
    scene,
    seatCount,
    alone(reason) {
      wantedSeats.value = seatCount.value
      mode.value = 'pve'
      showToast(reason)
      ownTable.playForNothing()
    },
  })

  const inRoom = computed(() => shared.phase.value !== 'idle')
  // A friend's link leads straight to a table.
  watch(inRoom, (now) => now && (mode.value = 'online'), { flush: 'sync' })

  const table = computed(() => (inRoom.value ? shared : ownTable).table.value)
  const mySeat = computed(() => (inRoom.value ? shared.mySeat.value : 0))

  const asking = ref(false)
  async function leave(): Promise<boolean> {
    asking.value = true
    const isSure = await (shared.phase.value === 'playing' ? shared.mayLeave() : ownTable.mayLeave())
    // From a shared table the way leads back to where others are offered.
    const isTable = isSure && inRoom.value
    if (isTable) shared.leave()
    asking.value = isSure && !isTable
    return asking.value
  }

  return {
    mode,
    levelId,
    scene,
    seatChoices,
    seatCount,
    ownTable,
    shared,
    inRoom,
    phase: computed(() => (inRoom.value ? 'playing' : ownTable.phase.value)),
    isBefore: computed(() => !inRoom.value && ownTable.isBefore.value),
    busy: computed(() => ownTable.busy.value || shared.busy.value),
    notice: computed(() => (inRoom.value ? shared : ownTable).notice.value),
    /** The last card has no score: the server pays by a fixed one. */
    result: computed(() => ({})),
    reward: ownTable.reward,
    sendAgain: ownTable.sendAgain,
    changeLevel: ownTable.changeTable,
    play: () => (mode.value === 'pve' ? ownTable.play() : shared.match()),
    table,
    mySeat,
    revealed: computed(() => (inRoom.value ? shared : ownTable).revealed.value),
    /** All cards lie open. */
    isOver: computed(() => (inRoom.value ? shared : ownTable).isOver.value),
    legal: computed(() => (table.value ? legalActions(table.value, mySeat.value) : [])),
    /** "again" leads from a table that has closed back to where others are offered. */
    press: (action: BlackjackAction | 'again') =>
      action === 'again' ? shared.leave() : void (inRoom.value ? shared : ownTable).press(action),
    asking,
    leave,
  }
}
