/** What the idle duck lays, what that buys, and what a visit is worth. Each act changes the save, or refuses and leaves it. */
import { createIdleSessionRecord, nothingSettled, type IdleDuckSave, type SessionTotal } from './save'
import { IDLE_ACHIEVEMENTS, IDLE_ASSISTANTS, IDLE_DAILY_TASKS, IDLE_DUCK_RULES as RULES, type IdleGoal, type IdleMetric } from './tables'

/**
 * Rounds to six decimals, so that float errors don't pile up over many small additions.
 */
const exact = (value: number) => Math.round(value * 1e6) / 1e6

/** Step n of what things cost. */
export function idleCostCurve(n: number): number {
  // Past the end of the table each step doubles the last price, so two steps beyond it cost four
  // times as much.
  const { upgradeCostCurve: curve } = RULES
  return n < 1 ? 0 : (curve[n - 1] ?? curve.at(-1)! * 2 ** (n - curve.length))
}
/** To the next level; at the highest there is none. */
export function idleUpgradeCost(level: number): number | undefined {
  // A broken level is priced as the whole one below it, and anything under 1 as level 1.
  const whole = Math.max(1, Math.floor(level))
  return whole >= RULES.maxLevel ? undefined : idleCostCurve(whole)
}
/**
 * The place in IDLE_ASSISTANTS sets the price, so moving an entry changes what it costs. An
 * unknown id has no price.
 */
export function idleAssistantCost(id: string): number | undefined {
  const index = IDLE_ASSISTANTS.findIndex((one) => one.id === id)
  return index < 0 ? undefined : idleCostCurve(index + 1) * RULES.assistantCostMultiplier
}

export const idleBaseRate = (level: number): number => exact(RULES.baseEggPerSecond * RULES.upgradeProductionGrowth ** (level - 1))
/**
 * Walks the table, not the ids: unknown ids do nothing, and one listed twice counts once.
 */
export const idleAssistantMultiplier = (ids: readonly string[]): number =>
  exact(IDLE_ASSISTANTS.reduce((product, { id, multiplier }) => (ids.includes(id) ? product * multiplier : product), 1))
/** Eggs a second. */
export const idleEggRate = ({ level, assistants }: IdleDuckSave): number => exact(idleBaseRate(level) * idleAssistantMultiplier(assistants))
/**
 * At the highest level this equals the present rate for the same assistants.
 */
export const idleNextRate = ({ level, assistants }: IdleDuckSave): number =>
  exact(idleBaseRate(Math.min(RULES.maxLevel, level + 1)) * idleAssistantMultiplier(assistants))

/**
 * The tiny addition lets 19.9999999999 count as 20. It is far below the six decimals kept, so
 * 0.999999 is still no whole egg.
 */
export const idleWholePending = ({ pending_eggs }: IdleDuckSave): number => Math.max(0, Math.floor(pending_eggs + 1e-9))
export const idlePointsLeft = ({ daily }: IdleDuckSave): number => Math.max(0, Math.floor(RULES.dailyPointCap - daily.points_earned))

/**
 * Limits the round score and the best score. newPoints works from the unlimited sum, so a duck
 * beyond 5000 still earns for new eggs.
 */
const MAX_SCORE = 5000
const scoreOf = (score: number) => Math.min(MAX_SCORE, Math.max(0, Math.round(score)))
/** All that was reached since the duck last began at level 1. */
const reachedPoints = ({ level, assistants, session }: IdleDuckSave): number =>
  100 * (level - 1) + 120 * assistants.length + Math.floor(session.eggs_claimed)
export const idleRoundScore = (save: IdleDuckSave): number => scoreOf(reachedPoints(save))

/** All levels, all assistants and the eggs of a day: nobody believes more of one visit. */
const MOST_A_VISIT = 100 * (RULES.maxLevel - 1) + 120 * IDLE_ASSISTANTS.length + RULES.dailyPointCap
/** A visit that was cut off is settled with the next one. What that can't hold waits for another. */
const newPoints = (save: IdleDuckSave): number => Math.min(MOST_A_VISIT, Math.max(0, reachedPoints(save) - save.settled.score))

/**
 * The Record type makes the compiler ask for a value when a metric is added. Fractions are cut
 * off, so 99.9 eggs don't meet a goal of 100.
 */
export function idleMetric({ daily, lifetime, level, assistants }: IdleDuckSave, metric: IdleMetric): number {
  const values: Record<IdleMetric, number> = {
    claims: daily.claims,
    upgrades: daily.upgrades,
    unlocks: daily.unlocks,
    idle_seconds: Math.floor(daily.idle_seconds),
    lifetime_eggs: Math.floor(lifetime.eggs),
    lifetime_claims: lifetime.claims,
    lifetime_upgrades: lifetime.upgrades,
    level,
    assistants: assistants.length,
  }
  return values[metric]
}

/** New eggs lie in the nest, however they came. */
function gain(save: IdleDuckSave, eggs: number): void {
  // Rewards pass through here too, and so count towards goals for lifetime eggs.
  save.pending_eggs = exact(save.pending_eggs + eggs)
  save.lifetime.eggs = exact(save.lifetime.eggs + eggs)
}

