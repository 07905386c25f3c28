/** What this phone has recorded in all, and the sport that this suggests. */
import type { SportType } from '@/api/modules/sport-run'
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { isPlainObject } from '@/utils/fields'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

const KEY = 'zdk_sport_stats'
registerStorageKeys({ keep: [KEY] })

interface SportTotals {
  counts: Partial<Record<SportType, number>>
  total_km: number
  last_sport?: SportType
  updated_at?: number
}

/**
 * Broken JSON, or JSON that isn't an object, reads as nothing kept: counts {} and total_km 0.
 * Single counts aren't checked here, so callers put them through Number first.
 */
export function readTotals(): SportTotals {
  let keptTotals: unknown
  try {
    keptTotals = JSON.parse(readStorageSafe(KEY, '{}'))
  } catch {
    /* as if nothing had been kept */
  }
  const { counts, total_km, ...rest } = (isPlainObject(keptTotals) ? keptTotals : {}) as Partial<SportTotals>
  return { ...rest, counts: isPlainObject(counts) ? counts : {}, total_km: Number(total_km) || 0 }
}

export function addToTotals(sport: SportType, km: number): void {
  const { counts, total_km } = readTotals()
  // Rounding to two decimals keeps the sum from gathering float remainders: 1.1 + 2.2 is stored as
  // 3.3.
  const totals: SportTotals = {
    counts: { ...counts, [sport]: (Number(counts[sport]) || 0) + 1 },
    total_km: Math.round((total_km + km) * 100) / 100,
    last_sport: sport,
    updated_at: Date.now(),
  }
  writeStorageSafe(KEY, JSON.stringify(totals))
}

/**
 * The order decides: 25 km with one ride and three runs gives 'ride', 10 km with the same counts
 * gives 'run'. A missing count becomes NaN, which fails both comparisons.
 */
export function suggestSport(hour = new Date().getHours()): SportType {
  const { counts, total_km } = readTotals()
  if (total_km < 3) return 'walk'
  if (Number(counts.ride) >= 1 && total_km >= 20) return 'ride'
  if (Number(counts.run) >= 2) return 'run'
  return hour >= 18 || hour < 6 ? 'walk' : 'hike'
}
