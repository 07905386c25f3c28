/** A round of looking for differences: what taps and the clock do to it, and what is heard, said and sent. */
import { computed, shallowRef } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import type { Point } from '@/composables/usePointer'
import { seededRandom } from '@/game-kit/rules/random'
import { playCoinCue, playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKey } from '@/utils/i18n'
import { differencesLeft, layoutSpotDiffRound, SPOT_DIFF, tapSpotDiff } from './rules'

/** Before a round, an example with its first difference found. */
const EXAMPLE = { ...layoutSpotDiffRound(seededRandom(8, 1)), found: [0] }

export function useSpotDiff() {
  const clock = useClockRound('spot_diff', { onTimeUp: () => end(false), onLeave: () => figures() })
  const { phase, isBefore } = clock
  const round = shallowRef(EXAMPLE)
  const hasWon = computed(() => !differencesLeft(round.value))
  const notice = useFleeting<{ key: TextKey }>(1600)
  // 00:00 is seen for a second before the round ends.
  const secondsLeft = computed(() => Math.max(0, clock.secondsLeft.value - 1))

  const figures = () => ({
    score: round.value.score,
    duration_seconds: SPOT_DIFF.seconds - secondsLeft.value,
    event_count: round.value.found.length,
  })

  const { busy, run: play } = useAction(async () => {
    void clock.settle('cancelled', figures())
    if (!(await clock.start({}, SPOT_DIFF.seconds + 1))) return
    round.value = layoutSpotDiffRound(Math.random)
    notice.clear()
    playTapCue()
  })

  function end(won: boolean) {
    notice.clear()
    void clock.settle(won ? 'win' : 'lose', figures())
    playEndCue(won)
  }

  function tap(point: Point) {
    if (isBefore.value) return void play()
    if (phase.value !== 'playing') return
    const last = round.value
    const next = (round.value = tapSpotDiff(last, point))
    if (next === last) return notice.show({ key: 'spotDiffPage.otherSide' })
    if (!differencesLeft(next)) return end(true)
    if (!next.lives) return end(false)
    const isHit = next.lives === last.lives
    if (isHit) playCoinCue()
    else playErrorCue()
    notice.show({ key: `spotDiffPage.${isHit ? 'found' : 'missed'}` })
  }

  return {
    ...clock,
    secondsLeft,
    limit: computed(() => SPOT_DIFF.seconds),
    round,
    result: round,
    hasWon,
    notice: notice.shown,
    busy,
    play,
    tap,
  }
}
