/** What the recycling of old devices pays. App and server use the same table. */
export const RECYCLE_CONDITIONS = [
  { key: 'good', nameKey: 'recycleSubmitPage.condGood', icon: 'checkmarkempty', points: 4500 },
  { key: 'minor', nameKey: 'recycleSubmitPage.condMinor', icon: 'hand-up', points: 3500 },
  { key: 'damaged', nameKey: 'recycleSubmitPage.condDamaged', icon: 'gear', points: 2000 },
] as const
export type RecycleCondition = (typeof RECYCLE_CONDITIONS)[number]['key']

/** What the device would bring elsewhere, in whole yuan. */
export const marketPriceOf = (points: number): number => Math.round((points * 3) / 10)
