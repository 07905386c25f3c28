/** A round against visitors from the stars: what the three keys do, what is heard and said, and what the server is told. */
import { watch } from 'vue'
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { useCanvasRound } from '@/composables/useCanvasRound'
import { NIGHT } from '@/game-kit/canvas/night'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { drawShooter, shooterField } from './draw'
import { fire, openShooter, SHIP, SHOOTER_ENEMIES, stepShooter, type Shooter, type ShooterEvent } from './rules'

export function useShooter() {
  const keys = useHeldKeys<'left' | 'right' | 'fire'>({
    keyboard: { ArrowLeft: 'left', KeyA: 'left', ArrowRight: 'right', KeyD: 'right', Space: 'fire' },
    onPress(key) {
      if (key === 'fire' && game.phase.value === 'playing' && fire(game.state)) playTapCue()
    },
  })
  const field = shooterField(() => game.isBefore.value)

  const game = useCanvasRound('shooting', {
    levels: [{ id: 'endless' }],
    every: 1 / 60,
    deal: () => openShooter(Math.random),
    look: ({ score, lives, level, wave, kills, bosses }: Shooter) => ({ score, lives, level, wave, kills, bosses }),
    figures: ({ score, level, kills, bosses }: Shooter) => ({ score, level, kills, bosses, event_count: kills }),
    step,
    draw: (stage, round: Shooter, ahead) => drawShooter(stage, field, round, ahead),
  })
  watch(game.phase, (now) => now !== 'playing' && keys.letGo())

  function step(round: Shooter, seconds: number) {
    round.way = (Number(keys.isHeld('right')) - Number(keys.isHeld('left'))) as Shooter['way']
    const events = stepShooter(round, seconds)
    for (const event of events) tell(event)
    if (events.some(({ type }) => type === 'damage')) playErrorCue()
    else if (events.some(({ type }) => type === 'kill' || type === 'power_up')) playCoinCue()
    if (round.isOver) game.end('lose')
  }

  function tell(event: ShooterEvent) {
    const { effects, size, state } = game
    switch (event.type) {
      case 'hit':
      case 'kill': {
        const { x, y } = field.spot(size, field.middleOf(event.at, 50))
        if (event.type === 'hit') return effects.sparks(x, y, { colour: '#FFF1B7', count: 4, size: 3 })
        effects.sparks(x, y, { colour: NIGHT.gold })
        return effects.words(x, y, `+${SHOOTER_ENEMIES[event.at.type].points}`, { size: 20 })
      }
      case 'damage': {
        const { x, y } = field.spot(size, field.middleOf({ x: state.x, y: SHIP.y }, SHIP.width, SHIP.height))
        effects.shake()
        effects.sparks(x, y, { colour: NIGHT.coral, count: 12 })
        return game.show()
      }
      case 'power_up':
        game.show()
        return game.notify({ key: `shooterPage.${event.isWasted ? 'shieldFull' : event.at.type}`, icon: 'star-filled' })
      case 'wave':
        return game.notify({ key: 'shooterPage.nextWave', values: { n: event.wave }, icon: 'flag-filled' })
    }
  }

  return Object.assign(game, { keys })
}
