/** A run of the mech: how fingers and keys steer it, what is heard and said of it, and what the server is told. */
import { shallowRef, watch } from 'vue'
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { newestFinger } from '@/composables/newest-finger'
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import type { Way } from '@/composables/useSwipe'
import { canvasField } from '@/game-kit/canvas/field'
import { NIGHT } from '@/game-kit/canvas/night'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKeys } from '@/utils/i18n'
import { keysOf } from '@/utils/tables'
import { createMechRound, type MechEvent, type MechRound } from './course'
import { drawMechRun } from './draw'
import { MECH_DIFFICULTIES, MECH_WORLD, MODULES_A_LEVEL, TOP_WEAPON } from './levels'
import { buildMechResult, pickMechHint } from './result'
import { stepMechRound } from './rules'

interface Run {
  round: MechRound
  /** The height to which a finger on the canvas leads it. */
  goal?: number
  /** Where a hint leads it, until the member steers. */
  advised: -1 | 0 | 1
  /** What the hint is about, and until when it is marked. */
  targetId: string
  markedUntil: number
}

/** Nearer than this to the finger's height, it holds still. */
const NEAR = 8
const MARK_SECONDS = 2.3
/** Notices that need no more than their words, with icon and milliseconds. */
const NOTICES = {
  obstacle_destroyed: ['shield-filled', 900],
  boss_spawn: ['warning-filled', 1900],
  reload_start: ['refresh-filled', 950],
} as const

const GAINS: MechEvent['type'][] = ['enemy_destroyed', 'obstacle_destroyed', 'weapon_upgrade', 'weapon_full', 'level_clear', 'boss_spawn']

/** What is seen before a run: the mech in the midst of it. */
function inTheMidst(): Run {
  const round = createMechRound('medium', 2)
  for (let i = 0; i < 130; i++) stepMechRound(round, { moveY: 0, fire: true }, 1 / 60)
  return { round, advised: 0, targetId: '', markedUntil: 0 }
}

const gunOf = ({ ammo, reloadTimer, weaponLevel, weaponCharge }: MechRound) => ({
  ammo: Math.floor(ammo),
  isReloading: reloadTimer > 0,
  weaponLevel,
  charge: weaponLevel === TOP_WEAPON ? 100 : (100 * weaponCharge) / MODULES_A_LEVEL,
})

const figuresOf = ({ round }: Run) => ({
  ...buildMechResult(round),
  // A run that is given up counts as it stands.
  ...(round.status === 'playing' && { score: round.score, hits_taken: round.hitsTaken }),
  reason: round.reason as string,
  difficulty: round.config.id,
  level: round.level,
  level_count: round.config.levelDistances.length,
  duration_seconds: Math.max(1, Math.round(round.elapsed)),
  event_count: round.shotsFired,
})

