/**
 * What can be done in the garden. Each act changes the garden that it is given, or refuses with a reason and leaves it as it
 * was. Nothing is ever counted down: how far a crop is follows from when it was planted.
 */
import type { Return } from '../away/useAwayClock'
import { emptyPlot, rollDay, type Garden, type Plot } from './garden'
import { CROPS, cropOf, DAILY_TASKS, ECONOMY, GROWTH, MAX_LEVEL, openPlots, upgradeCost, type Metric } from './tables'

/**
 * `NOT_RIPE` serves two cases: a harvest that comes too early, and water or fertiliser for a crop
 * that is no longer growing.
 */
export type Refusal =
  | 'INVALID_PLOT'
  | 'PLOT_LOCKED'
  | 'PLOT_OCCUPIED'
  | 'PLOT_EMPTY'
  | 'CROP_LOCKED'
  | 'NOT_RIPE'
  | 'ALREADY_DONE'
  | 'NO_PEST'
  | 'INSUFFICIENT_EGGS'
  | 'MAX_LEVEL'
  | 'TASK_NOT_DONE'
  | 'TASK_CLAIMED'
  | 'NOTHING_TO_CLAIM'

/**
 * `ok` is a literal here and in `refused`, so checking it tells TypeScript which fields the result
 * has.
 */
const done = <T extends object>(result: T) => ({ ok: true as const, reason: 'OK' as const, ...result })
/**
 * `more` lets a refusal carry fields that a success has too, such as `eggs: 0`, so callers can
 * read them without asking first.
 */
const refused = <T extends object>(reason: Refusal, more = {} as T) => ({ ok: false as const, reason, ...more })

/**
 * Counts for the day that the garden holds, so `rollDay` has to come first, or the act would be
 * added to a day gone by.
 */
export const addTaskProgress = ({ day: { progress } }: Garden, metric: Metric, amount = 1): void =>
  void (progress[metric] = (progress[metric] || 0) + amount)

export type PlotState = 'EMPTY' | 'GROWING' | 'RIPE'

/**
 * Works out the state of a plot at `now` without changing it. A sprout of 60 seconds with a pest
 * has a `total` of 90; watered and fertilised it has a `boost` of 30, so 60 remain right after
 * planting.
 */
export function getPlotStatus({ cropId, plantedAt, watered, fertilized, pest }: Plot, now: number) {
  const crop = cropOf(cropId)
  if (!cropId) return { state: 'EMPTY' as PlotState, remaining: 0, progress: 0, total: 0, boost: 0, crop }
  // A crop that the tables do not know takes no time and is ripe at once, so it can still be
  // cleared from its plot by a harvest.
  const plainSeconds = 60 * (crop?.minutes ?? 0)
  const total = Math.round(plainSeconds * (pest ? 1 + GROWTH.pestPenaltyRatio : 1))
  // Taken from the plain time, so a pest does not make water worth more.
  const boost = plainSeconds * (watered * GROWTH.waterRatio + fertilized * GROWTH.fertilizeRatio)
  // A planting time in the future counts as just now. The boost is added as if that time had
  // passed already.
  const elapsed = Math.max(0, (now - plantedAt) / 1000) + boost
  // Rounded up, so a crop is ripe only when nothing is left: 0.001 seconds still count as 1.
  const remaining = Math.max(0, Math.ceil(total - elapsed))
  // A `total` of 0 would make this a division by zero.
  const progress = total ? Math.min(1, elapsed / total) : 0
  return { state: (remaining ? 'GROWING' : 'RIPE') as PlotState, remaining, progress, total, boost, crop }
}

/** Credits the whole hours since the garden was last seen; what is left of an hour is lost. */
export function accrueOffline(garden: Garden, now: number) {
  const { offlineEggPerHour, offlineMinHours, offlineMaxHours, singleClaimEggCap } = ECONOMY
  rollDay(garden, now)
  // A clock that was set back gives no time away rather than a negative one.
  const seconds = Math.max(0, (now - garden.lastSeenAt) / 1000)
  const rawHours = Math.floor(seconds / 3600)
  const counted = Math.min(offlineMaxHours, rawHours)
  // Too few hours bring nothing, and too many are cut: 30 become 8, and at 2 eggs an hour that is
  // 16.
  const hours = counted < offlineMinHours ? 0 : counted
  const worth = hours * offlineEggPerHour
  const eggs = Math.min(singleClaimEggCap, worth)
  const before = garden.pendingOffline
  // Added to what was not yet claimed, under the same caps: 48 eggs and 16 more make 50.
  garden.pendingOffline = {
    hours: Math.min(offlineMaxHours, before.hours + hours),
    eggs: Math.min(singleClaimEggCap, before.eggs + eggs),
  }
  // Moved even when nothing was credited, so no stretch of time is counted twice.
  garden.lastSeenAt = now
  return {
    reward: { seconds, rawHours, hours, eggs, cappedHours: rawHours > offlineMaxHours, cappedEggs: worth > singleClaimEggCap },
    pending: { ...garden.pendingOffline },
    merged: before.eggs > 0,
  }
}