export function produceIdleEggs(save: IdleDuckSave, seconds: number): void {
  // Written this way round, the test turns away NaN as well as zero and negative times.
  if (!(seconds > 0)) return
  // All the seconds are paid at the present rate, so time before an upgrade has to be credited
  // before the upgrade.
  gain(save, idleEggRate(save) * seconds)
  save.lifetime.seconds = exact(save.lifetime.seconds + seconds)
  save.daily.idle_seconds = exact(save.daily.idle_seconds + seconds)
  save.session.seconds = exact(save.session.seconds + seconds)
}

/** Credits the time in which nothing was counted: a short one in full, a longer one by the hour. */
export function catchUpIdleTime(save: IdleDuckSave, now: number) {
  const previous = save.last_seen_ms
  // Moved before any return, so that a second call at the same moment credits nothing.
  save.last_seen_ms = now
  // Without an earlier time, or with a clock that went back, nothing has passed.
  const elapsed_seconds = previous ? Math.max(0, (now - previous) / 1000) : 0
  const hours = elapsed_seconds / 3600
  if (!elapsed_seconds) return { mode: 'none' as const, elapsed_seconds, hours, credited_eggs: 0, capped: false }
  if (elapsed_seconds < RULES.offlineThresholdSeconds) {
    const credited_eggs = exact(idleEggRate(save) * elapsed_seconds)
    gain(save, credited_eggs)
    return { mode: 'online' as const, elapsed_seconds, hours, credited_eggs, capped: false }
  }
  // This rate ignores level and assistants. The hours are cut first: at 2 eggs an hour and 8 hours
  // at most, 30 hours give 16.
  const credited_eggs = exact(Math.min(hours, RULES.offlineMaxHours) * RULES.offlineEggPerHour)
  gain(save, credited_eggs)
  save.lifetime.offline_credit = exact(save.lifetime.offline_credit + credited_eggs)
  save.session.offline_credit = exact(save.session.offline_credit + credited_eggs)
  return { mode: 'offline' as const, elapsed_seconds, hours, credited_eggs, capped: hours >= RULES.offlineMaxHours }
}

const refused = <Reason extends string>(reason: Reason, lack = 0) => ({ ok: false as const, reason, lack })

/** Turns eggs into points. */
export function claimIdleEggs(save: IdleDuckSave) {
  const whole = idleWholePending(save)
  const pointsLeft = idlePointsLeft(save)
  // Asked before the daily cap, so an empty nest is 'empty' even when the day's points are used
  // up.
  if (whole < 1) return refused('empty')
  if (!pointsLeft) return refused('daily_cap')
  const take = Math.min(whole, RULES.singleClaimEggCap)
  const worth = Math.floor(take * RULES.eggToPointRatio)
  const points = Math.min(worth, pointsLeft)
  // Takes only the eggs that the points need, rounded up. With 50 to take but 20 points left, at
  // one point an egg, 20 go and the rest stay in the nest.
  const eggs = Math.min(take, Math.ceil(points / RULES.eggToPointRatio))
  if (points < 1 || eggs < 1) return refused('empty')

  const { daily, lifetime, session } = save
  save.pending_eggs = exact(save.pending_eggs - eggs)
  daily.points_earned = Math.floor(daily.points_earned + points)
  lifetime.points += points
  lifetime.eggs_claimed += eggs
  session.eggs_claimed += eggs
  for (const counts of [daily, lifetime, session]) counts.claims++
  // Both can be true: 70 eggs exceed the single cap of 50, and those 50 exceed the 20 points left.
  const capped = { single: whole > RULES.singleClaimEggCap, daily: points < worth }
  return { ok: true as const, eggs, points, pending_after: save.pending_eggs, capped }
}

/** Pays out of the nest, or returns how many eggs are missing. */
function payFromNest(save: IdleDuckSave, cost: number): number {
  // A lack returns before anything changes, which is what lets the callers refuse and leave the
  // save as it was.
  const lack = Math.max(0, cost - idleWholePending(save))
  if (lack) return lack
  // idleWholePending may round up by a hair, so the difference is kept from falling below zero.
  save.pending_eggs = Math.max(0, exact(save.pending_eggs - cost))
  save.lifetime.eggs_spent += cost
  return 0
}

export function upgradeIdleDuck(save: IdleDuckSave) {
  const cost = idleUpgradeCost(save.level)
  if (!cost) return refused('max_level')
  const lack = payFromNest(save, cost)
  if (lack) return refused('not_enough', lack)
  save.level++
  for (const counts of [save.daily, save.lifetime, save.session]) counts.upgrades++
  return { ok: true as const, cost, level: save.level, rate: idleEggRate(save), multiplier: idleAssistantMultiplier(save.assistants) }
}

