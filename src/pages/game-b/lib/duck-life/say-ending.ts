/** The words for endings. */
import type { Ending } from './endings'

export const endingKey = (id: string, part: 'name' | 'desc'): string => `duckLifePage.ending_${id.replace('end_', '')}_${part}`

export const TIER_KEYS: Readonly<Record<Ending['tier'], string>> = {
  rare: 'tierRare',
  good: 'tierGood',
  normal: 'tierNormal',
  bad: 'tierBad',
}
