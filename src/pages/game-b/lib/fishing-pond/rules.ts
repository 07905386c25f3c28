/**
 * Fishing in plain data: a round, a throw, the bite and the fight. Each step gives a new record and leaves the old one as it was;
 * chance comes as the last argument.
 */
import type { Random } from '@/game-kit/rules/random'
import { summarizeFishAlbum, type FishAlbum } from './album'
import {
  DEPTH_BAND_EDGES,
  FIGHT_BANDS,
  FISHING_TUNING,
  getFishRarity,
  listFishOfWater,
  RARITY_TABLE,
  waterOf,
  type Fish,
  type RarityId,
  type WaterId,
} from './tables'

export type FishingPhase = 'setup' | 'aim' | 'power' | 'wait' | 'fight' | 'over'
export type FightOutcome = 'ongoing' | 'reeled' | 'line_broke' | 'escaped'
export type RoundEndReason = 'timeout' | 'casts_exhausted' | 'exit'

export interface Catch {
  fish_id: string
  score: number
  weight_kg: number
  is_new: boolean
  rarity: RarityId
}

export interface FishingRound {
  water: WaterId
  /** Seconds. */
  time_limit: number
  /** Milliseconds. */
  time_left: number
  cast_limit: number
  casts_left: number
  casts_used: number
  score: number
  catches: Catch[]
  /** Throws that drew no bite. */
  misses: number
  /** Fights that were lost. */
  escapes: number
  /** The clock stands and no cast is left; the last one may still be played out. */
  completed: boolean
  reason?: RoundEndReason
}

const clampNumber = (value: unknown, low: number, high: number) => {
  const number = Number(value)
  return Number.isFinite(number) ? Math.min(high, Math.max(low, number)) : low
}
const rounded = (value: number, places: number) => Math.round(value * 10 ** places) / 10 ** places
const round3 = (value: number) => rounded(value, 3)

export function createFishingRound(
  water: string = 'pond',
  seconds: number = FISHING_TUNING.time_limit,
  casts: number = FISHING_TUNING.cast_limit,
): FishingRound {
  const time_limit = clampNumber(seconds, 10, 600)
  const cast_limit = Math.max(1, Math.floor(casts) || 1)
  return {
    water: waterOf(water).id,
    time_limit,
    time_left: time_limit * 1000,
    cast_limit,
    casts_left: cast_limit,
    casts_used: 0,
    score: 0,
    catches: [],
    misses: 0,
    escapes: 0,
    completed: false,
  }
}

export function tickFishingRound(round: FishingRound, elapsedMs: number): FishingRound {
  if (round.completed) return round
  const time_left = Math.max(0, round.time_left - Math.max(0, elapsedMs))
  return time_left ? { ...round, time_left } : { ...round, time_left, completed: true, reason: 'timeout' }
}

// ── the throw ──

export const depthBandOf = (spot: number) => {
  const ratio = clampNumber(spot, 0, 1)
  if (ratio < DEPTH_BAND_EDGES.mid) return 'shallow'
  return ratio < DEPTH_BAND_EDGES.deep ? 'mid' : 'deep'
}

export type CastZone = 'perfect' | 'good' | 'miss'

/** How well it was thrown: by its power, and by how near it fell to where the fish gather. */
export function judgeCast(power: number, spot = 0.5, waterId: string = 'pond') {
  const { id: water, castZone, spotIdeal: spot_ideal } = waterOf(waterId)
  const { center, tolerance, edge } = castZone
  const [strength, ratio] = [clampNumber(power, 0, 100), clampNumber(spot, 0, 1)]
  const off = Math.abs(strength - center)
  const power_zone: CastZone = off <= tolerance ? 'perfect' : off <= edge ? 'good' : 'miss'
  const zoneScore = { perfect: 1, good: Math.max(0.25, 1 - ((off - tolerance) / (edge - tolerance)) * 0.75), miss: 0 }[power_zone]
  const beside = Math.abs(ratio - spot_ideal)
  return {
    power: rounded(strength, 1),
    water,
    power_zone,
    /** Fish can see it. */
    entered: power_zone !== 'miss',
    spot_ratio: round3(ratio),
    spot_zone: depthBandOf(ratio),
    spot_ideal,
    spot_delta: round3(beside),
    power_delta: rounded(off, 1),
    quality: round3(0.55 * zoneScore + 0.45 * clampNumber(1 - beside / 0.6, 0, 1)),
    bite_bonus: power_zone === 'perfect' ? 0.06 : 0,
  }
}
export type Cast = ReturnType<typeof judgeCast>
type Quality = Pick<Cast, 'quality'>

export const rollBite = ({ entered, bite_bonus }: Cast, water: string, random: Random = Math.random): boolean =>
  entered && random() < clampNumber(waterOf(water).biteChance + bite_bonus, 0, 1)

/** The better the throw, the sooner. */
export function biteDelayMs({ quality }: Quality, water: string, random: Random = Math.random): number {
  const { min, max } = waterOf(water).bite
  return Math.round(min + (max - min) * (1 - clampNumber(quality, 0, 1) + random() * 0.25))
}

/** `hit` says that a fish bites. */
export function spendCast(round: FishingRound, hit = true): FishingRound {
  if (round.completed) return round
  const casts_left = Math.max(0, round.casts_left - 1)
  const spent = { ...round, casts_left, casts_used: round.casts_used + 1, misses: round.misses + (hit ? 0 : 1) }
  return casts_left ? spent : { ...spent, completed: true, reason: 'casts_exhausted' }
}

