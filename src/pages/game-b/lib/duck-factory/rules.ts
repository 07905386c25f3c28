/** Eggs come from taps on the nest and from equipment. Each egg also brings points, the more the better the factory is equipped. */
import { clamp } from '@/utils/clamp'
import { drawRandom, type RandomState } from '@/game-kit/rules/random'
import { FACTORY_EQUIPMENT, FACTORY_RULES as RULES, type FactoryKind } from './levels'

/**
 * All that a round knows. The functions below change it in place. Once `status` is 'over', taps,
 * steps and credits leave it as it is, and upgrades are refused.
 */
export interface FactoryState {
  status: 'running' | 'over'
  chance: RandomState
  elapsed_seconds: number
  equipment_levels: Record<FactoryKind, number>
  /**
   * What can be spent: purchases lower it, and it stops at `maxEggBalance`.
   */
  egg_balance: number
  /** Part of an egg, which the next gain completes. */
  fractional_eggs: number
  /**
   * Whole eggs laid so far. Purchases leave it alone.
   */
  total_output: number
  score: number
  /** Eggs that brought points. */
  event_count: number
  tap_count: number
  upgrade_count: number
  offline_credited_eggs: number
}

/** Sums of steps miss their mark by a hair. */
const HAIR = 1e-6
/**
 * Levels count in whole steps from 0: 2.7 is taken as 2, and -1 as 0.
 */
const levelIn = (level: number) => Math.max(0, Math.floor(level))

/** Nothing for what cannot grow any more. */
export function factoryUpgradeCost(kind: FactoryKind, level: number): number | undefined {
  const from = Math.min(RULES.maxEquipmentLevel, levelIn(level))
  const { cost, growth } = FACTORY_EQUIPMENT.find(({ id }) => id === kind)!
  // The price is rounded up and is at least 1, so a caller may read a falsy answer as "at the
  // top". The incubator at level 2 asks 28 × 1.6² = 71.68, thus 72.
  return from < RULES.maxEquipmentLevel ? Math.max(1, Math.ceil(cost * growth ** from)) : undefined
}

/**
 * 4 eggs at level 0 and 3 more for each level: 4, 7, 10.
 */
export const factoryTapYield = (level: number) => RULES.clickBaseYield * (1 + RULES.clickLevelGrowth * levelIn(level))
export const factoryCritChance = (level: number) =>
  Math.min(RULES.clickCritMax, RULES.clickCritBase + RULES.clickCritLevelStep * levelIn(level))

/**
 * Grows faster than the level, as each machine level also raises what the others bring: the
 * incubator at level 3 gives 1.2 × 3 × 2.4 = 8.64. Level 0 gives 0, because the level itself is a
 * factor. Callers pass whole levels from 0 up.
 */
const rateAt = (level: number, base: number, growth: number) => base * level * (1 + growth * (level - 1))
export const factoryIncubatorRate = (level: number) => rateAt(levelIn(level), RULES.incubatorBaseRate, RULES.incubatorLevelGrowth)
export const factoryAutoLineRate = (level: number) => rateAt(levelIn(level), RULES.autoLineBaseRate, RULES.autoLineLevelGrowth)
/**
 * 1 at level 0, so that a factory without a feeder keeps its plain rates.
 */
export const factoryFeedMultiplier = (level: number) => 1 + RULES.feedMultiplierPerLevel * levelIn(level)

/** Eggs a second. */
export const factoryOnlineRate = ({ equipment_levels: levels }: FactoryState) =>
  (factoryIncubatorRate(levels.incubator) + factoryAutoLineRate(levels.auto_line)) * factoryFeedMultiplier(levels.feed_machine)
/** While nobody looks, the auto line alone goes on. */
export const factoryOfflineRate = ({ equipment_levels: levels }: FactoryState) =>
  factoryAutoLineRate(levels.auto_line) * factoryFeedMultiplier(levels.feed_machine) * RULES.offlineCoefficient

export const factoryTotalLevel = ({ equipment_levels: levels }: FactoryState) =>
  Object.values(levels).reduce((sum, level) => sum + level, 0)
/**
 * Five levels in all, of whatever kind, are worth one more point: a total of 12 gives 2 + 2 = 4.
 */
export const factoryScorePerUnit = (state: FactoryState) =>
  Math.min(RULES.maxScorePerUnit, RULES.baseScorePerUnit + Math.floor(factoryTotalLevel(state) / RULES.scoreWeightLevelDivisor))

export const isFactoryFull = (state: FactoryState) => state.score >= RULES.maxRoundScore

/**
 * The seed is taken as an unsigned 32-bit integer. A seed that comes out as 0, as NaN does, gives
 * way to the fixed number.
 */
