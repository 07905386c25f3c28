/** A race and its score: who drives, what the member earns, who lies in front, and how it ends. Only the member's duck scores. */
import { seededRandom, type Random } from '@/game-kit/rules/random'
import {
  raceDifficultyById,
  raceStyleById,
  raceTrackById,
  type RaceDifficulty,
  type RaceItem,
  type RaceStyle,
  type RaceTrack,
} from './tables'

export const RACE_LAPS = 3
export const RACE_SECONDS = 75
const BASE_SPEED = 76
/** The rivals stand so far behind one another. */
const GRID_GAP = 12
const [MOST_POINTS, MOST_POINTS_AT_ONCE] = [2000, 200]
/** For the first and the second place. The others keep what they drove well. */
const PLACE_POINTS = { finish: [800, 610], timeout: [560, 430] }

export interface Racer {
  id: string
  is_player: boolean
  style: RaceStyle
  base_speed: number
  speed: number
  /** From the start line on, over all laps. */
  travelled: number
  /** Beside the centre line: 1 is nearly the edge. */
  lateral: number
  lateral_velocity: number
  lap: number
  /** Quarters of the track that it has passed. */
  checkpoint_index: number
  /** A drift or an item was used on this quarter: only then it brings points, as a duck follows the road by itself. */
  is_driven: boolean
  /** Such quarters of this lap. */
  driven_quarters: number
  lap_times: number[]
  last_lap_at: number
  finished: boolean
  finish_time: number
  drift_charge: number
  was_drifting: boolean
  drift_releases: number
  best_drift: number
  boost_timer: number
  boost_multiplier: number
  disrupt_timer: number
  shield_timer: number
  /** Seconds in which it hardly steers. */
  control_lock: number
  wall_hits: number
  off_track_hits: number
  item: RaceItem | ''
  item_timer: number
  item_pickups: number
  items_used: number
  mistakes: number
  mistake_timer: number
  mistake_steer: number
  ai_roll_timer: number
}

/** What happened to a racer, for what is seen and heard. */
export type RaceEvent = { vehicle: string; at: number } & (
  | { type: 'wall' | 'off_track' | 'finish' | 'shield_block' }
  | { type: 'drift'; charge: number; multiplier: number }
  | { type: 'lap'; lap: number }
  | { type: 'item_pickup'; item: RaceItem; box: string }
  | { type: 'item_use'; item: RaceItem }
  | { type: 'disrupt'; target: string }
)
export interface ScoreEvent {
  type: 'drift' | 'checkpoint' | 'lap' | 'item' | 'placement'
  points: number
  at: number
  [fact: string]: unknown
}

export interface Race {
  status: 'racing' | 'over'
  end_reason: 'finish' | 'timeout' | ''
  track: RaceTrack
  difficulty: RaceDifficulty
  random: Random
  /** The steps are no whole milliseconds, what is told of them is. */
  clock: number
  elapsed: number
  time_limit: number
  player: Racer
  /** The member's duck first. */
  vehicles: Racer[]
  score: number
  score_events: ScoreEvent[]
  race_events: RaceEvent[]
  last_player_place: number
}

export const rounded = (value: number, digits = 2): number => Math.round(value * 10 ** digits) / 10 ** digits

/** How a racer is known on road and map: the member's duck, or a way to drive. */
export const driverOf = ({ is_player, style }: Racer): string => (is_player ? 'player' : style.id)

export const isRacing = (vehicle?: Racer): boolean => !!vehicle && !vehicle.finished

const newRacer = (id: string, style: RaceStyle, base_speed: number, place: number, lateral: number): Racer => ({
  id,
  is_player: !place,
  style,
  base_speed,
  speed: 0,
  travelled: -GRID_GAP * place,
  lateral,
  lateral_velocity: 0,
  lap: 0,
  checkpoint_index: -1,
  is_driven: false,
  driven_quarters: 0,
  lap_times: [],
  last_lap_at: 0,
  finished: false,
  finish_time: 0,
  drift_charge: 0,
  was_drifting: false,
  drift_releases: 0,
  best_drift: 0,
  boost_timer: 0,
  boost_multiplier: 1,
  disrupt_timer: 0,
  shield_timer: 0,
  control_lock: 0,
  wall_hits: 0,
  off_track_hits: 0,
  item: '',
  item_timer: 0,
  item_pickups: 0,
  items_used: 0,
  mistakes: 0,
  mistake_timer: 0,
  mistake_steer: 1,
  ai_roll_timer: 0,
})