/** A good throw brings rarer fish. */
export function pickBiteFish(waterId: string, cast?: Quality, random: Random = Math.random): Fish | undefined {
  const { id, rarityWeights } = waterOf(waterId)
  const fish = listFishOfWater(id)
  const luck = 0.55 + 0.9 * clampNumber(cast?.quality, 0, 1)
  const weights = RARITY_TABLE.map(({ id: rarity }) =>
    fish.some((one) => one.rarity === rarity) ? rarityWeights[rarity] * (rarity === 'common' ? 1 : luck) : 0,
  )
  let weightLeft = random() * weights.reduce((sum, weight) => sum + weight, 0)
  const drawn = RARITY_TABLE[weights.findIndex((weight) => (weightLeft -= weight) <= 0)]?.id ?? 'common'
  const pool = fish.filter(({ rarity }) => rarity === drawn)
  return pool[Math.min(pool.length - 1, Math.floor(random() * pool.length))]
}

// ── the fight ──

export interface FishFight {
  fish_id: string
  water: WaterId
  tension: number
  stamina: number
  stamina_max: number
  power: number
  /** Within it the fish tires. */
  window: { min: number; max: number }
  holding: boolean
  /** These four in seconds. */
  elapsed: number
  in_band_time: number
  over_time: number
  slack_time: number
  outcome: FightOutcome
}

export function createFishFight(
  fish: Fish | undefined,
  waterId: string,
  { startTension = FISHING_TUNING.start_tension }: { startTension?: number } = {},
): FishFight {
  const { id: water, staminaScale, powerScale } = waterOf(waterId)
  const stamina = fish ? Math.max(8, Math.round(fish.stamina * staminaScale)) : 20
  return {
    fish_id: fish?.id ?? '',
    water,
    tension: clampNumber(startTension, 0, FISHING_TUNING.break_tension),
    stamina,
    stamina_max: stamina,
    power: fish ? round3(fish.power * powerScale) : 0.6,
    window: FIGHT_BANDS[water],
    holding: false,
    elapsed: 0,
    in_band_time: 0,
    over_time: 0,
    slack_time: 0,
    outcome: 'ongoing',
  }
}

/** Holding tightens the line and tires the fish, as long as the line is neither slack nor about to break. */
export function stepFishFight(fight: FishFight, holding: boolean, seconds = 1 / 60) {
  const { reel_rate, slack_rate, stamina_drain, out_band_factor, break_tension, slack_grace } = FISHING_TUNING
  const { power, window } = fight
  const isIn = (tension: number) => tension >= window.min && tension <= window.max
  if (fight.outcome !== 'ongoing') return { state: fight, outcome: fight.outcome, in_band: isIn(fight.tension) }

  const dt = clampNumber(seconds, 0, 0.05)
  const state = { ...fight, holding, elapsed: round3(fight.elapsed + dt) }
  const drain = stamina_drain * power * dt
  state.tension = holding ? Math.min(break_tension, fight.tension + reel_rate * power * dt) : Math.max(0, fight.tension - slack_rate * dt)
  const in_band = isIn(state.tension)
  if (!holding) {
    state.slack_time = state.tension ? 0 : round3(fight.slack_time + dt)
    state.stamina -= drain * (out_band_factor / 2)
  } else if (in_band) {
    state.slack_time = 0
    state.in_band_time = round3(fight.in_band_time + dt)
    state.stamina -= drain
  } else {
    state.stamina -= drain * out_band_factor
    if (state.tension > window.max) state.over_time = round3(fight.over_time + dt)
  }
  state.stamina = Math.max(0, state.stamina)

  if (state.tension >= break_tension) state.outcome = 'line_broke'
  else if (state.slack_time >= slack_grace) state.outcome = 'escaped'
  else if (!state.stamina) state.outcome = 'reeled'
  return { state, outcome: state.outcome, in_band }
}

// ── the catch ──

/** In kg. */
export function rollFishWeight({ weightKg: [lightest, heaviest] }: Fish, cast: Quality, random: Random = Math.random): number {
  return rounded(lightest + (heaviest - lightest) * random() ** (1 + 1.6 * clampNumber(cast.quality, 0, 1)), 2)
}

export const scoreFishCatch = (fish: Fish, cast: Quality, water: string): number =>
  Math.round(fish.scoreBase * getFishRarity(fish).scoreScale * (0.65 + 0.35 * clampNumber(cast.quality, 0, 1)) * waterOf(water).scoreScale)

export const addCatchToRound = (round: FishingRound, caught: Catch): FishingRound => ({
  ...round,
  score: round.score + Math.max(0, Math.round(caught.score)),
  catches: [...round.catches, caught],
})
export const addEscapeToRound = (round: FishingRound): FishingRound => ({ ...round, escapes: round.escapes + 1 })
export const completeRound = (round: FishingRound, reason: RoundEndReason = 'exit'): FishingRound => ({ ...round, completed: true, reason })

export function summarizeFishingRound(round: FishingRound, album?: FishAlbum) {
  const { catches, score } = round
  const { caught_count: album_caught, total: album_total, percent: album_percent } = summarizeFishAlbum(album)
  return {
    water: round.water,
    score,
    catch_count: catches.length,
    miss_count: round.misses,
    escape_count: round.escapes,
    casts_used: round.casts_used,
    duration_seconds: Math.max(1, Math.round((round.time_limit * 1000 - round.time_left) / 1000)),
    /** Species that were not in the album before. */
    complete_species: catches.filter(({ is_new }) => is_new).length,
    album_caught,
    album_total,
    album_percent,
    best_catch: catches.reduce<Catch | undefined>((best, one) => (best && best.score >= one.score ? best : one), undefined),
    reason: round.reason,
    result: score > 0 ? 'finished' : 'no_catch',
  }
}
