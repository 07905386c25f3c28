/** How the ducks of the farm look. */
import { COMMON_DUCK } from '@/game-kit/rules/duck-farm'

const LOOKS: Record<string, { duck: string; hat?: string }> = {
  golden_duck: { duck: 'duck_hatch' },
  star_duck: { duck: 'duck_hatch', hat: 'spark_star' },
  cloud_duck: { duck: 'duck_cheer', hat: 'cloud' },
  duck_king: { duck: 'duck_wave', hat: 'crown' },
  crown_duck: { duck: 'duck_wave', hat: 'crown' },
}
/** The page has words for them. */
export const NAMED: object = { ...LOOKS, [COMMON_DUCK]: true }
export const lookOf = (code: string) => LOOKS[code] ?? { duck: 'duck_run' }

/** What stands beside the nest once it was bought. */
export const UPGRADE_THINGS = { feed: 'corn', nest: 'house', decor: 'sunflower' } as const
