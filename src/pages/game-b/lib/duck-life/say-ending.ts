/** The words for endings. */
import type { KeyPart, TextKeys } from '@/utils/i18n'
import type { Ending } from './endings'

/**
 * The first four characters, `end_`, are cut off: `end_bankrupt` with `desc` gives
 * `duckLifePage.ending_bankrupt_desc`.
 */
export const endingKey = (id: Ending['id'], part: 'name' | 'desc') =>
  `duckLifePage.ending_${id.slice(4) as KeyPart<'duckLifePage', 'ending_', '_desc'>}_${part}` as const

export const TIER_KEYS: Readonly<Record<Ending['tier'], TextKeys['duckLifePage']>> = {
  rare: 'tierRare',
  good: 'tierGood',
  normal: 'tierNormal',
  bad: 'tierBad',
}
