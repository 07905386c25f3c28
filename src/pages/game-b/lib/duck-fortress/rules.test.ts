/*
 * Plays whole rounds without a canvas and checks that the numbers of the levels and the rules fit
 * together. A small player follows a written building plan for each level and must win, which
 * guards the balance against changes to costs, waves or damage. The other tests look at dealing
 * waves, the money around a tower, the shield with its cooldowns, and the ends of a round. They
 * write straight into the state where waiting would take too long, so they depend on the names and
 * units of its fields.
 */
import { expect, it } from 'vitest'
import { buildWaves, FORTRESS_LEVELS, fortressLevel, refundFor, towerDamage, towerRange, towerRate, upgradeCost } from './levels'
import {
  castSkill,
  createFortressState,
  fortressFigures,
  placeTower,
  sellTower,
  stepFortress,
  towerAt,
  upgradeTower,
  type FortressState,
} from './rules'

/** A plan for each level: which tower stands where, in the order in which the coins allow it. Named again, it is upgraded. */
const PLANS = [
  's23',
  'l16',
  's52 e42',
  'l38 e37',
  's27 l41',
  's23 s37 e13 s37 e21 e13 a43',
  'e39 l36 e39 a49',
  's32 s41 s32 l28',
  's43 l38 s43 s13 s43 s35 s37',
  's47 l17 s35 s01 s11 a43 s47',
  'f38 s35 s36 s35 s45 s45 s36 s45 f12',
  's25 s25 l38 s25 s41 l38 l35 l35',
  's38 s04 s26 s48 s22 s22 s26 s48 s26 s48 f34',
  's06 s06 s46 s46 l26 s46 s18 s06 s49 s44 s54 e31',
  'l33 s19 l35 l35 s27 s19 a39 f57',
]
const KINDS: Record<string, string> = { s: 'sling', f: 'frost', e: 'ember', a: 'arc', l: 'lance' }

/** Builds by the plan, and casts whatever is ready as soon as it helps. */
function playPlan(level: number, plan: string): FortressState {
  const state = createFortressState(level)
  const steps = plan.split(' ')
  while (!state.over) {
    // Does as many steps as the coins allow in this moment. An empty plan splits into one empty
    // text, which ends the loop at once.
    while (steps[0]) {
      // Takes the text apart by characters, which works because columns and rows are single
      // digits: "s23" is a sling at column 2, row 3.
      const [kind = '', x, y] = steps[0]
      const at = { x: Number(x), y: Number(y) }
      const tower = towerAt(state, at)
      // Both answer undefined when they worked. A refused step stays first and is tried again next
      // moment, so one that can never succeed would hold back all steps behind it.
      if (tower ? upgradeTower(state, tower.id) : placeTower(state, at, KINDS[kind]!)) break
      steps.shift()
    }
    // Waits for a small crowd, so that a long cooldown is not spent on one enemy. While a skill is
    // cooling down, the cast is refused and changes nothing.
    if (state.enemies.length >= 3) {
      castSkill(
        state,
        'egg_rain',
        state.enemies.reduce((first, enemy) => (enemy.dist > first.dist ? enemy : first)),
      )
      castSkill(state, 'quake')
    }
    if (state.hp < state.level.hp) castSkill(state, 'aegis')
    // The loop is sure to end, as a round is over after 600 seconds at the latest.
    stepFortress(state)
  }
  return state
}

it('can be won in each level, and not without a tower', () => {
  expect(FORTRESS_LEVELS.map(({ level }, i) => playPlan(level, PLANS[i]!).over)).toEqual(PLANS.map(() => 'cleared'))
  expect(playPlan(3, '').over).toBe('fortress_fallen')
})

