/** The garden as it is kept on the device. What was stored may be old, damaged, or from a phone with a wrong clock. */
import { clamp } from '@/utils/clamp'
import { isPlainObject, numberIn, recordOf, textIn, type PlainRecord } from '@/utils/fields'
import { dayText } from '@/utils/server-time'
import { CROPS, cropOf, ECONOMY, MAX_LEVEL, openPlots } from './tables'

export interface Plot {
  /** Empty while nothing grows. */
  cropId: string
  /**
   * In milliseconds. Growth is worked out from this moment, so moving it moves the harvest.
   */
  plantedAt: number
  /**
   * A number rather than a boolean, because `getPlotStatus` multiplies its share of growing time
   * by it.
   */
  watered: 0 | 1
  fertilized: 0 | 1
  pest: 0 | 1
}
/**
 * A function, so that each plot gets an object of its own; a shared one would water all of them at
 * once.
 */
export const emptyPlot = (): Plot => ({ cropId: '', plantedAt: 0, watered: 0, fertilized: 0, pest: 0 })

const newDay = (now: number) => ({
  key: dayText(now),
  /** Eggs that were turned into points today. */
  pointsAwarded: 0,
  claimed: {} as Record<string, boolean>,
  progress: {} as Record<string, number>,
})

/**
 * The names must match the keys of `totals` below, as reading a stored garden takes over just
 * these.
 */
const TOTALS = ['harvests', 'upgrades', 'offlineClaims', 'pestCleared'] as const

/**
 * Holds every plot from the start, locked ones included; `openPlots` decides by level how many can
 * be used. Each crop has a place in the album at 0.
 */
export function createGardenState(now: number) {
  return {
    version: 1,
    level: 1,
    eggs: ECONOMY.startingEggs,
    plots: Array.from({ length: ECONOMY.total }, emptyPlot),
    album: Object.fromEntries(CROPS.map(({ id }) => [id, 0])),
    day: newDay(now),
    lastSeenAt: now,
    pendingOffline: { hours: 0, eggs: 0 },
    totals: { harvests: 0, upgrades: 0, offlineClaims: 0, pestCleared: 0 },
  }
}
export type Garden = ReturnType<typeof createGardenState>

/** What belongs to a day ends with it. */
export function rollDay(garden: Garden, now: number): void {
  // Any other day starts anew, an earlier one too, as after a clock was set back.
  if (garden.day.key !== dayText(now)) garden.day = newDay(now)
}

/**
 * Rounds down and keeps within bounds: 7.9 becomes 7 and -2 becomes 0.
 */
const wholeIn = (record: PlainRecord, name: string, most = Infinity) => clamp(Math.floor(numberIn(record, name)), 0, most)
const flagIn = (record: PlainRecord, name: string) => (record[name] ? 1 : 0)

function plotFrom(stored: unknown, isOpen: boolean, now: number): Plot {
  const plot: PlainRecord = recordOf(stored)
  const cropId = textIn(plot, 'cropId')
  // A plot that the level does not open, or a crop that the tables do not know, is emptied and not
  // repaired. For the rest, a planting time in the future is pulled back to now.
  if (!isOpen || !cropOf(cropId)) return emptyPlot()
  return {
    cropId,
    plantedAt: clamp(numberIn(plot, 'plantedAt'), 0, now),
    watered: flagIn(plot, 'watered'),
    fertilized: flagIn(plot, 'fertilized'),
    pest: flagIn(plot, 'pest'),
  }
}

/**
 * Lays what can be read of `raw` over a new garden, field by field, and returns a new object.
 * Anything but a plain object gives the new garden as it is.
 */
export function normalizeGardenState(raw: unknown, now: number): Garden {
  const garden = createGardenState(now)
  if (!isPlainObject(raw)) return garden
  const { plots, album, day, pendingOffline, totals } = raw as PlainRecord
  // Read first, since it decides which stored plots are open.
  const level = clamp(Math.floor(numberIn(raw, 'level')), 1, MAX_LEVEL)
  const storedPlots = Array.isArray(plots) ? (plots as unknown[]) : []
  const counts: PlainRecord = recordOf(album)
  const pending: PlainRecord = recordOf(pendingOffline)
  const today: PlainRecord = recordOf(day)
  // A stored day other than today is dropped with its points, claims and progress. A `lastSeenAt`
  // of 0 becomes now, or the hours since 1970 would count as time away. The pending reward is held
  // to one claim, so 20 hours and 80 eggs become 8 and 50.
  return {
    ...garden,
    level,
    eggs: wholeIn(raw, 'eggs'),
    plots: garden.plots.map((_, i) => plotFrom(storedPlots[i], i < openPlots(level), now)),
    album: Object.fromEntries(CROPS.map(({ id }) => [id, wholeIn(counts, id)])),
    day:
      today.key === garden.day.key
        ? {
            key: garden.day.key,
            pointsAwarded: Math.max(0, numberIn(today, 'pointsAwarded')),
            claimed: { ...recordOf(today.claimed) } as Record<string, boolean>,
            progress: { ...recordOf(today.progress) } as Record<string, number>,
          }
        : garden.day,
    lastSeenAt: clamp(numberIn(raw, 'lastSeenAt') || now, 0, now),
    pendingOffline: {
      hours: wholeIn(pending, 'hours', ECONOMY.offlineMaxHours),
      eggs: wholeIn(pending, 'eggs', ECONOMY.singleClaimEggCap),
    },
    totals: Object.fromEntries(TOTALS.map((name) => [name, wholeIn(recordOf(totals), name)])) as Garden['totals'],
  }
}