export function useMechRunGun() {
  const keys = useHeldKeys<Way | 'fire'>({
    keyboard: { ArrowUp: 'up', KeyW: 'up', ArrowDown: 'down', KeyS: 'down', Space: 'fire' },
    onPress: (key) => key !== 'fire' && Object.assign(game.state, { advised: 0, goal: undefined }),
  })
  const field = canvasField(MECH_WORLD.width, MECH_WORLD.groundY + 10, {
    side: 0,
    bottom: uni.upx2px(250),
    isBefore: () => game.isBefore.value,
  })

  const still = inTheMidst()
  /** Changes with each shot, and only the keys look at it. */
  const gun = shallowRef(gunOf(still.round))

  const game = useCanvasRound('mech_run_gun', {
    levels: MECH_DIFFICULTIES,
    every: 1 / 60,
    deal: ({ id }, seed): Run => ({ round: createMechRound(id, seed), advised: 0, targetId: '', markedUntil: 0 }),
    opening: ({ id, levelDistances, enemyCounts, lives, timeLimit, maxAmmo, bossHp }) => ({
      difficulty: id,
      level_count: levelDistances.length,
      enemy_total: enemyCounts.reduce((sum, count) => sum + count),
      lives,
      time_limit: timeLimit,
      max_ammo: maxAmmo,
      boss_hp: bossHp,
    }),
    look: ({ round }: Run) => ({
      level: round.level,
      lives: round.lives,
      score: round.score,
      left: Math.ceil(round.timeLeft),
      weaponLevel: round.weaponLevel,
      way: 10 * Math.round((10 * round.distance) / round.levelDistance),
    }),
    figures: figuresOf,
    onLeave: ({ duration_seconds, event_count, ...figures }, how) => ({
      ...figures,
      ...(how === 'restart' ? { reason: how } : { reason: 'exit', duration_seconds, event_count }),
    }),
    step,
    draw(stage, played: Run, ahead) {
      const run = game.isBefore.value ? still : played
      drawMechRun(stage, field, run.round, ahead, {
        targetId: run.markedUntil > run.round.elapsed ? run.targetId : '',
        lean: 0.12 * steering(run),
      })
    },
    fingers: 2,
    touch: newestFinger({
      start: lead,
      move: lead,
      end: drop,
      letGo: () => Object.assign(game.state, { goal: undefined, advised: 0 }),
    }),
  })
  watch(game.phase, (now) => now !== 'playing' && keys.letGo())

  function lead(at: StagePoint) {
    Object.assign(game.state, { goal: field.at(at).y, advised: 0 })
  }
  function drop() {
    game.state.goal = undefined
  }
  function steering({ round, goal, advised }: Run): number {
    if (goal !== undefined) return Math.abs(goal - round.player.y) < NEAR ? 0 : Math.sign(goal - round.player.y)
    return Number(keys.isHeld('down')) - Number(keys.isHeld('up')) || advised
  }

  function step(run: Run, seconds: number) {
    const { round } = run
    // Whoever held an arrow while a hint came stops by letting go.
    if (keys.isHeld('up') || keys.isHeld('down')) run.advised = 0
    if (!round.elapsed) game.notify({ key: 'mechRunGunPage.begin', icon: 'robot', ms: Infinity })
    const events = stepMechRound(round, { moveY: steering(run), fire: keys.isHeld('fire') }, seconds)
    const heldGun = gunOf(round)
    if (JSON.stringify(heldGun) !== JSON.stringify(gun.value)) gun.value = heldGun
    events.forEach(tell)
    if (events.some((event) => event.type === 'player_hit' || (event.type === 'boss_barrage' && event.enraged))) playErrorCue()
    else if (events.some(({ type }) => GAINS.includes(type))) playCoinCue()
    if (round.status !== 'playing') game.end(round.status === 'won' ? 'win' : round.reason)
  }

  function tell(event: MechEvent) {
    const { round } = game.state
    const say = (key: TextKeys['mechRunGunPage'], icon: string, ms: number, values = {}) =>
      game.notify({ key: `mechRunGunPage.${key}`, icon, ms, values })
    const spot = (thing: { x: number; y: number }) => field.spot(game.size, { x: thing.x - round.distance, y: thing.y })
    const plain = keysOf(NOTICES).find((type) => type === event.type)
    if (plain) say(plain, NOTICES[plain][0], NOTICES[plain][1])
    switch (event.type) {
      case 'enemy_destroyed': {
        const { x, y } = spot(event.at)
        game.effects.sparks(x, y, { colour: NIGHT.gold })
        game.effects.words(x, y - 10, `+${event.points}`, { size: 20 })
        return event.combo >= 3 && say('combo', 'star-filled', 1050, { combo: event.combo })
      }
      case 'obstacle_destroyed':
      case 'boss_hit': {
        const { x, y } = spot(event.at)
        return game.effects.sparks(x, y, { colour: NIGHT.coral, count: event.type === 'boss_hit' ? 3 : 10, speed: 130 })
      }
      case 'boss_defeated': {
        const { x, y } = spot(event.at)
        game.effects.shake()
        game.effects.ring(x, y)
        return game.effects.sparks(x, y, { colour: NIGHT.gold, count: 24, speed: 240, size: 7 })
      }
      case 'pickup':
        return say('pickup', 'lightning-filled', 1000, { charge: event.charge, required: MODULES_A_LEVEL })
      case 'weapon_upgrade':
        return say('upgrade', 'lightning-filled', 1500, { name: event.weaponLevel })
      case 'weapon_full':
        return say('full', 'star-filled', 1200, { points: event.points })
      case 'level_clear':
        return say('nextZone', 'flag-filled', 1550, { level: event.level })
      case 'boss_barrage':
        return event.enraged && say('enraged', 'fire-filled', 1500)
      case 'player_hit':
        game.effects.shake()
        game.show()
        return say(event.lives ? 'hit' : 'broken', 'heart-filled', 1600, { n: event.lives })
    }
  }

  /** Says what to do next, and goes there until the member steers. */
  function hint() {
    const { round } = game.state
    const found = game.phase.value === 'playing' && pickMechHint(round)
    if (!found) return
    Object.assign(game.state, {
      targetId: found.targetId ?? '',
      markedUntil: round.elapsed + MARK_SECONDS,
      advised: { up: -1, down: 1, hold: 0 }[found.direction],
    })
    game.notify({ key: `mechRunGunPage.${found.message}`, values: { n: found.n ?? 0 }, icon: 'info-filled', ms: 1900 })
    playTapCue()
  }

  return Object.assign(game, { keys, gun, hint })
}