interface RaceOptions {
  trackId?: string
  difficultyId?: string
  seed?: number
  timeLimit?: number
  /** How the member's duck drives: "strong" or "weak". */
  playerPolicy?: string
  aiPolicies?: string[]
}

export function duckRaceCreateState({
  trackId,
  difficultyId,
  seed = 1,
  timeLimit = RACE_SECONDS,
  playerPolicy = 'strong',
  aiPolicies = ['steady', 'aggressive', 'opportunist'],
}: RaceOptions = {}): Race {
  const difficulty = raceDifficultyById(difficultyId)
  const player = newRacer('player', raceStyleById(playerPolicy === 'weak' ? 'steady' : 'aggressive'), BASE_SPEED, 0, -0.2)
  const rivals = aiPolicies
    .slice(0, 3)
    .map((style, i) => newRacer(`bot-${i + 1}`, raceStyleById(style), BASE_SPEED * difficulty.ai_speed, i + 1, i === 1 ? -0.24 : 0.22))
  return {
    status: 'racing',
    end_reason: '',
    track: raceTrackById(trackId),
    difficulty,
    random: seededRandom(Math.floor(seed), 1),
    clock: 0,
    elapsed: 0,
    time_limit: timeLimit,
    player,
    vehicles: [player, ...rivals],
    score: 0,
    score_events: [],
    race_events: [],
    last_player_place: 1,
  }
}

/** No event brings more than 200 points, so a larger prize comes as several. */
export function awardRaceScore(
  race: Race,
  vehicle: Racer,
  type: ScoreEvent['type'],
  points: number,
  facts: Record<string, unknown> = {},
): void {
  if (!vehicle.is_player || race.status !== 'racing') return
  for (let pointsLeft = Math.min(Math.floor(points), MOST_POINTS - race.score); pointsLeft > 0; pointsLeft -= MOST_POINTS_AT_ONCE) {
    const part = Math.min(pointsLeft, MOST_POINTS_AT_ONCE)
    race.score += part
    race.score_events.push({ type, points: part, at: rounded(race.elapsed), ...facts })
  }
}

/** Who has finished lies before who has not, then whoever was earlier, or is farther. */
function inFront(one: Racer, other: Racer): number {
  if (one.finished !== other.finished) return one.finished ? -1 : 1
  const ahead = one.finished ? one.finish_time - other.finish_time : other.travelled - one.travelled
  return ahead || (one.id < other.id ? -1 : 1)
}
export const raceOrder = ({ vehicles }: Pick<Race, 'vehicles'>): Racer[] => [...vehicles].sort(inFront)
export const playerPlace = (race: Pick<Race, 'vehicles'>): number => raceOrder(race).findIndex(({ is_player }) => is_player) + 1

export function endRace(race: Race, reason: 'finish' | 'timeout'): void {
  if (race.status === 'over') return
  const place = playerPlace(race)
  race.last_player_place = place
  // A duck that only follows the road may come in first, too, and meets boxes on its way.
  const met = race.score_events.reduce((sum, { type, points }) => sum + (type === 'item' ? points : 0), 0)
  awardRaceScore(race, race.player, 'placement', Math.min(race.score - met, PLACE_POINTS[reason][place - 1] ?? 0), { place })
  race.status = 'over'
  race.end_reason = reason
}

/** What is told of a race, also of one that is still on. */
export function duckRaceSummary(race: Race) {
  const { track, difficulty, player, score, score_events, elapsed, end_reason } = race
  const { lap, wall_hits, off_track_hits, drift_releases, best_drift, item_pickups, items_used, lap_times } = player
  const player_place = end_reason ? race.last_player_place : playerPlace(race)
  const events = score_events.length
  return {
    track_id: track.id,
    difficulty: difficulty.id,
    score,
    result: (['win', 'draw'] as const)[player_place - 1] ?? ('lose' as const),
    duration_seconds: Math.max(1, Math.floor(elapsed)),
    event_count: events,
    max_score_per_event: Math.max(0, ...score_events.map(({ points }) => points)),
    score_per_event: events ? rounded(score / events) : 0,
    player_place,
    laps: lap,
    end_reason,
    wall_hits,
    off_track_hits,
    drift_releases,
    best_drift: rounded(best_drift),
    item_pickups,
    items_used,
    lap_times,
  }
}
