/** A run: how one jumps, what is heard of it, and what the server is told. */
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { useCanvasRound } from '@/composables/useCanvasRound'
import { canvasField } from '@/game-kit/canvas/field'
import { seededRandom } from '@/game-kit/rules/random'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { drawRun, VIEW } from './draw'
import { jump, metresOf, RUNNER, speedOf, startRun, stepRun, type RunnerRound } from './rules'

/**
 * Ties the rules to canvas, keys, touch and sound. The round itself is changed in jump and
 * stepRun; what is here passes input to them and turns their answers into effects.
 */
export function useRunner() {
  // isBefore must stay a function: game is declared further down, and reading it while the field
  // is being made would throw.
  const field = canvasField(VIEW.width, VIEW.height, { side: 0, bottom: uni.upx2px(320), panel: 500, isBefore: () => game.isBefore.value })
  useHeldKeys({ keyboard: { Space: 'jump', ArrowUp: 'jump', KeyW: 'jump' }, onPress: tap })

  const game = useCanvasRound('runner', {
    levels: [{ id: 'run' }],
    // The obstacles and bags draw on this generator alone, so the same seed deals the same
    // sequence of numbers.
    deal: (_, seed) => startRun(seededRandom(seed, 1)),
    look: (round: RunnerRound) => ({ metres: metresOf(round), coins: round.coins, lives: round.lives, speed: speedOf(round) }),
    // passed also counts obstacles that the duck ran into, so event_count is not the number of
    // successes.
    figures: (round) => ({
      score: metresOf(round),
      coins: round.coins,
      passed: round.passed,
      speed: speedOf(round),
      event_count: round.passed + round.coins,
    }),
    step,
    draw: (stage, round, ahead) => drawRun(stage, field, round, ahead),
    // Whoever rests a thumb on the screen jumps with the other.
    fingers: 2,
    touch: { start: tap },
  })

  // Keys and touches both end here. The cue follows the answer of jump, so a tap in mid-air stays
  // silent.
  function tap() {
    if (game.phase.value === 'playing' && jump(game.state)) playTapCue()
  }

  function step(round: RunnerRound, seconds: number) {
    const { caught, hit } = stepRun(round, seconds)
    // Taken after the step, so the sparks follow the new height. On the ground this is (100, 340)
    // in the field: the duck's front edge, 40 units above the line.
    const { x, y } = field.spot(game.size, { x: RUNNER.right - VIEW.left, y: VIEW.line - round.jumpHeight - 40 })
    // When a hit and a bag fall into one step, the hit alone is shown and heard; stepRun has
    // counted the bag all the same, unless that hit ended the run.
    if (hit) {
      game.effects.shake()
      game.effects.sparks(x, y, { colour: '#F26D5B', count: 12 })
      game.show()
      playErrorCue()
    } else if (caught.length) {
      game.effects.sparks(x, y)
      playCoinCue()
    }
    if (round.isOver) game.end('lose')
  }

  return game
}