it('deals waves by the shares of a level, and the raider comes last', () => {
  expect(buildWaves(fortressLevel(2))[1]).toEqual(['stray', 'pilferer', 'stray', 'pilferer', 'stray', 'stray'])
  // Six places over shares of 3, 3, 3 and 2 round to 2, 2, 2 and 1, one too many, so the second
  // glider is left out.
  expect(buildWaves(fortressLevel(4))[0]).toEqual(['stray', 'pilferer', 'glider', 'shell', 'stray', 'pilferer'])
  // Eleven places round to 3, 3, 2 and 2, one too few, so a stray fills the gap before the raider.
  expect(buildWaves(fortressLevel(5))[5]!.slice(-3)).toEqual(['shell', 'stray', 'raider'])
  expect([2.7, 0, -3, 'x', 16].map((id) => fortressLevel(id).level)).toEqual([2, 1, 1, 1, 1])
})

it('makes towers stronger, and pays part of them back', () => {
  const lance = { type: 'lance', level: 2 } as const
  // 198 is what such a lance has cost: 110 to build and 88 for the first upgrade.
  expect([towerDamage(lance), towerRange(lance), towerRate(lance), upgradeCost(lance), refundFor(198)]).toEqual([47, 3.65, 0.47, 132, 118])
  const state = createFortressState(1)
  expect(placeTower(state, { x: 2.9, y: 3.2 }, 'sling')).toBeUndefined()
  expect(towerAt(state, { x: 2, y: 3 })).toMatchObject({ invested: 40 })
  const refusals = [
    [6, 0],
    [0, 0],
    [2, 3],
  ].map(([x, y]) => placeTower(state, { x: x!, y: y! }, 'sling'))
  expect(refusals).toEqual(['bounds', 'path', 'occupied'])
  // The tower has id 1 because no enemy has spawned yet to take a number. From 140 coins, 40, 32
  // and 48 are paid, which leaves 20.
  expect([upgradeTower(state, 1), upgradeTower(state, 1), upgradeTower(state, 9)]).toEqual([undefined, undefined, 'missing'])
  expect([upgradeTower(state, 1), state.coins]).toEqual(['max', 20])
  // 60 % of the 120 invested is 72, and 20 + 72 = 92. A refund does not count as earned.
  expect([sellTower(state, 1), state.coins, state.coinsEarned]).toEqual([undefined, 92, 0])
  expect(placeTower(state, { x: 2, y: 3 }, 'lance')).toBe('coins')
})

/** So many seconds, in even steps. */
const pass = (state: FortressState, seconds: number) => {
  // Steps of 0.1 are the longest that stepFortress() accepts; a longer one would be cut short.
  const events = []
  for (let secondsLeft = seconds; secondsLeft > 0; secondsLeft -= 0.1) events.push(...stepFortress(state, 0.1))
  return events
}

it('lets nobody harm a shielded fortress, and holds a skill back until it is ready again', () => {
  const state = createFortressState(1)
  pass(state, 3)
  // The way has 14 steps, so the three strays that have come by now reach the fortress in the next
  // moment.
  state.enemies.forEach((enemy) => (enemy.dist = 13.9))
  expect(castSkill(state, 'aegis').refused).toBeUndefined()
  const types = pass(state, 0.3).map(({ type }) => type)
  expect([types.filter((type) => type === 'leak_blocked').length, state.hp, state.leaks]).toEqual([3, 20, 0])
  expect([castSkill(state, 'aegis').refused, castSkill(state, 'egg_rain').refused]).toEqual(['cooldown', 'need_target'])
  // 0.04 seconds round to 0.0, which already counts as ready.
  state.cooldowns.aegis = 0.04
  expect(castSkill(state, 'aegis').refused).toBeUndefined()
})

it('counts a round without a deed as nothing, and one that never ends as lost', () => {
  const state = createFortressState(1)
  // The full fortress alone would bring 3 × 20 points, but the cap is 200 for each event, and
  // there were none.
  expect(fortressFigures(state).score).toBe(0)
  state.elapsed = 599.95
  stepFortress(state, 0.1)
  expect(state.over).toBe('timeout')
})
