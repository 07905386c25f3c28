/** A round in the arena: a finger leads the duck to and fro, and this is what is heard, said and sent. */
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { newestFinger } from '@/composables/newest-finger'
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { canvasField } from '@/game-kit/canvas/field'
import { NIGHT } from '@/game-kit/canvas/night'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKeys } from '@/utils/i18n'
import { drawSurvival } from './draw'
import { ARENA, SURVIVAL_DIFFICULTIES } from './levels'
import { createSurvivalState, setSurvivalTarget, stepSurvival, survivalStars, type Survival, type SurvivalEvent } from './rules'

/** Hits come many a second: one in so many seconds is heard. */
const HIT_CUE = 0.19

/** What is seen before a round: the duck in the midst of it. */
function inTheMidst(): Survival {
  const round = createSurvivalState('medium', 3)
  for (let i = 0; i < 1000; i++) stepSurvival(round, 1 / 60)
  return round
}

const figuresOf = (round: Survival) => ({
  score: round.score,
  won: round.status === 'won',
  stars: survivalStars(round),
  reason: round.reason as string,
  difficulty: round.config.id,
  time_left: Math.floor(round.config.duration - round.elapsed),
  survived: Math.floor(round.elapsed),
  health: round.health,
  max_health: round.maxHealth,
  kills: round.kills,
  shots: round.shots,
  hits: round.hits,
  best_combo: round.bestCombo,
  wave: round.wave,
  upgrades: round.upgradeLevel,
  duration_seconds: Math.max(1, Math.round(round.elapsed)),
  event_count: round.eventCount,
})

export function useBulletSurvival() {
  const keys = useHeldKeys<'left' | 'right'>({ keyboard: { ArrowLeft: 'left', ArrowRight: 'right', KeyA: 'left', KeyD: 'right' } })
  const field = canvasField(ARENA.width, ARENA.height, { top: uni.upx2px(152), isBefore: () => game.isBefore.value })
  const still = inTheMidst()
  let lastHit = 0

  const game = useCanvasRound('bullet_survival', {
    levels: SURVIVAL_DIFFICULTIES,
    every: 1 / 60,
    deal: ({ id }, seed) => createSurvivalState(id, seed),
    opening: ({ id, duration, maxHealth, maxEnemies }) => ({
      difficulty: id,
      duration,
      max_health: maxHealth,
      max_enemies: maxEnemies,
    }),
    look: (round: Survival) => ({
      score: round.score,
      health: round.health,
      wave: round.wave,
      left: Math.ceil(round.config.duration - round.elapsed),
      kills: round.kills,
      upgrades: round.upgradeLevel,
    }),
    figures: figuresOf,
    onLeave: ({ upgrades, ...figures }, how) => ({ ...figures, upgrade_count: upgrades, reason: how === 'restart' ? how : 'exit' }),
    step,
    draw: (stage, round: Survival, ahead) => drawSurvival(stage, field, game.isBefore.value ? still : round, ahead),
    fingers: 2,
    touch: newestFinger({ start: lead, move: lead }),
  })

  function lead(at: StagePoint) {
    setSurvivalTarget(game.state, field.at(at).x)
  }

  function step(round: Survival, seconds: number) {
    if (!round.elapsed) game.notify({ key: 'bulletSurvivalPage.begin', icon: 'lightning-filled', ms: Infinity })
    const way = Number(keys.isHeld('right')) - Number(keys.isHeld('left'))
    if (way) setSurvivalTarget(round, round.player.x + way * 24)
    const events = stepSurvival(round, seconds)
    for (const event of events) tell(event)
    const happened = (...types: SurvivalEvent['type'][]) => events.some(({ type }) => types.includes(type))
    if (happened('damage', 'ring')) playErrorCue()
    else if (happened('upgrade')) playCoinCue()
    else if (happened('hit') && Math.abs(round.elapsed - lastHit) > HIT_CUE) {
      lastHit = round.elapsed
      playTapCue()
    }
    if (round.status !== 'playing') game.end(round.status === 'won' ? 'win' : round.reason)
  }

  function tell(event: SurvivalEvent) {
    const say = (key: TextKeys['bulletSurvivalPage'], icon: string, ms: number, values = {}) =>
      game.notify({ key: `bulletSurvivalPage.${key}`, icon, ms, values })
    const { effects, size, state } = game
    switch (event.type) {
      case 'wave_start':
        return say('waveStart', 'flag-filled', 1200, { n: event.wave })
      case 'ring':
        return say('ring', 'warning-filled', 1700)
      case 'upgrade': {
        const { x, y } = field.spot(size, state.player)
        effects.ring(x, y, NIGHT.gold)
        game.show()
        return say(event.key, 'lightning-filled', 1800)
      }
      case 'destroy': {
        const { x, y } = field.spot(size, event.at)
        effects.sparks(x, y, { colour: NIGHT.gold, count: 6, size: 3.4 })
        return effects.words(x, y, `+${event.points}`, { size: 16 })
      }
      case 'damage': {
        const { x, y } = field.spot(size, state.player)
        effects.shake()
        effects.sparks(x, y, { colour: NIGHT.coral, count: 12 })
        game.show()
        return say('damage', 'heart-filled', 1400)
      }
    }
  }

  return game
}
