/** What of a packing list is in the bag. Only this phone knows it. */
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { recordOf } from '@/utils/fields'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

export const TRIP_CHECKLIST_KEY = 'trip_checklist_v1'
registerStorageKeys({ keep: [TRIP_CHECKLIST_KEY] })

const readAll = () => recordOf(readStorageSafe<unknown>(TRIP_CHECKLIST_KEY, ''))
export const ticksOf = (planId: number): Record<string, unknown> => recordOf(readAll()[planId])

export function keepTick(planId: number, key: string, isTicked: boolean): void {
  const ticks = { ...ticksOf(planId), [key]: isTicked }
  writeStorageSafe(TRIP_CHECKLIST_KEY, JSON.stringify({ ...readAll(), [planId]: ticks }))
}
