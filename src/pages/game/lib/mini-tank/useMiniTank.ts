/** A round of tanks: how it is steered, what is heard and said of each step, and what the server is told. */
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { useCanvasRound } from '@/composables/useCanvasRound'
import type { Way } from '@/composables/useSwipe'
import { canvasField } from '@/game-kit/canvas/field'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKeys } from '@/utils/i18n'
import { thumbRoom } from '../thumb-room'
import { drawTanks } from './draw'
import { createTankRound, type TankEvent, type TankRound } from './field'
import { TANK_DIFFICULTIES, TANK_WORLD } from './levels'
import { buildTankResult } from './result'
import { fireShell, scanRobots, stepTankRound } from './rules'

interface Run {
  round: TankRound
  /** The robot that a scan has found, and until when it is marked. */
  scanned: string
  /**
   * Compared with `round.elapsed`, so it is a moment on the round's own clock, not the time of
   * day.
   */
  scannedUntil: number
}

const SCAN_SECONDS = 2.2

/**
 * The order of the spreads matters: while a round is still being played, its running score
 * replaces the one from `buildTankResult`. The duration is at least 1, even for a round left at
 * once.
 */
const figuresOf = ({ round }: Run) => ({
  ...buildTankResult(round),
  // A round that is given up counts as it stands.
  ...(round.status === 'playing' && { score: round.score }),
  reason: round.reason as string,
  difficulty: round.config.id,
  hits_taken: round.hitsTaken,
  level: round.level,
  level_count: round.config.waveSizes.length,
  duration_seconds: Math.max(1, Math.round(round.elapsed)),
  event_count: round.shotsFired,
})

