/** What grows in the duck's garden, how the garden grows itself, and what a day brings. */
import { type TextKey, type KeyPart } from '@/utils/i18n'
import type { MascotIcon } from '@/game-kit/icons/names'

export interface Crop {
  id: string
  icon: MascotIcon
  labelKey: TextKey
  noteKey: TextKey
  /** How long it grows. */
  minutes: number
  yieldEggs: number
  /** The lowest level of a garden that it grows in. */
  unlockLevel: number
}

const crop = (
  id: string,
  name: KeyPart<'duckGardenPage', 'crop', 'Note'>,
  icon: MascotIcon,
  minutes: number,
  yieldEggs: number,
  unlockLevel: number,
): Crop => ({
  id,
  icon,
  labelKey: `duckGardenPage.crop${name}`,
  noteKey: `duckGardenPage.crop${name}Note`,
  minutes,
  yieldEggs,
  unlockLevel,
})

export const CROPS: readonly Crop[] = [
  crop('sprout', 'Sprout', 'leafy_green', 1, 1, 1),
  crop('sunorange', 'Sunorange', 'orange', 5, 3, 2),
  crop('vinewatermelon', 'Vinewatermelon', 'watermelon', 30, 12, 3),
  crop('starbloom', 'Starbloom', 'sunflower', 60, 20, 4),
  crop('rainbowpod', 'Rainbowpod', 'pea_pod', 120, 36, 5),
  crop('moonpetal', 'Moonpetal', 'hyacinth', 240, 60, 6),
]
export const cropOf = (id: string): Crop | undefined => CROPS.find((one) => one.id === id)

/** How many plots are open at each level, and what the next level costs. */
const LEVELS = [
  { plots: 4, cost: 30 },
  { plots: 5, cost: 100 },
  { plots: 6, cost: 300 },
  { plots: 7, cost: 800 },
  { plots: 8, cost: 2000 },
  { plots: 9, cost: 4500 },
  { plots: 10, cost: 9000 },
  { plots: 12, cost: 0 },
]
export const MAX_LEVEL = LEVELS.length
export const openPlots = (level: number): number => LEVELS[level - 1]!.plots
export const upgradeCost = (level: number): number => LEVELS[level - 1]!.cost
/** The level that opens a plot. */
export const levelOfPlot = (index: number): number => LEVELS.findIndex(({ plots }) => plots > index) + 1 || MAX_LEVEL

/** What is counted within a day. */
export type Metric = 'harvest' | 'water' | 'fertilize' | 'pest' | 'offlineClaim'

const task = (id: string, metric: Metric, labelKey: TextKey, target: number) => ({ id, metric, labelKey, target, rewardEggs: 6 })
export const DAILY_TASKS = [
  task('harvest', 'harvest', 'duckGardenPage.taskHarvest', 3),
  task('water', 'water', 'duckGardenPage.taskWater', 5),
  task('offline', 'offlineClaim', 'duckGardenPage.taskOffline', 1),
]

export const ECONOMY = {
  startingEggs: 10,
  /** For whole hours away. */
  offlineEggPerHour: 2,
  offlineMinHours: 1,
  offlineMaxHours: 8,
  singleClaimEggCap: 50,
  eggToPointRatio: 1,
  roundPointCap: 50,
  dailyPointCap: 400,
  total: 12,
  scorePerPoint: 20,
  maxReportedScore: 1000,
}

export const GROWTH = {
  /** Shares of the time that the crop itself takes. */
  waterRatio: 0.15,
  fertilizeRatio: 0.35,
  pestPenaltyRatio: 0.5,
  pestClearBonusEgg: 1,
  pestChance: 0.2,
  maxLevelHarvestBonus: 0.2,
}