export const createFactoryState = (seed: number): FactoryState => ({
  status: 'running',
  chance: { state: seed >>> 0 || 20261008 },
  elapsed_seconds: 0,
  equipment_levels: { manual_click: 0, incubator: 0, feed_machine: 0, auto_line: 0 },
  egg_balance: 0,
  fractional_eggs: 0,
  total_output: 0,
  score: 0,
  event_count: 0,
  tap_count: 0,
  upgrade_count: 0,
  offline_credited_eggs: 0,
})

/** Gives the whole eggs that came, and the points that they brought. */
export function creditFactoryEggs(state: FactoryState, amount: number): { units: number; score_gain: number } {
  // Written as "not above 0" so that NaN is turned away too. It would otherwise stay in the
  // fraction and the balance for good.
  if (!(amount > 0) || state.status === 'over') return { units: 0, score_gain: 0 }
  const sum = state.fractional_eggs + amount
  const units = Math.floor(sum)
  state.fractional_eggs = sum - units
  state.total_output += units
  state.egg_balance = Math.min(RULES.maxEggBalance, state.egg_balance + units)

  // The last egg fills the round up: a better factory must not end with fewer points.
  const each = factoryScorePerUnit(state)
  // With 1990 points, 5 eggs at 4 points each would bring 20, but the room is 10.
  const room = RULES.maxRoundScore - state.score
  const score_gain = Math.min(units * each, room)
  state.score += score_gain
  // Counts just the eggs that were needed for the gain: 10 points at 4 each are ceil(2.5) = 3
  // eggs. In a full round the gain is 0, and so is this.
  state.event_count += Math.ceil(score_gain / each)
  return { units, score_gain }
}

export function stepFactoryOnline(state: FactoryState, seconds: number): void {
  if (state.status === 'over') return
  const passed = clamp(seconds, 0, RULES.maxStepSeconds)
  // One rate holds for the whole step, so upgrades belong between steps.
  creditFactoryEggs(state, factoryOnlineRate(state) * passed)
  state.elapsed_seconds += passed
}

export function tapFactoryNest(state: FactoryState): { units: number; critical: boolean } {
  if (state.status === 'over') return { units: 0, critical: false }
  const level = state.equipment_levels.manual_click
  // Drawn after the check of `status`, so a tap on a finished round does not use up chance.
  const critical = drawRandom(state.chance) < factoryCritChance(level)
  state.tap_count++
  return { units: creditFactoryEggs(state, factoryTapYield(level) * (critical ? 2 : 1)).units, critical }
}

/** What came while nobody looked. */
export function settleFactoryOffline(state: FactoryState, seconds: number): void {
  // Time and eggs are capped separately. `elapsed_seconds` stays as it is: time away does not
  // lengthen the round.
  const eggs = factoryOfflineRate(state) * clamp(seconds, 0, RULES.offlineCapSeconds)
  state.offline_credited_eggs += creditFactoryEggs(state, Math.min(RULES.offlineEggCap, eggs)).units
}

/** Answers what is wrong, or nothing once it is bought. */
export function upgradeFactory(state: FactoryState, kind: FactoryKind): 'maxed' | 'short' | undefined {
  const levels = state.equipment_levels
  const cost = factoryUpgradeCost(kind, levels[kind])
  // Comes before the look at the balance, so a machine at the top is never reported as too dear.
  if (!cost) return 'maxed'
  if (state.status === 'over' || state.egg_balance < cost) return 'short'
  state.egg_balance -= cost
  // A new record instead of a changed one: whoever was handed the old levels still sees them
  // unchanged.
  state.equipment_levels = { ...levels, [kind]: levels[kind] + 1 }
  state.upgrade_count++
  return undefined
}

/**
 * The figures of a round, computed without changing it. Thirtieths of a second may add up to
 * slightly more than 2, which would round up to 3 seconds, hence `HAIR`. A round lasts at least 1
 * second. The levels are copied, so later upgrades do not reach a summary already made.
 */
export const buildFactorySummary = (state: FactoryState) => ({
  score: clamp(Math.floor(state.score), 0, RULES.maxRoundScore),
  duration_seconds: Math.max(1, Math.ceil(state.elapsed_seconds - HAIR)),
  event_count: state.event_count,
  result: 'draw',
  total_output: state.total_output,
  equipment_levels: { ...state.equipment_levels },
  equipment_total_levels: factoryTotalLevel(state),
  offline_credited_eggs: state.offline_credited_eggs,
  offline_rate: Math.round(factoryOfflineRate(state) * 10_000) / 10_000,
})