export function buyIdleAssistant(save: IdleDuckSave, id: string) {
  const cost = idleAssistantCost(id)
  if (!cost) return refused('unknown')
  // Has to come before payment, or a second purchase would cost eggs and bring nothing.
  if (save.assistants.includes(id)) return refused('owned')
  const lack = payFromNest(save, cost)
  if (lack) return refused('not_enough', lack)
  // Rebuilt from the table, which keeps its order and drops doubles and unknown ids.
  save.assistants = IDLE_ASSISTANTS.map((one) => one.id).filter((one) => one === id || save.assistants.includes(one))
  for (const counts of [save.daily, save.lifetime, save.session]) counts.unlocks++
  return { ok: true as const, cost }
}

/**
 * Progress stops at the target for display, while done compares the full value.
 */
export const idleGoalView = (save: IdleDuckSave, { metric, ...goal }: IdleGoal) => ({
  ...goal,
  progress: Math.min(goal.target, idleMetric(save, metric)),
  done: idleMetric(save, metric) >= goal.target,
  /** A task of today, or an achievement. */
  claimed: save.daily.tasks_claimed.includes(goal.id) || save.achievements.includes(goal.id),
})

export function claimIdleTask(save: IdleDuckSave, id: string) {
  const task = IDLE_DAILY_TASKS.find((one) => one.id === id)
  const view = task && idleGoalView(save, task)
  // An unknown id has no view, so it is refused for the same reason as an unfinished or claimed
  // task.
  if (!view?.done || view.claimed) return refused('not_done')
  save.daily.tasks_claimed.push(id)
  save.session.tasks++
  gain(save, view.reward_eggs)
  return { ok: true as const, eggs: view.reward_eggs }
}

/** Pays what was reached by now, and gives what is new. */
export function checkIdleAchievements(save: IdleDuckSave): IdleGoal[] {
  // The filter pays as it goes. A reward that raises lifetime eggs can complete a goal further
  // down in the same pass; one further up waits for the next call.
  return IDLE_ACHIEVEMENTS.filter(({ id, metric, target, reward_eggs }) => {
    if (save.achievements.includes(id) || idleMetric(save, metric) < target) return false
    save.achievements.push(id)
    save.session.awards++
    gain(save, reward_eggs)
    return true
  })
}

/**
 * Session totals keep growing, and settled holds them as they stood when last told. Claims of 5
 * against 3 leave 2 new ones.
 */
const sinceSettled = ({ session, settled }: IdleDuckSave, name: SessionTotal) => Math.max(0, session[name] - settled[name])
export const idleEventCount = (save: IdleDuckSave): number =>
  (['claims', 'upgrades', 'unlocks', 'tasks', 'awards'] as const).reduce((sum, name) => sum + sinceSettled(save, name), 0)

/** What the server is told of a visit: only what is new since it was last told something. */
export function buildIdleSummary(save: IdleDuckSave, now: number) {
  const fresh = (name: SessionTotal) => Math.floor(sinceSettled(save, name))
  // Without new points the visit is a 'lose'. Its duration falls back to the time since the
  // session began if no new seconds were counted, and is at least 1.
  const score = newPoints(save)
  return {
    score,
    result: score ? 'win' : 'lose',
    duration_seconds: Math.max(1, Math.round(sinceSettled(save, 'seconds') || (now - save.session.started_at_ms) / 1000 || 1)),
    event_count: idleEventCount(save),
    level: save.level,
    assistants: [...save.assistants],
    assistants_count: save.assistants.length,
    multiplier: idleAssistantMultiplier(save.assistants),
    egg_per_second: idleEggRate(save),
    eggs_claimed: fresh('eggs_claimed'),
    pending_eggs: idleWholePending(save),
    offline_credit: fresh('offline_credit'),
    daily_points: Math.floor(save.daily.points_earned),
    claims: fresh('claims'),
    upgrades: fresh('upgrades'),
    unlocks: fresh('unlocks'),
    tasks_claimed: fresh('tasks'),
    achievements_unlocked: fresh('awards'),
    wager: 0,
    player_settlement: false,
    cash_settlement: false,
  }
}
export type IdleSummary = ReturnType<typeof buildIdleSummary>

/** The server is being told: nothing of this counts again. */
export function markIdleSettled(save: IdleDuckSave): void {
  // Call this after buildIdleSummary, which would find nothing new otherwise. The totals are
  // copied whole, but the score grows only by what one visit may hold: of 5900 points, 1900 are
  // marked and 4000 wait.
  save.settled = { ...save.session, score: save.settled.score + newPoints(save) }
  save.lifetime.best_score = Math.max(save.lifetime.best_score, idleRoundScore(save))
}

/** Back to level 1. What belongs to the day and to all times stays. */
export function resetIdleProgress(save: IdleDuckSave, now: number): void {
  // The save stays the same object, so holders of it see the change. session and settled have to
  // be replaced together: old settled totals would hide new gains until the session outgrew them.
  // Moving last_seen_ms keeps earlier time from being credited to the new duck.
  Object.assign(save, {
    level: 1,
    pending_eggs: 0,
    assistants: [],
    paused: false,
    session: createIdleSessionRecord(now),
    settled: nothingSettled(),
    last_seen_ms: now,
  })
}
