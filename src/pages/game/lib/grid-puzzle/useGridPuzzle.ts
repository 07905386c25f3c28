/** Rounds of the number slide without a limit. One begins as soon as the page is open, and with each size that is chosen. */
import { onLoad } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import { gameApi } from '@/api/modules/game'
import { useAction } from '@/composables/useAction'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { onSessionChanged } from '@/composables/useSessionChange'
import { playErrorCue, playTapCue, playWinCue } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import { isSolved, mixedTray, slideTile, solvedTray } from '../slide/tray'
import { MIXING_MOVES, scoreOf } from './rules'

/** The page comes to rest before its first round begins. */
const OPENING_MS = 300

export function useGridPuzzle() {
  const { phase, start, settle, reward, sendAgain } = useGameRound('grid_puzzle')
  const { later } = usePageTimers()
  const clock = useGameClock()
  const { record: stats, open: readStats } = useRecord(() => gameApi.getUserStats(), { failure: '加载最佳记录失败:' })

  const loading = ref(true)
  const size = ref(4)
  const tray = shallowRef(solvedTray(size.value))
  const steps = ref(0)
  const score = ref(0)
  /** The finished tray can be looked at without its card. */
  const isCardOpen = ref(false)

  /** The size that was tapped last, also while a tray is still awaited. */
  let wantedSize = size.value
  const { busy, run } = useAction(async () => {
    if (!(await start())) return
    const side = (size.value = wantedSize)
    tray.value = mixedTray(side, MIXING_MOVES, Math.random)
    steps.value = 0
    isCardOpen.value = false
    clock.start()
  })

  function deal(side: number = size.value) {
    wantedSize = side
    return run()
  }

  const question = useLeaveQuestion({ ...clock, phase }, textsOf('gameKit'), clock.elapsed)
  /** Another size gives up the tray. */
  const choose = (side: number) => question.replace(steps.value, () => deal(side))

  function tap(cell: number) {
    if (phase.value !== 'playing') return
    const next = slideTile(tray.value, cell)
    if (!next) return playErrorCue()
    tray.value = next
    steps.value++
    if (isSolved(next)) void win()
    else playTapCue()
  }

  async function win() {
    clock.stop()
    playWinCue()
    isCardOpen.value = true
    score.value = scoreOf(size.value, steps.value, clock.elapsed.value)
    await settle('win', { score: score.value, duration_seconds: clock.elapsed.value, event_count: steps.value })
    void readStats()
  }

  onLoad(() =>
    later(OPENING_MS, () => {
      loading.value = false
      void deal()
      void readStats()
    }),
  )
  // Whoever came as a visitor finds a tray after the login.
  onSessionChanged(() => phase.value === 'setup' && deal())

  return {
    ...question,
    phase,
    busy,
    loading,
    size,
    tray,
    steps,
    score,
    seconds: clock.elapsed,
    best: computed(() => stats.value?.best_grid_puzzle ?? '--'),
    isCardOpen,
    reward,
    pause: clock.pause,
    resume: clock.resume,
    deal,
    choose,
    tap,
    sendAgain,
  }
}
