/** A round of hoops on either court: how the ball is charged and thrown, and what is heard, seen and settled. */
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { useCanvasRound } from '@/composables/useCanvasRound'
import { canvasField } from '@/game-kit/canvas/field'
import { playCoinCue, playTapCue } from '@/game-kit/sound'
import { thumbRoom } from '../thumb-room'
import { drawHoops, FIELD, overHoop } from './draw'
import {
  accuracyOf,
  ANGLE,
  charge,
  goalOf,
  hasWind,
  HOOP_MODES,
  isShort,
  openHoops,
  starsOf,
  stepHoops,
  throwBall,
  type Hoops,
} from './rules'

/** Of the key that throws, in px. */
export const KEY_SIZE = 92

export function useHoops(court: Hoops['court'], moreFigures: () => object = () => ({})) {
  const keys = useHeldKeys<'throw'>({ keyboard: { Space: 'throw' }, onPress: begin })
  const field = canvasField(FIELD.width, FIELD.height, { bottom: thumbRoom(KEY_SIZE) - 20, isBefore: () => game.isBefore.value })
  let level = 1
  let last: Hoops | undefined

  const game = useCanvasRound('basketball', {
    levels: HOOP_MODES,
    every: 1 / 60,
    deal: (mode) => openHoops(court, mode, Math.random, level, last),
    look: (round: Hoops) => ({
      score: round.score,
      left: Math.ceil(round.left),
      shots: round.shots,
      isCharging: round.held !== undefined,
      accuracy: accuracyOf(round),
      level: round.level,
      goal: goalOf(round),
      angle: round.angle,
      wind: hasWind(round) ? Math.round(10 * round.wind.way * round.wind.strength) / 10 : undefined,
    }),
    figures: (round: Hoops) => ({
      score: round.score,
      made: round.made,
      shots: round.shots,
      accuracy: accuracyOf(round),
      level: round.level,
      goal: goalOf(round),
      ...(court === 'pro' && { stars: starsOf(round) }),
      event_count: round.made,
      ...moreFigures(),
    }),
    step,
    draw: (stage, round: Hoops) => drawHoops(stage, field, round),
    touch: {
      // Wherever a finger lies, it charges.
      start: (_, finger) => keys.hold(finger, ['throw']),
      end: (_, finger) => keys.hold(finger, []),
      letGo() {
        keys.letGo()
        game.state.held = undefined
      },
    },
  })

  /** At once, as a quick tap may be over before the next step. */
  function begin() {
    if (game.phase.value === 'playing' && charge(game.state)) playTapCue()
  }

  function step(round: Hoops, seconds: number) {
    // Whoever presses while the last ball flies need not press again.
    if (keys.isHeld('throw')) begin()
    else if (throwBall(round) && isShort(round.shot!)) game.notify({ key: 'basketballPage.short', icon: 'info-filled' })
    const points = stepHoops(round, seconds)
    last = round
    if (round.isOver) return game.end('finished', court === 'plain' ? !!round.made : !!starsOf(round))
    if (!points) return
    const { x, y } = field.spot(game.size, overHoop(round))
    game.effects.words(x, y, `+${points}`, { size: 40 })
    game.effects.sparks(x, y + 60, { count: points > 2 ? 16 : 9, speed: 120 })
    playCoinCue()
    game.show()
  }

  const { changeLevel } = game
  return Object.assign(game, {
    keys,
    /** In less time, or in the wind, the goal of a high level is out of reach. */
    changeLevel() {
      level = 1
      changeLevel()
    },
    setAngle(angle: number) {
      game.state.angle = Math.min(ANGLE.most, Math.max(ANGLE.least, Math.round(angle) || ANGLE.usual))
      game.show()
    },
    /** The goal is higher there, and the hoop quicker. */
    async next() {
      level++
      await game.play()
      // It was not granted.
      if (game.phase.value === 'over') level--
    },
  })
}
