/**
 * For games that one finger leads, also when they are played with two thumbs: one comes down before the other is lifted, or rests on
 * the screen. The newest leads:
 *   fingers: 2,
 *   touch: newestFinger({ start: lead, move: lead })
 */
import type { StageTouch } from './useCanvasRound'

type Step = NonNullable<StageTouch['end']>

export function newestFinger({ start, move, end, cancel = end, letGo }: StageTouch): StageTouch {
  let newest: number | undefined
  const lift =
    (step?: Step): Step =>
    (at, finger) => {
      if (finger !== newest) return
      newest = undefined
      step?.(at, finger)
    }
  return {
    start(at, finger) {
      newest = finger
      start?.(at, finger)
    },
    move(at, finger) {
      newest ??= finger
      if (finger === newest) move?.(at, finger)
    },
    end: lift(end),
    cancel: lift(cancel),
    letGo() {
      newest = undefined
      letGo?.()
    },
  }
}
