/** The link game against a practice partner, whose score grows while the round runs. */
import { computed, ref } from 'vue'
import { useAction } from '@/composables/useAction'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { playEndCue } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import { useLinkTable } from '../link-game/useLinkTable'

export const [ROWS, COLS] = [6, 8]
const SECONDS = 90
/** The rival finds a pair every three seconds, worth 3 to 7 points. */
const RIVAL_SECONDS = 3
const rivalGains = () => Array.from({ length: SECONDS / RIVAL_SECONDS }, () => 3 + Math.floor(Math.random() * 5))

export function usePkLinkGame() {
  const { phase, start, settle, reward, sendAgain } = useGameRound('pk_link_game')
  const { prepare, ...played } = useLinkTable({ isOpen: () => phase.value === 'playing', onCleared: end })

  // The clock shows 00:00 for a last second. It runs on while the page is hidden, and the rival plays on by it.
  const clock = useGameClock({ onEnd: end })
  const timeLeft = computed(() => Math.max(0, clock.secondsLeft.value - 1))
  const gains = ref<number[]>([])
  const rivalScore = computed(() =>
    gains.value.slice(0, Math.floor(clock.elapsed.value / RIVAL_SECONDS)).reduce((sum, gain) => sum + gain, 0),
  )
  const hasWon = computed(() => !!played.game.value && played.game.value.score >= rivalScore.value)

  const { busy, run: play } = useAction(async () => {
    const deal = await prepare(ROWS, COLS, { hints: 2, shuffles: 2 })
    if (!(await start())) return
    gains.value = rivalGains()
    deal()
    clock.start(SECONDS + 1)
  })

  function end() {
    clock.stop()
    playEndCue(hasWon.value)
    const { score, pairs } = played.game.value!
    void settle(hasWon.value ? 'win' : 'lose', { score, duration_seconds: SECONDS - timeLeft.value, event_count: pairs })
  }

  const question = useLeaveQuestion({ ...clock, phase }, textsOf('gameKit'), clock.elapsed)

  return { ...played, ...question, phase, busy, timeLeft, rivalScore, hasWon, reward, play, sendAgain }
}