/** The time away counts from here. */
export const touchGarden = (garden: Garden, now: number): void => void (garden.lastSeenAt = now)

/** The server has named the time: what was planted under a wrong clock was planted just as long ago by the right one. */
export function correctMoments(garden: Garden, { now, since, by }: Return): void {
  // Plantings up to `since` keep their moment, later ones move by `by`. None may end up after now,
  // or the crop would stand still until the clock caught up.
  for (const plot of garden.plots)
    if (plot.cropId) plot.plantedAt = Math.min(now, plot.plantedAt > since ? plot.plantedAt + by : plot.plantedAt)
}

/**
 * Also turns down fractions and NaN. The `!` after `garden.plots[index]` relies on this check
 * having come first.
 */
const isPlot = (index: number) => Number.isInteger(index) && index >= 0 && index < ECONOMY.total

/**
 * Without `random` the default of 1 is used, and no pest comes. The checks go from the plot to the
 * crop, so a locked plot is named as such even when the crop is locked too.
 */
export function plantCrop(garden: Garden, index: number, cropId: string, now: number, random: () => number = () => 1) {
  rollDay(garden, now)
  if (!isPlot(index)) return refused('INVALID_PLOT')
  if (index >= openPlots(garden.level)) return refused('PLOT_LOCKED')
  if (garden.plots[index]!.cropId) return refused('PLOT_OCCUPIED')
  const crop = cropOf(cropId)
  if (!crop || crop.unlockLevel > garden.level) return refused('CROP_LOCKED')
  const plot: Plot = { ...emptyPlot(), cropId, plantedAt: now, pest: random() < GROWTH.pestChance ? 1 : 0 }
  garden.plots[index] = plot
  // `plot` is the very object that now lies in the garden, so a change to it changes the garden.
  return done({ crop, plot })
}

export type Tending = 'WATER' | 'FERTILIZE' | 'PEST'

export function tendPlot(garden: Garden, index: number, action: Tending, now: number) {
  const no = (reason: Refusal) => refused(reason, { eggs: 0 })
  rollDay(garden, now)
  if (!isPlot(index)) return no('INVALID_PLOT')
  const plot = garden.plots[index]!
  if (!plot.cropId) return no('PLOT_EMPTY')
  let eggs = 0
  if (action === 'PEST') {
    // Unlike water and fertiliser, this may be done at any time while something is planted.
    // Without the pest the crop needs less time, so it may be ripe at once.
    if (!plot.pest) return no('NO_PEST')
    plot.pest = 0
    eggs = GROWTH.pestClearBonusEgg
    garden.eggs += eggs
    garden.totals.pestCleared++
    addTaskProgress(garden, 'pest')
  } else {
    const [flag, metric] = action === 'WATER' ? (['watered', 'water'] as const) : (['fertilized', 'fertilize'] as const)
    // Asked before the flag, so a ripe crop that was watered is refused as `NOT_RIPE` and not as
    // `ALREADY_DONE`.
    if (getPlotStatus(plot, now).state !== 'GROWING') return no('NOT_RIPE')
    if (plot[flag]) return no('ALREADY_DONE')
    plot[flag] = 1
    addTaskProgress(garden, metric)
  }
  // Worked out after the flag was set, so it includes what this act has just added.
  return done({ eggs, boost: getPlotStatus(plot, now).boost })
}

/** What one harvest of a crop brings at this level. */
export const harvestOf = (yieldEggs: number, level: number): number =>
  Math.max(1, Math.floor(yieldEggs * (level === MAX_LEVEL ? 1 + GROWTH.maxLevelHarvestBonus : 1)))

export function harvestPlot(garden: Garden, index: number, now: number) {
  rollDay(garden, now)
  if (!isPlot(index)) return refused('INVALID_PLOT')
  const plot = garden.plots[index]!
  // Read before the plot is emptied below, as eggs and album both depend on what grew there.
  const { state, remaining, crop } = getPlotStatus(plot, now)
  if (state === 'EMPTY') return refused('PLOT_EMPTY')
  if (state === 'GROWING') return refused('NOT_RIPE', { remaining })
  const { cropId } = plot
  // An unknown crop yields 0, which `harvestOf` raises to 1.
  const eggs = harvestOf(crop?.yieldEggs ?? 0, garden.level)
  garden.eggs += eggs
  garden.album[cropId] = (garden.album[cropId] ?? 0) + 1
  garden.totals.harvests++
  garden.plots[index] = emptyPlot()
  addTaskProgress(garden, 'harvest')
  return done({ eggs, cropId })
}

