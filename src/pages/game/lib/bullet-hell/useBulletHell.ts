/** A flight through the storm: how fingers and keys steer, what is heard and said, and what the server is told. */
import { watch } from 'vue'
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { newestFinger } from '@/composables/newest-finger'
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import type { Way } from '@/composables/useSwipe'
import { canvasField } from '@/game-kit/canvas/field'
import { NIGHT } from '@/game-kit/canvas/night'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKeys } from '@/utils/i18n'
import { drawHell } from './draw'
import { HELL_DIFFICULTIES, HELL_FIELD, MODULES_A_LEVEL, TOP_WEAPON } from './levels'
import { createBulletHellState, hellStars, setShipAxis, setShipTarget, stepBulletHell, type BulletHell, type HellEvent } from './rules'

/** The duck flies above the finger, which would hide it. */
const ABOVE_FINGER = 22

/** What is seen before a round: the duck in the midst of it. */
function inTheMidst(): BulletHell {
  const hell = createBulletHellState('medium', 3)
  for (let i = 0; i < 400; i++) stepBulletHell(hell, 1 / 60)
  return hell
}

const figuresOf = (hell: BulletHell) => ({
  score: hell.score,
  stars: hellStars(hell),
  end: hell.reason,
  difficulty: hell.config.id,
  wave: hell.wave,
  kills: hell.kills,
  best_combo: hell.bestCombo,
  shots: hell.shots,
  boss_defeated: hell.status === 'won',
  weapon_level: hell.weaponLevel,
  lives_left: hell.lives,
  time_left: Math.ceil(hell.timeLeft),
  duration_seconds: Math.max(1, Math.round(hell.elapsed)),
  event_count: hell.eventCount,
})

export function useBulletHell() {
  const keys = useHeldKeys<Way | 'fire'>({
    keyboard: { ArrowUp: 'up', ArrowDown: 'down', ArrowLeft: 'left', ArrowRight: 'right', Space: 'fire' },
  })
  const field = canvasField(HELL_FIELD.width, HELL_FIELD.height, {
    top: uni.upx2px(152),
    bottom: 0,
    side: 0,
    isBefore: () => game.isBefore.value,
  })

  const still = inTheMidst()

  const game = useCanvasRound('bullet_hell', {
    levels: HELL_DIFFICULTIES,
    every: 1 / 60,
    deal: ({ id }, seed) => createBulletHellState(id, seed),
    opening: ({ id, timeLimit, lives, bossHp, bossWave }) => ({
      difficulty: id,
      time_limit: timeLimit,
      lives,
      boss_hp: bossHp,
      boss_wave: bossWave,
    }),
    look: (hell: BulletHell) => ({
      score: hell.score,
      lives: hell.lives,
      left: Math.ceil(hell.timeLeft),
      wave: hell.wave,
      kills: hell.kills,
      weaponLevel: hell.weaponLevel,
      charge: hell.weaponLevel === TOP_WEAPON ? 100 : Math.round((100 * hell.weaponCharge) / MODULES_A_LEVEL),
    }),
    figures: figuresOf,
    onLeave: (figures) => figures,
    step,
    draw: (stage, hell: BulletHell, ahead) => {
      const isBefore = game.isBefore.value
      drawHell(stage, field, isBefore ? still : hell, ahead, isBefore)
    },
    fingers: 2,
    touch: newestFinger({
      start(at) {
        playTapCue()
        lead(at)
      },
      move: lead,
    }),
  })
  watch(game.phase, (now) => now !== 'playing' && keys.letGo())

  function lead(at: StagePoint) {
    const { x, y } = field.at(at)
    setShipTarget(game.state, { x, y: y - ABOVE_FINGER })
  }

  function step(hell: BulletHell, seconds: number) {
    if (!hell.elapsed) game.notify({ key: 'bulletHellPage.begin', icon: 'hand-up-filled', ms: 1900 })
    const forceOf = (way: Way) => Number(keys.isHeld(way))
    const axis = { x: forceOf('right') - forceOf('left'), y: forceOf('down') - forceOf('up') }
    if (axis.x !== hell.player.axis.x || axis.y !== hell.player.axis.y) setShipAxis(hell, axis)
    hell.firePressed = keys.isHeld('fire')
    const events = stepBulletHell(hell, seconds)
    for (const event of events) tell(event)
    const happened = (...types: HellEvent['type'][]) => events.some(({ type }) => types.includes(type))
    if (happened('damage')) playErrorCue()
    else if (happened('kill', 'weapon', 'boss')) playCoinCue()
    if (hell.status !== 'playing') game.end(hell.status === 'won' ? 'win' : hell.reason)
  }

  function tell(event: HellEvent) {
    const say = (key: TextKeys['bulletHellPage'], icon: string, ms: number, values = {}) =>
      game.notify({ key: `bulletHellPage.${key}`, icon, ms, values })
    const { effects, size, state } = game
    switch (event.type) {
      case 'wave':
        return say('wave', 'flag-filled', 900, { n: event.wave })
      case 'boss':
        return say('boss', 'warning-filled', 1800)
      case 'hit':
      case 'boss_hit': {
        const { x, y } = field.spot(size, event.at)
        return effects.sparks(x, y, { colour: '#FFF1B7', count: 3, speed: 60, size: 2.4 })
      }
      case 'kill': {
        const { x, y } = field.spot(size, event.at)
        const isSentry = event.at.type === 'sentry'
        effects.sparks(x, y, { colour: isSentry ? NIGHT.coral : NIGHT.blue, count: isSentry ? 12 : 7 })
        effects.words(x, y, `+${event.points}`, { size: isSentry ? 22 : 17 })
        return isSentry && say('sentry', 'star-filled', 1100, { points: event.points })
      }
      case 'powerup': {
        const { x, y } = field.spot(size, state.player)
        effects.ring(x, y, NIGHT.gold)
        return say('powerup', 'diamond', 850)
      }
      case 'weapon':
        return say('weapon', 'lightning-filled', 1500, { n: event.weaponLevel })
      case 'weaponFull':
        return say('weaponFull', 'star-filled', 1100, { points: event.points })
      case 'damage': {
        const { x, y } = field.spot(size, state.player)
        effects.shake()
        effects.sparks(x, y, { colour: NIGHT.coral, count: 12 })
        game.show()
        return say('damage', 'shield-filled', 1300, { n: event.lives })
      }
      case 'won': {
        const { x, y } = field.spot(size, state.boss!)
        effects.shake()
        return effects.sparks(x, y, { colour: NIGHT.gold, count: 26, speed: 260, size: 7 })
      }
    }
  }

  return Object.assign(game, { keys })
}