export function useMiniTank() {
  // `keys` has to exist before `game`, whose options read `keys.letGo` at once. The way back, from
  // `onPress` to `game`, works because that callback runs only on a press, when `game` has long
  // been set.
  const keys = useHeldKeys<Way | 'fire'>({
    keyboard: {
      ArrowUp: 'up',
      ArrowRight: 'right',
      ArrowDown: 'down',
      ArrowLeft: 'left',
      KeyW: 'up',
      KeyD: 'right',
      KeyS: 'down',
      KeyA: 'left',
      Space: 'fire',
    },
    // A quick tap may be over before the next step.
    onPress: (key) =>
      key === 'fire' && game.phase.value === 'playing' && fireShell(game.state.round, game.state.round.player) && playTapCue(),
  })
  const field = canvasField(TANK_WORLD.width, TANK_WORLD.height, { bottom: thumbRoom(108), isBefore: () => game.isBefore.value })

  const game = useCanvasRound('mini_tank', {
    levels: TANK_DIFFICULTIES,
    every: 1 / 60,
    // An empty `scanned` with `scannedUntil` 0 means no mark, as `elapsed` is never below 0.
    deal: ({ id }, seed): Run => ({ round: createTankRound(id, seed), scanned: '', scannedUntil: 0 }),
    opening: ({ id, waveSizes, lives, timeLimit, bulletBounces }) => ({
      difficulty: id,
      level_count: waveSizes.length,
      enemy_total: waveSizes.reduce((sum, size) => sum + size),
      lives,
      time_limit: timeLimit,
      max_bounces: bulletBounces,
    }),
    // Figures for display. `left` is rounded up, so 0 shows only when no time remains. `loaded` is
    // a percentage: a quarter of the cooldown still to go gives 75, and none gives 100.
    look: ({ round }: Run) => ({
      level: round.level,
      levelCount: round.config.waveSizes.length,
      robots: round.enemies.filter(({ active }) => active).length,
      lives: round.lives,
      score: round.score,
      left: Math.ceil(round.timeLeft),
      loaded: Math.round(100 * (1 - Math.min(1, round.player.cooldown / round.config.playerFireCooldown))),
    }),
    figures: figuresOf,
    // A restart is sent without duration and event count; any other way of leaving sends both,
    // with the reason `exit`.
    onLeave: ({ duration_seconds, event_count, ...figures }, how) => ({
      ...figures,
      ...(how === 'restart' ? { reason: how } : { reason: 'exit', duration_seconds, event_count }),
    }),
    step,
    // The mark needs no clearing: once `elapsed` reaches `scannedUntil`, no robot is passed on.
    draw: (stage, run: Run, ahead) =>
      drawTanks(stage, field, run.round, ahead, run.scannedUntil > run.round.elapsed ? run.scanned : undefined),
    touch: { letGo: keys.letGo },
  })

  // One step of the round. The rules move everything and answer with events; these are told first,
  // then at most one sound is chosen, and the end comes last, so that the final hit or kill is
  // still shown.
  function step({ round }: Run, seconds: number) {
    // Of two keys the newer one counts.
    const direction = keys.held.value.filter((key): key is Way => key !== 'fire').at(-1)
    const events = stepTankRound(round, { direction, shoot: keys.isHeld('fire') }, seconds)
    events.forEach(tell)
    const happened = (...types: TankEvent['type'][]) => events.some(({ type }) => types.includes(type))
    // Several things may happen in one step, but only the weightiest is heard: a hit on the
    // player, then a beaten robot, then a broken wall or an own shot.
    if (happened('player_hit')) playErrorCue()
    else if (happened('enemy_destroyed')) playCoinCue()
    else if (happened('wall_destroyed') || events.some((event) => event.type === 'shot' && event.owner === 'player')) playTapCue()
    // A win is reported as `win`, whatever `reason` holds; a lost round hands on its own reason.
    if (round.status !== 'playing') game.end(round.status === 'won' ? 'win' : round.reason)
  }

  function tell(event: TankEvent) {
    const say = (key: TextKeys['miniTankPage'], icon: string, ms: number, values = {}) =>
      game.notify({ key: `miniTankPage.${key}`, icon, ms, values })
    // Events with a place get sparks there, converted from world to screen by `field.spot`. Both
    // kinds ending in `destroyed` throw 12 sparks, the others 4 small, slow ones.
    if ('at' in event) {
      const { x, y } = field.spot(game.size, event.at)
      const colour = event.type === 'bounce' ? '#FFFFFF' : event.type.startsWith('wall') ? '#E08A5B' : '#FFB52E'
      game.effects.sparks(x, y, { colour, ...(event.type.endsWith('destroyed') ? { count: 12 } : { count: 4, size: 3, speed: 60 }) })
      if (event.type === 'enemy_destroyed') game.effects.words(x, y - 14, `+${event.points}`, { size: 20 })
    }
    // Kinds without a case, such as `bounce` and `shot`, pass without words.
    switch (event.type) {
      case 'enemy_destroyed':
        return event.combo > 1 ? say('combo', 'star-filled', 1200, { combo: event.combo }) : say('destroyed', 'star-filled', 1200)
      case 'level_clear':
        game.show()
        return say('nextLevel', 'flag-filled', 1550, { level: event.level })
      case 'player_hit':
        game.effects.shake()
        game.show()
        return say(event.lives ? 'hit' : 'dead', 'heart-filled', 1650, { n: event.lives })
    }
  }

  /** Turns towards the nearest robot, and marks it. */
  function scan() {
    const { round } = game.state
    // Outside of play this is `false`, and `scanRobots` may find nothing; either way the gun, the
    // mark and the notice stay as they were.
    const found = game.phase.value === 'playing' && scanRobots(round)
    if (!found) return
    round.player.direction = found.direction
    Object.assign(game.state, { scanned: found.robot.id, scannedUntil: round.elapsed + SCAN_SECONDS })
    game.notify({ key: `miniTankPage.${found.isInLine ? 'inLine' : found.direction}`, icon: 'info-filled', ms: 1800 })
    playTapCue()
  }

  return Object.assign(game, { keys, scan })
}
