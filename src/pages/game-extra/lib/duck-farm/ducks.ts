/** How the ducks of the farm look. */
import { COMMON_DUCK } from '@/game-kit/rules/duck-farm'
import { isOneOf, keysOf } from '@/utils/tables'

interface Look {
  duck: string
  hat?: string
}
const LOOKS = {
  golden_duck: { duck: 'duck_hatch' },
  star_duck: { duck: 'duck_hatch', hat: 'spark_star' },
  cloud_duck: { duck: 'duck_cheer', hat: 'cloud' },
  duck_king: { duck: 'duck_wave', hat: 'crown' },
  crown_duck: { duck: 'duck_wave', hat: 'crown' },
} satisfies Record<string, Look>
/** The page has words for them. */
const NAMED = [...keysOf(LOOKS), COMMON_DUCK] as const
export const isNamed = (code: string) => isOneOf(NAMED, code)
export const lookOf = (code: string): Look => (isOneOf(keysOf(LOOKS), code) ? LOOKS[code] : { duck: 'duck_run' })

/** What stands beside the nest once it was bought. */
export const UPGRADE_THINGS = { feed: 'corn', nest: 'house', decor: 'sunflower' } as const
