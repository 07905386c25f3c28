/** How the points behind the title of a year come about: anybody can work them out again. */
import type { TitleDimension } from '@/api/modules/footprint'
import { hasOwn, numberOf } from '@/utils/fields'

/** Full marks; together 100. */
export const TITLE_DIMENSION_WEIGHTS: Record<TitleDimension['key'], number> = {
  cities: 25,
  km: 25,
  favorites: 20,
  lights: 20,
  checkins: 10,
}

export function scoreDimension({ key, value, gate }: Partial<TitleDimension>) {
  const max = key && hasOwn(TITLE_DIMENSION_WEIGHTS, key) ? TITLE_DIMENSION_WEIGHTS[key] : 0
  const share = numberOf(value) / (Number(String(gate ?? '').replace(/[^\d.]/g, '')) || 1)
  return { max, percent: Math.min(100, Math.round(share * 100)), points: Math.round(Math.min(share, 1) * max) }
}
