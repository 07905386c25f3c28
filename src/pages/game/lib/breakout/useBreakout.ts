/** Walls of bricks, one after the other: how the paddle follows finger and keys, and what is heard, seen and settled. */
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { newestFinger } from '@/composables/newest-finger'
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { canvasField } from '@/game-kit/canvas/field'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { colourOf, drawBreakout, FIELD } from './draw'
import { BOARD, BRICK, movePaddle, nextWall, openBreakout, stepBreakout, type Breakout, type BreakoutEvent } from './rules'

/** Units a second, by the keyboard. */
const KEY_SPEED = 560

export function useBreakout() {
  const field = canvasField(FIELD.width, FIELD.height, { isBefore: () => game.isBefore.value, panel: 380 })
  const keys = useHeldKeys<'left' | 'right'>({ keyboard: { ArrowLeft: 'left', KeyA: 'left', ArrowRight: 'right', KeyD: 'right' } })
  let finger: number | undefined
  /** The wall that is cleared, while the next one is being opened. */
  let cleared: Breakout | undefined
  let level = 1

  const game = useCanvasRound('brick_breaker', {
    levels: [{ id: 'wall' }],
    every: 1 / 60,
    deal: () => (cleared ? nextWall(cleared) : openBreakout(Math.random, level)),
    look: ({ score, lives, level }: Breakout) => ({ score, lives, level }),
    figures: ({ score, broken, lives, level, bricks }: Breakout) => ({
      score,
      lives,
      level,
      bricks_left: bricks.filter(({ isAlive }) => isAlive).length,
      event_count: broken,
    }),
    step,
    draw: (stage, round: Breakout, ahead) => drawBreakout(stage, field, round, ahead),
    fingers: 2,
    touch: newestFinger({
      start: ({ x }) => void (finger = x),
      move: follow,
      end: () => void (finger = undefined),
      letGo() {
        finger = undefined
        keys.letGo()
      },
    }),
  })

  function follow({ x }: StagePoint) {
    if (finger !== undefined) movePaddle(game.state, (x - finger) / field.view(game.size).scale)
    finger = x
  }

  function step(round: Breakout, seconds: number) {
    const way = Number(keys.isHeld('right')) - Number(keys.isHeld('left'))
    if (way) movePaddle(round, way * KEY_SPEED * seconds)
    const events = stepBreakout(round, seconds)
    for (const event of events) tell(event)
    const has = (type: BreakoutEvent['type']) => events.some((event) => event.type === type)
    if (round.status !== 'playing') return game.end(round.status === 'won' ? 'win' : 'lose')
    if (has('lost')) playErrorCue()
    else if (has('brick')) playCoinCue()
    else if (has('paddle')) playTapCue()
  }

  function tell(event: BreakoutEvent) {
    const { effects, size } = game
    if (event.type === 'brick') {
      const { brick } = event
      const { x, y } = field.spot(size, { x: brick.x + BRICK.width / 2, y: brick.y + BRICK.height / 2 })
      effects.sparks(x, y, { colour: colourOf(brick.colour), count: 7, speed: 70, size: 3.4 })
      effects.words(x, y, `+${brick.points}`, { size: 18 })
    }
    if (event.type !== 'lost') return
    const { x, y } = field.spot(size, { x: event.x, y: BOARD.height })
    effects.sparks(x, y, { colour: '#FFFDF8', count: 10 })
    effects.shake()
    game.show()
    if (game.state.lives) game.notify({ key: 'breakoutPage.again', values: { n: game.state.lives }, icon: 'heart-filled' })
  }

  /** With the lives that are left, and all points. */
  async function next() {
    cleared = game.state
    await game.play()
    cleared = undefined
    level = game.state.level
  }

  return Object.assign(game, { next })
}
