/**
 * A round against the clock that can be paused, and pauses by itself when its page is covered:
 *   const round = useClockRound('pipe_connect', { onTimeUp: () => end(false), onLeave: figures })
 *   if (await round.start({ difficulty }, 90)) …      90 seconds; the rest is as in `useGameRound`
 */
import { onHide } from '@dcloudio/uni-app'
import { useGameClock } from './useGameClock'
import { useGameRound } from './useGameRound'

interface Options {
  onTimeUp: () => void
  /** The figures of a round that is left unfinished. */
  onLeave?: () => Record<string, unknown>
}

export function useClockRound(gameType: string, { onTimeUp, onLeave }: Options) {
  const round = useGameRound(gameType, { onLeave })
  const { phase } = round
  const clock = useGameClock({ onEnd: onTimeUp, restsWhenHidden: true })

  async function start(options: Record<string, unknown>, seconds: number): Promise<boolean> {
    if (!(await round.start(options))) return false
    clock.start(seconds)
    return true
  }

  const settle: typeof round.settle = (...result) => {
    clock.stop()
    return round.settle(...result)
  }

  function pause() {
    if (phase.value !== 'playing') return
    phase.value = 'paused'
    clock.pause()
  }

  function resume() {
    if (phase.value !== 'paused') return
    phase.value = 'playing'
    clock.resume()
  }
  onHide(pause)

  return { ...round, start, settle, pause, resume, left: clock.left, elapsed: clock.elapsed }
}
