/** The farm's rules and the member's farm, as they come from the server or were kept on this phone. */
import { countOf, filledIn, isPlainObject, numberOf, parseNumber, recordOf, textOf, type PlainRecord } from '@/utils/fields'
import {
  COMMON_DUCK,
  createDuckFarmState,
  DUCK_FARM_DEFAULTS,
  FARM_UPGRADES,
  type DuckFarmRules,
  type DuckFarmState,
  type FarmSpecies,
  type FarmUpgrade,
  type PendingEggSlot,
} from '@/game-kit/rules/duck-farm'

/** Pictures that a brand lends to the farm. */
export interface FarmMaterials {
  nest_background?: string
  feed_image?: string
  duck_skin?: string
}
export interface DuckFarmConfig extends DuckFarmRules {
  materialConfig: FarmMaterials
}

/** Names may also be written with underscores. */
const pick = (rule: PlainRecord, name: string): unknown =>
  filledIn(
    rule,
    name,
    name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`),
  )

const readFarmNumber = (value: unknown, fallback: number): number =>
  Number.isFinite(parseNumber(value ?? NaN)) ? parseNumber(value) : fallback

function normalizeProductionIntervals(value: unknown): readonly number[] {
  const seconds = Array.isArray(value) ? value.map(parseNumber).filter((each) => each > 0) : []
  return seconds.length ? seconds : DUCK_FARM_DEFAULTS.productionIntervals
}

export function normalizeDuckFarmConfig(rule: PlainRecord = {}, materials?: unknown): DuckFarmConfig {
  const defaults = DUCK_FARM_DEFAULTS
  const count = (name: 'offlineEggCap' | 'dailyOutputLimit' | 'speedCapLevel', least: number) =>
    Math.max(least, readFarmNumber(pick(rule, name), defaults[name]))
  const species = pick(rule, 'species')
  return {
    productionIntervals: normalizeProductionIntervals(
      filledIn(rule, 'productionIntervals', 'production_intervals', 'production_intervals_seconds'),
    ),
    offlineEggCap: count('offlineEggCap', 1),
    dailyOutputLimit: count('dailyOutputLimit', 1),
    speedCapLevel: count('speedCapLevel', 0),
    upgradeCosts: { ...defaults.upgradeCosts, ...recordOf(pick(rule, 'upgradeCosts')) },
    upgradeGameTypes: { ...defaults.upgradeGameTypes, ...recordOf(pick(rule, 'upgradeGameTypes')) },
    species:
      Array.isArray(species) && species.length
        ? (species as PlainRecord[]).map((each) => ({ ...(each as unknown as FarmSpecies), gameType: textOf(pick(each, 'gameType')) }))
        : defaults.species,
    materialConfig: recordOf(materials ?? pick(rule, 'materialConfig')) as FarmMaterials,
  }
}

/** What is missing or broken begins anew. No egg goes that the nest has room for. */
export function normalizeDuckFarmState(stored: unknown, now: number, room = 0): DuckFarmState {
  const fresh = createDuckFarmState(now)
  const { pendingSlots, upgrades, unlockedSpecies, ...farm } = recordOf(stored as PlainRecord)
  const bought = recordOf(upgrades as PlainRecord)
  return {
    adopted: !!farm.adopted,
    adoptedAt: countOf(farm.adoptedAt),
    lastProductionAt: countOf(farm.lastProductionAt),
    dailyProduced: countOf(farm.dailyProduced),
    dailyKey: textOf(farm.dailyKey, fresh.dailyKey),
    selectedSpecies: textOf(farm.selectedSpecies, fresh.selectedSpecies),
    pendingSlots: Array.isArray(pendingSlots)
      ? (pendingSlots.filter(isPlainObject) as PendingEggSlot[]).slice(-Math.max(room, DUCK_FARM_DEFAULTS.offlineEggCap))
      : [],
    upgrades: Object.fromEntries(FARM_UPGRADES.map((type) => [type, numberOf(bought[type]) > 0 ? 1 : 0])) as Record<FarmUpgrade, 0 | 1>,
    unlockedSpecies: Array.isArray(unlockedSpecies) ? [...new Set([COMMON_DUCK, ...unlockedSpecies.map(String)])] : fresh.unlockedSpecies,
  }
}
