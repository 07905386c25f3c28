/** A minute of throwing at targets: what a tap hits, and what is heard, seen and settled. */
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { playCoinCue, playErrorCue } from '@/game-kit/sound'
import { drawShooting, drawThrow } from './draw'
import { openShooting, SECONDS, shoot, stepShooting, type Shooting } from './rules'

const FLIGHT = 0.16

export function usePrecisionShot() {
  /** Counts and notices stand above the targets. */
  const top = uni.upx2px(224)
  const areaOf = ({ W, H }: { W: number; H: number }) => ({ W, H: H - top })

  const game = useCanvasRound('precision_shot', {
    levels: [{ id: 'minute' }],
    every: 1 / 60,
    deal: (_, seed): Shooting => openShooting(areaOf(seed > 1 ? game.size : { W: 375, H: 520 }), Math.random),
    look: ({ score, combo, lives, secondsLeft }: Shooting) => ({ score, combo, lives, left: Math.ceil(secondsLeft) }),
    figures: ({ score, hits, bestCombo, secondsLeft }: Shooting) => ({
      score,
      hits,
      bestCombo,
      duration_seconds: SECONDS - Math.ceil(secondsLeft),
      event_count: hits,
    }),
    step,
    draw: (stage, round: Shooting) => drawShooting(stage, round, { top, isBefore: game.isBefore.value }),
    fingers: 2,
    touch: { start: throwAt },
  })

  function step(round: Shooting, seconds: number) {
    round.area = areaOf(game.size)
    const gone = stepShooting(round, seconds)
    for (const { x, y } of gone) {
      game.effects.sparks(x, y + top, { colour: '#E5484D', count: 8 })
      game.effects.shake(0.6)
    }
    if (round.status !== 'playing') return game.end(round.status === 'won' ? 'win' : 'lose')
    if (!gone.length) return
    playErrorCue()
    game.show()
    game.notify({ key: 'gamePrecisionShotPage.missed', values: { n: round.lives }, icon: 'heart-filled' })
  }

  function throwAt({ x, y, W, H }: StagePoint) {
    const hit = shoot(game.state, x, y - top)
    const from = { x: W / 2, y: H - 60 }
    game.effects.add(FLIGHT, (pen, _, share) => drawThrow(pen, from, { x, y }, share))
    if (!hit) return game.show()
    const { target, points, isCentre } = hit
    const place = [target.x, target.y + top] as const
    game.effects.sparks(...place, { count: isCentre ? 14 : 8, speed: isCentre ? 130 : 90 })
    if (isCentre) game.effects.ring(...place)
    game.effects.words(...place, `+${points}`, { size: isCentre ? 32 : 24 })
    playCoinCue()
  }

  return game
}
