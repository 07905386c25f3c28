/**
 * A round against the clock that can be paused, and pauses by itself when its page is covered:
 *   const round = useClockRound('pipe_connect', { onTimeUp: () => end(false), onLeave: figures })
 *   if (await round.start({ difficulty }, 90)) …      90 seconds; the rest is as in `useGameRound`
 */
import { onHide, onShow } from '@dcloudio/uni-app'
import { ref } from 'vue'
import { playTapCue } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import { useGameClock } from './useGameClock'
import { useGameRound, type RoundOptions } from './useGameRound'
import { useLeaveQuestion } from './useLeaveQuestion'

type Figures = Record<string, unknown>
interface Options extends RoundOptions {
  onTimeUp: () => void
}

export function useClockRound(gameType: string, { onTimeUp, onBegin, ...more }: Options) {
  const round = useGameRound(gameType, {
    ...more,
    onBegin() {
      limit.value = granted
      clock.start(granted)
      onBegin?.()
    },
  })
  const { phase } = round
  const clock = useGameClock({ onEnd: onTimeUp, restsWhenHidden: true })
  const limit = ref(1)
  /** The seconds of the round that is being opened. */
  let granted = 1
  /** A start may be answered after somebody left the page for a moment. */
  let isHidden = false

  async function start(options: Figures, seconds: number, unplayed = (): Figures => ({ reason: 'unload' })): Promise<boolean> {
    granted = seconds
    const isGranted = !!(await round.start(options, unplayed))
    if (isGranted && isHidden) rest()
    return isGranted
  }

  const settle: typeof round.settle = (...result) => {
    clock.stop()
    return round.settle(...result)
  }

  function rest() {
    if (phase.value !== 'playing') return
    phase.value = 'paused'
    clock.pause()
  }

  function pause() {
    if (phase.value === 'playing') playTapCue()
    rest()
  }

  function resume() {
    if (phase.value !== 'paused') return
    phase.value = 'playing'
    clock.resume()
    playTapCue()
  }
  onShow(() => (isHidden = false))
  onHide(() => {
    isHidden = true
    rest()
  })

  return {
    ...round,
    ...useLeaveQuestion({ phase, pause, resume }, textsOf('gameKit'), clock.elapsed),
    start,
    settle,
    pause,
    resume,
    /** More seconds, or fewer. */
    addTime: clock.add,
    secondsLeft: clock.secondsLeft,
    /** How many seconds the round had when it began. */
    limit,
    elapsed: clock.elapsed,
  }
}
