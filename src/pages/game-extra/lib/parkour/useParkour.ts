/** A run: how one jumps, what is heard of it, and what the server is told. */
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { useCanvasRound } from '@/composables/useCanvasRound'
import { seededRandom } from '@/game-kit/rules/random'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { drawParkour, TEN } from './draw'
import { jumpParkour, layParkour, parkourMetres, parkourScore, startParkour, stepParkour, type ParkourRun } from './rules'

export function useParkour() {
  useHeldKeys({ keyboard: { Space: 'jump', ArrowUp: 'jump', KeyW: 'jump' }, onPress: tap })

  const game = useCanvasRound('parkour', {
    levels: [{ id: 'run' }],
    deal: (_, seed) => startParkour(seededRandom(seed, 1)),
    look: (run: ParkourRun) => ({ metres: parkourMetres(run), coins: run.coins, lives: run.lives }),
    figures: (run) => ({ score: parkourScore(run), metres: parkourMetres(run), coins: run.coins, event_count: run.coins }),
    step,
    // Before a round the panel covers the path.
    draw: (stage, run, ahead) => drawParkour(stage, run, ahead, game.isBefore.value ? stage.H * 0.34 : 0),
    // Whoever rests a thumb on the screen jumps with the other.
    fingers: 2,
    touch: { start: tap },
  })

  function tap() {
    if (game.phase.value === 'playing' && jumpParkour(game.state)) playTapCue()
  }

  function step(run: ParkourRun, seconds: number) {
    const { caught, isHit } = stepParkour(run, seconds, game.size)
    const { x, ground, runner } = layParkour(game.size)
    const y = ground - run.height - runner / 2
    if (isHit) {
      game.effects.shake()
      game.effects.sparks(x + runner / 2, y, { colour: '#F26D5B', count: 12 })
      game.show()
      playErrorCue()
    } else if (caught) {
      game.effects.sparks(x, y)
      game.effects.add(0.8, (context, _, share) => {
        context.globalAlpha = 1 - share ** 3
        TEN(context, x, y - runner * (1 + share))
      })
      playCoinCue()
    }
    if (run.isOver) game.end('lose')
  }

  return game
}
