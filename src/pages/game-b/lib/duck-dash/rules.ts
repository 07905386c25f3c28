/** A run of thirty seconds on three lanes: waves of barriers come, with eggs between them, and the third crash ends it. */
import { clamp } from '@/utils/clamp'
import { seededRandom, shuffleList } from '@/game-kit/rules/random'
import {
  dashDifficulty,
  dashSpeedAt,
  DUCK_DASH_LANE_CHANGE_SECONDS,
  DUCK_DASH_LANES,
  DUCK_DASH_ROUND_SECONDS,
  DUCK_DASH_SCORING as SCORING,
  type DashDifficulty,
} from './levels'

export interface DashEntity {
  id: number
  type: 'obstacle' | 'gold'
  lane: number
  /** The second at which it reaches the duck. */
  at: number
  wave: number
  /** The duck has passed, met or eaten it. */
  resolved: boolean
}

export interface DashRun {
  difficulty: DashDifficulty
  status: 'running' | 'over'
  end_reason: '' | 'timeout' | 'crash'
  elapsed_seconds: number
  distance: number
  score: number
  event_count: number
  /** The lane that counts; the duck is on its way to the other one. */
  current_lane: number
  target_lane: number
  lane_change_elapsed: number
  lane_change_count: number
  /** Where between the lanes it is seen: it turns round on the way, and never jumps. */
  place: number
  crash_count: number
  gold_count: number
  dodged_count: number
  /** Seconds that the gain of an egg, and the fright of a crash, still last. */
  boost_seconds: number
  recover_seconds: number
  entities: DashEntity[]
  /** The ids of those that it ate or ran into; all others go by. */
  met: number[]
}

/** The order of the draws belongs to a track: the same seed gives the same one. */
export function dashTrack(difficulty: DashDifficulty, seed: number): DashEntity[] {
  const random = seededRandom(seed, 20261008)
  const entities: DashEntity[] = []
  const put = (type: DashEntity['type'], lane: number, at: number, wave: number) =>
    entities.push({ id: entities.length, type, lane, at: dashRound(at, 6), wave, resolved: false })

  let at = difficulty.first_wave
  for (let wave = 0; at < DUCK_DASH_ROUND_SECONDS - 0.001; wave++, at += difficulty.obstacle_gap) {
    const count = random() < difficulty.double_block_chance ? 2 : 1
    const blocked = shuffleList(DUCK_DASH_LANES, random).slice(0, count).sort()
    for (const lane of blocked) put('obstacle', lane, at, wave)
    const free = DUCK_DASH_LANES.filter((lane) => !blocked.includes(lane))
    if (random() < difficulty.gold_chance) put('gold', free[Math.floor(random() * free.length)]!, at, wave)
  }
  return entities
}

export const openDash = (difficultyId: unknown, seed: number): DashRun => ({
  difficulty: dashDifficulty(difficultyId),
  status: 'running',
  end_reason: '',
  elapsed_seconds: 0,
  distance: 0,
  score: 0,
  event_count: 0,
  current_lane: 1,
  target_lane: 1,
  lane_change_elapsed: 0,
  lane_change_count: 0,
  place: 1,
  crash_count: 0,
  gold_count: 0,
  dodged_count: 0,
  boost_seconds: 0,
  recover_seconds: 0,
  entities: dashTrack(dashDifficulty(difficultyId), seed),
  met: [],
})

/** Sums of steps miss their mark by a hair. */
const HAIR = 1e-9
/** A duck that turned round is back in its lane so soon. */
const SETTLING_SECONDS = 0.08
const eventsWithin = (amount: number, step: number) => Math.floor((amount + HAIR) / step)

export const dashRound = (value: number, digits = 3): number => Math.round(value * 10 ** digits) / 10 ** digits

export function dashCurrentSpeed(
  { difficulty, elapsed_seconds, boost_seconds, recover_seconds }: DashRun,
  seconds = elapsed_seconds,
): number {
  const boosted = dashSpeedAt(difficulty, seconds) + (boost_seconds > 0 ? SCORING.goldBoostSpeed : 0)
  return Math.min(difficulty.max_speed, boosted * (recover_seconds > 0 ? SCORING.crashSlowFactor : 1))
}

