/**
 * The duck farm: how a duck lays, how many eggs its nest holds, and what gold eggs buy there. The server keeps each farm and pays
 * by these rules; the phone shows by them what goes on meanwhile. They change the farm that they are given.
 */
import { dayText } from '@/utils/server-time'

export const DUCK_FARM_GAME_TYPE = 'duck_farm'
/** The round was over as soon as it began: nothing is left to finish. */
export const SETTLED_SESSION_STATUS = 'settled'

export const FARM_UPGRADES = ['feed', 'nest', 'decor'] as const
export type FarmUpgrade = (typeof FARM_UPGRADES)[number]
/** The duck that every farm has. */
export const COMMON_DUCK = 'common'

type Twin = readonly [chinese: string, english: string]
interface FarmGoods {
  /** Each has rounds of its own, in which it is bought once. */
  gameType: string
  cost: number
  name: Twin
}
const goods = (gameType: string, cost: number, ...name: Twin): FarmGoods => ({ gameType, cost, name })
export const FARM_GOODS: Record<string, FarmGoods> & Record<FarmUpgrade, FarmGoods> = {
  feed: goods('duck_farm_feed', 30, '营养饲料', 'Rich feed'),
  nest: goods('duck_farm_nest', 60, '舒适鸭窝', 'Cosy nest'),
  decor: goods('duck_farm_decor', 90, '窝边装饰', 'Nest trimmings'),
  golden_duck: goods('duck_farm_golden', 60, '破壳小金鸭', 'Golden duckling'),
  cloud_duck: goods('duck_farm_cloud', 128, '云朵鸭', 'Cloud duck'),
  crown_duck: goods('duck_farm_crown', 288, '皇冠鸭', 'Crown duck'),
}

export interface FarmSpecies {
  code: string
  /** Of one that the page has no words for. */
  name?: string
  gameType: string
  cost: number
}

export interface DuckFarmRules {
  /** Seconds for an egg, by the number of upgrades. */
  productionIntervals: readonly number[]
  /** Eggs that the nest holds. */
  offlineEggCap: number
  /** Eggs that a duck lays a day at most. */
  dailyOutputLimit: number
  speedCapLevel: number
  upgradeCosts: Record<FarmUpgrade, number>
  upgradeGameTypes: Record<FarmUpgrade, string>
  species: readonly FarmSpecies[]
}

const HOUR = 3600
const ofUpgrades = <Value,>(read: (thing: FarmGoods) => Value) =>
  Object.fromEntries(FARM_UPGRADES.map((type) => [type, read(FARM_GOODS[type])])) as Record<FarmUpgrade, Value>

export const DUCK_FARM_DEFAULTS: DuckFarmRules = {
  productionIntervals: [4 * HOUR, 3.5 * HOUR, 3 * HOUR, 2.5 * HOUR],
  offlineEggCap: 6,
  dailyOutputLimit: 24,
  speedCapLevel: 3,
  upgradeCosts: ofUpgrades(({ cost }) => cost),
  upgradeGameTypes: ofUpgrades(({ gameType }) => gameType),
  species: [
    { code: COMMON_DUCK, gameType: '', cost: 0 },
    ...(['golden_duck', 'cloud_duck', 'crown_duck'] as const).map((code) => ({
      code,
      gameType: FARM_GOODS[code]!.gameType,
      cost: FARM_GOODS[code]!.cost,
    })),
  ],
}

export interface PendingEggSlot {
  /** The egg's number within its day. */
  slot_index: number
  production_date: string
}

export interface DuckFarmState {
  adopted: boolean
  adoptedAt: number
  /** Up to when laying has been counted. */
  lastProductionAt: number
  /** Eggs in the nest, the oldest first. */
  pendingSlots: PendingEggSlot[]
  /** Eggs laid on the day of `dailyKey`. */
  dailyProduced: number
  dailyKey: string
  upgrades: Record<FarmUpgrade, 0 | 1>
  selectedSpecies: string
  unlockedSpecies: string[]
}

export const farmDateKey = (time: number): string => dayText(time)

export const createDuckFarmState = (now: number): DuckFarmState => ({
  adopted: false,
  adoptedAt: 0,
  lastProductionAt: 0,
  pendingSlots: [],
  dailyProduced: 0,
  dailyKey: farmDateKey(now),
  upgrades: { feed: 0, nest: 0, decor: 0 },
  selectedSpecies: COMMON_DUCK,
  unlockedSpecies: [COMMON_DUCK],
})

export const speedLevelOf = ({ upgrades: { feed, nest, decor } }: DuckFarmState, { speedCapLevel }: DuckFarmRules): number =>
  Math.min(speedCapLevel, feed + nest + decor)

/** Seconds. */
export const productionIntervalOf = (farm: DuckFarmState, rules: DuckFarmRules): number =>
  rules.productionIntervals[Math.min(speedLevelOf(farm, rules), rules.productionIntervals.length - 1)]!

export const dailyRemainingOf = ({ dailyProduced }: DuckFarmState, { dailyOutputLimit }: DuckFarmRules): number =>
  Math.max(0, dailyOutputLimit - dailyProduced)
export const claimableEggsOf = (farm: DuckFarmState, rules: DuckFarmRules): number =>
  Math.min(farm.pendingSlots.length, dailyRemainingOf(farm, rules))

/** The nest is full, or the day's eggs are laid. */
export const isResting = (farm: DuckFarmState, rules: DuckFarmRules): boolean =>
  farm.pendingSlots.length >= rules.offlineEggCap || !dailyRemainingOf(farm, rules)

/** Days only go on: an egg that comes early by an upgrade must not begin yesterday's count anew. */
function beginDay(farm: DuckFarmState, time: number) {
  const day = farmDateKey(time)
  if (day > farm.dailyKey) Object.assign(farm, { dailyKey: day, dailyProduced: 0 })
}

/** Lays what has come due, each egg on its own day. A duck that rests begins its next egg when it may lay again. */
export function produceEggs(farm: DuckFarmState, rules: DuckFarmRules, now: number): void {
  const interval = productionIntervalOf(farm, rules) * 1000
  while (farm.adopted && farm.pendingSlots.length < rules.offlineEggCap && farm.lastProductionAt + interval <= now) {
    farm.lastProductionAt += interval
    beginDay(farm, farm.lastProductionAt)
    if (dailyRemainingOf(farm, rules)) farm.pendingSlots.push({ slot_index: ++farm.dailyProduced, production_date: farm.dailyKey })
  }
  beginDay(farm, now)
  if (farm.adopted && isResting(farm, rules)) farm.lastProductionAt = now
}

export function adoptDuck(farm: DuckFarmState, now: number): void {
  if (!farm.adopted) Object.assign(farm, { adopted: true, adoptedAt: now, lastProductionAt: now })
}

/** An upgrade works at once; a new duck moves in at once. */
export function giveGoods(farm: DuckFarmState, code: string): void {
  if (code in farm.upgrades) farm.upgrades[code as FarmUpgrade] = 1
  else {
    if (!farm.unlockedSpecies.includes(code)) farm.unlockedSpecies.push(code)
    farm.selectedSpecies = code
  }
}
export const hasGoods = ({ upgrades, unlockedSpecies }: DuckFarmState, code: string): boolean =>
  !!upgrades[code as FarmUpgrade] || unlockedSpecies.includes(code)
