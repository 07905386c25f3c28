import { expect, it } from 'vitest'
import { createJumpRound, type JumpEnemy, type JumpRound, type StarSand } from './course'
import { JUMP_DIFFICULTIES, JUMP_WORLD } from './levels'
import { buildJumpResult, findJumpGuide } from './result'
import { canJump, isGateOpen, sparkState, stepJumpRound, type JumpInput } from './rules'

const STEP = 1 / 60
const REST: JumpInput = { left: false, right: false, jump: false }
const RIGHT = { ...REST, right: true }
const JUMP = { ...REST, jump: true }
const { groundY } = JUMP_WORLD

/** A level with nothing but its ground, where the duck can be hurt at once. */
function bare(change: Partial<JumpRound> = {}): JumpRound {
  const round = createJumpRound('medium', 1)
  round.player.invulnerable = 0
  return Object.assign(round, { platforms: [round.platforms[0]], hazards: [], collectibles: [], enemies: [], ...change })
}
const play = (round: JumpRound, seconds: number, input = REST) =>
  Array.from({ length: Math.round(seconds / STEP) }, () => stepJumpRound(round, input, STEP)).flat()
const platform = (x: number, y: number, width = 100) => ({
  ...createJumpRound('medium', 1).platforms[1]!,
  x,
  y,
  width,
  originX: x,
  originY: y,
  moveAxis: '' as const,
})
const star = (kind: StarSand['kind'], x: number): StarSand => ({
  id: kind,
  kind,
  x,
  y: groundY - 10,
  radius: 10,
  phase: 0,
  collected: false,
})
const enemy = (type: JumpEnemy['type'], x: number): JumpEnemy => ({
  ...createJumpRound('medium', 1).enemies.find((one) => one.type === type)!,
  x,
  y: groundY - 27,
  originY: groundY - 27,
  minX: x,
  maxX: x,
  vx: 0,
})

/** Goes for the nearest star sand ahead, then for the gate, and jumps over what is in its way. */
function playWell(round: JumpRound) {
  let [goal, since]: [StarSand | undefined, number] = [undefined, 0]
  const givenUp = new Set<StarSand>()
  while (round.status === 'playing') {
    const { player, collectibles, enemies, hazards, elapsed } = round
    const x = player.x + player.width / 2
    if (!goal || goal.collected || !collectibles.includes(goal) || elapsed - since > 4) {
      if (goal) givenUp.add(goal)
      const starsLeft = collectibles.filter((one) => !one.collected && !givenUp.has(one))
      if (!starsLeft.length) givenUp.clear()
      goal = starsLeft.sort((one, other) => Math.abs(one.x - x) - Math.abs(other.x - x))[0]
      since = elapsed
    }
    const aim = isGateOpen(round) ? { x: round.goal.x + 30, y: groundY } : (goal ?? { x, y: groundY })
    const away = aim.x - x
    const inWay = [...enemies.filter(({ active }) => active), ...hazards.filter((field) => sparkState(field, elapsed + 0.3) === 'on')]
    const isBlocked = inWay.some((one) => Math.abs(one.x + one.width / 2 - x - Math.sign(away) * 35) < 30)
    const isAbove = aim.y < player.y - 8 && Math.abs(away) < 60
    stepJumpRound(round, { left: away < -6, right: away > 6, jump: player.onGround && (isBlocked || isAbove) }, STEP)
  }
  return round
}

it.each(JUMP_DIFFICULTIES)('can be finished on $id, whatever the seed, and plays the same way twice', ({ id }) => {
  for (let seed = 1; seed < 15; seed++) {
    const run = () => playWell(Object.assign(createJumpRound(id, seed), { lives: 99 }))
    const round = run()
    expect([seed, round.reason]).toEqual([seed, 'course-cleared'])
    if (seed === 1) expect(run()).toEqual(round)
  }
})

it('jumps from the ground and a moment after an edge, never from the air', () => {
  const round = bare({ platforms: [platform(0, 200, 120), createJumpRound('medium', 1).platforms[0]!] })
  Object.assign(round.player, { x: 100, y: 164 })
  play(round, 0.2, RIGHT)
  expect([round.player.onGround, canJump(round)]).toEqual([false, true])
  expect(play(round, STEP, JUMP)).toEqual([{ type: 'jump' }])
  expect(play(round, 0.3, JUMP)).toEqual([])
  play(round, 1)
  expect([round.player.onGround, round.player.y]).toEqual([true, groundY - 36])
})

it('rises through a platform, lands on it, and is taken along by one that moves', () => {
  const lift = { ...platform(60, 240), type: 'moving' as const, moveAxis: 'vertical' as const, moveRange: 20, moveSpeed: 3, movePhase: 0 }
  const round = bare({ platforms: [createJumpRound('medium', 1).platforms[0]!, lift] })
  play(round, STEP, JUMP)
  play(round, 1)
  for (let i = 0; i < 120; i++) {
    play(round, STEP)
    expect(round.player.onPlatformId).toBe(lift.id)
    expect(round.player.y + 36).toBeCloseTo(lift.y)
  }
})

it('beats a walker from above only, and is hurt by all else, but not twice', () => {
  const round = bare({ enemies: [enemy('walker', 78)] })
  Object.assign(round.player, { y: 200, onGround: false, coyoteTimer: 0 })
  expect(play(round, 0.4).map(({ type }) => type)).toEqual(['enemy_defeated'])
  expect([round.player.vy < 0, round.enemiesDefeated]).toEqual([true, 1])

  const hits = bare({ enemies: [enemy('walker', 90), enemy('drone', 90)], checkpointIndex: 1 })
  expect(play(hits, STEP)).toEqual([{ type: 'player_hit', cause: 'walker', lives: 3 }])
  expect(hits.player.x).toBe(hits.checkpoints[1])
  hits.player.x = 90
  expect(play(hits, 1.7)).toEqual([])
  expect(play(hits, 0.2)).toHaveLength(1)
  Object.assign(hits, { lives: 1 }).player.invulnerable = 0
  hits.player.x = 90
  expect(play(hits, STEP).at(-1)).toEqual({ type: 'lost', reason: 'damage' })
})

it('gives back a life for a core, and opens the gate with enough star sand', () => {
  const round = bare({ collectibles: [star('core', 90), star('shard', 92), star('core', 94)], requiredCollectibles: 3, lives: 3 })
  round.goal.x = 60
  round.player.x = 200
  expect(findJumpGuide(round)).toMatchObject({ kind: 'core', x: 94 })
  round.player.x = 125
  expect(play(round, STEP)).toEqual([])
  const events = (round.player.x = 78) && play(round, STEP)
  expect(events.map(({ type }) => type)).toEqual(['core_restore', 'collect', 'collect', 'collect', 'level_clear', 'level_start'])
  expect([round.lives, round.level, round.collectedThisLevel, round.levelsCleared]).toEqual([4, 2, 0, 1])
  // Parts of a hundred and five: the difficulty raises each award.
  expect(round.score).toBe(Math.round(260 * 1.05) + Math.round(165 * 1.05) + Math.round(310 * 1.05) + 588)
})

it('says that the gate is closed now and then, and counts what is left when time is up', () => {
  const round = bare({ requiredCollectibles: 3, timeLeft: 4 })
  round.goal.x = 60
  const events = play(round, 4.1)
  expect(events.filter(({ type }) => type === 'goal_locked')).toHaveLength(3)
  expect(events.at(-1)).toEqual({ type: 'lost', reason: 'timeout' })
  expect(buildJumpResult(round)).toMatchObject({ won: false, stars: 0, score: Math.round(170 * 4 * 1.05) })
})