export const dashScore = ({ distance, elapsed_seconds, gold_count }: DashRun): number =>
  Math.min(
    SCORING.maxRoundScore,
    Math.floor(distance * SCORING.distancePointsPerUnit) +
      eventsWithin(elapsed_seconds, 1) * SCORING.survivalEventPoints +
      gold_count * SCORING.goldEventPoints,
  )

/** Where the duck is seen so many seconds later: at its new lane just when that counts. */
export function dashPlace({ current_lane, target_lane, lane_change_elapsed, place }: DashRun, seconds: number): number {
  const secondsLeft = current_lane === target_lane ? SETTLING_SECONDS : DUCK_DASH_LANE_CHANGE_SECONDS - lane_change_elapsed
  return place + (target_lane - place) * Math.min(1, seconds / Math.max(secondsLeft, HAIR))
}

/** A change of lane counts once it is complete. The next one is counted from the lane that the duck is leaving. */
export function changeDashLane(run: DashRun, way: -1 | 1): boolean {
  const target = clamp(run.current_lane + way, 0, 2)
  if (run.status === 'over' || target === run.target_lane) return false
  run.target_lane = target
  run.lane_change_elapsed = 0
  run.lane_change_count++
  return true
}

/** Gives what the duck met in this step: the eggs it ate and the barrier it ran into. */
export function stepDash(run: DashRun, seconds: number): { eaten: DashEntity[]; hit?: DashEntity } {
  if (run.status === 'over') return { eaten: [] }
  const from = run.elapsed_seconds
  const to = Math.min(DUCK_DASH_ROUND_SECONDS, from + seconds)
  const passed = to - from
  const before = run.distance
  run.distance += ((dashCurrentSpeed(run, from) + dashCurrentSpeed(run, to)) / 2) * passed
  run.elapsed_seconds = to
  run.boost_seconds = Math.max(0, run.boost_seconds - passed)
  run.recover_seconds = Math.max(0, run.recover_seconds - passed)

  run.place = dashPlace(run, passed)
  if (run.current_lane !== run.target_lane) run.lane_change_elapsed += passed
  if (run.lane_change_elapsed >= DUCK_DASH_LANE_CHANGE_SECONDS - HAIR) {
    run.current_lane = run.target_lane
    run.lane_change_elapsed = 0
  }

  const crossed = run.entities.filter(({ resolved, at }) => !resolved && at <= to + HAIR)
  const inLane = crossed.filter(({ lane }) => lane === run.current_lane)
  const hit = inLane.find(({ type }) => type === 'obstacle')
  const eaten = inLane.filter(({ type }) => type === 'gold')
  for (const entity of crossed) entity.resolved = true
  run.met.push(...eaten.concat(hit ?? []).map(({ id }) => id))
  run.dodged_count += crossed.filter(({ type }) => type === 'obstacle').length - (hit ? 1 : 0)
  if (hit) {
    run.crash_count++
    run.recover_seconds = SCORING.crashSlowSeconds
  }
  if (eaten.length) {
    run.gold_count += eaten.length
    run.boost_seconds = SCORING.goldBoostSeconds
  }

  const { distanceEventStep } = SCORING
  run.event_count += eaten.length + eventsWithin(run.distance, distanceEventStep) - eventsWithin(before, distanceEventStep)
  run.event_count += eventsWithin(to, 1) - eventsWithin(from, 1)
  run.score = dashScore(run)
  if (run.crash_count >= SCORING.maxCrashes) endDashRound(run, 'crash')
  else if (to >= DUCK_DASH_ROUND_SECONDS - HAIR) endDashRound(run, 'timeout')
  return { eaten, hit }
}

function endDashRound(run: DashRun, reason: 'timeout' | 'crash') {
  run.status = 'over'
  run.end_reason = reason
}

/** Of a run that is over, or of one that is given up as it stands. */
export const buildDuckDashSummary = (run: DashRun) => ({
  difficulty_id: run.difficulty.id,
  score: run.score,
  duration_seconds: Math.max(1, Math.ceil(run.elapsed_seconds)),
  event_count: run.event_count,
  result: run.end_reason === 'timeout' ? 'win' : 'lose',
  end_reason: run.end_reason || 'cancelled',
  distance: dashRound(run.distance),
  crash_count: run.crash_count,
  gold_count: run.gold_count,
})