export function claimOfflineReward(garden: Garden, now: number) {
  rollDay(garden, now)
  const eggs = Math.floor(garden.pendingOffline.eggs)
  // Refused while there is not one whole egg, and what is pending stays. A claim empties hours and
  // eggs together.
  if (!eggs) return refused('NOTHING_TO_CLAIM', { eggs })
  garden.eggs += eggs
  garden.pendingOffline = { hours: 0, eggs: 0 }
  garden.totals.offlineClaims++
  addTaskProgress(garden, 'offlineClaim')
  return done({ eggs })
}

export function upgradeGarden(garden: Garden) {
  const { level } = garden
  if (level >= MAX_LEVEL) return refused('MAX_LEVEL', { cost: 0, level })
  // The price belongs to the level that is left: 30 from 1 to 2, 100 from 2 to 3.
  const cost = upgradeCost(level)
  if (garden.eggs < cost) return refused('INSUFFICIENT_EGGS', { cost, level })
  garden.eggs -= cost
  garden.level++
  garden.totals.upgrades++
  // Every crop open at the new level, not just the new ones: level 2 gives sprout and sunorange.
  const unlockedCrops = CROPS.filter(({ unlockLevel }) => unlockLevel <= garden.level).map(({ id }) => id)
  return done({ cost, level: garden.level, unlockedPlots: openPlots(garden.level), unlockedCrops })
}

/**
 * Takes no time and does not turn the day over, so the caller must have done that, or yesterday's
 * progress could still be claimed.
 */
export function claimDailyTask(garden: Garden, taskId: string) {
  const { claimed, progress } = garden.day
  const task = DAILY_TASKS.find(({ id }) => id === taskId)
  if (claimed[taskId]) return refused('TASK_CLAIMED')
  // A task that does not exist is refused like one that is not done.
  if (!task || (progress[task.metric] || 0) < task.target) return refused('TASK_NOT_DONE')
  claimed[taskId] = true
  garden.eggs += task.rewardEggs
  return done({ rewardEggs: task.rewardEggs })
}

/** How many points the day still holds. */
export const pointsLeft = ({ day }: Garden): number => Math.max(0, ECONOMY.dailyPointCap - day.pointsAwarded)

/** The end of a round: what it produced leaves the garden as points, as far as round and day allow. The rest stays. */
export function convertRoundEggs(garden: Garden, now: number, eggsProduced: number) {
  const { roundPointCap, eggToPointRatio, scorePerPoint, maxReportedScore } = ECONOMY
  rollDay(garden, now)
  // Taken before the points are added, so `noQuotaToday` speaks of the day as the round found it.
  const dailyRemaining = pointsLeft(garden)
  const budgetPoints = Math.min(roundPointCap, dailyRemaining)
  // Eggs spent since they were produced are gone: 35 produced and 30 spent leave 5 to convert.
  const produced = Math.max(0, Math.floor(Math.min(eggsProduced, garden.eggs)))
  // Only whole eggs that fit the budget leave the garden. Of 120 produced with 400 points left,
  // the round allows 50, which gives 50 points and a score of 1000, and 70 eggs stay.
  const convertEggs = Math.min(produced, Math.floor(budgetPoints / eggToPointRatio))
  const points = Math.floor(convertEggs * eggToPointRatio)
  garden.eggs -= convertEggs
  garden.day.pointsAwarded += points
  return {
    convertEggs,
    points,
    score: Math.min(points * scorePerPoint, maxReportedScore),
    dailyRemaining,
    budgetPoints,
    dailyRemainingAfter: Math.max(0, dailyRemaining - points),
    noQuotaToday: dailyRemaining <= 0,
  }
}
export type Conversion = ReturnType<typeof convertRoundEggs>

/** What the server is told of the round; `extra` is what the page counted. */
export const buildFinishSummary = <Extra extends { eggsProduced: number }>(
  { level, eggs, day, totals }: Garden,
  { score, points, convertEggs }: Conversion,
  extra: Extra,
) => ({
  score,
  event_count: Math.max(0, Math.floor(extra.eggsProduced)),
  points,
  convert_eggs: convertEggs,
  garden_level: level,
  egg_balance: eggs,
  daily_points_used: day.pointsAwarded,
  daily_point_cap: ECONOMY.dailyPointCap,
  offline_claims: totals.offlineClaims,
  harvests: totals.harvests,
  wager: 0,
  player_settlement: false,
  cash_settlement: false,
  ...extra,
})
