/** The eggs of the merging pool, from the smallest on, and what they bring. */
import { type TextKey, type TextKeys } from '@/utils/i18n'
import { MERGE_MILESTONES } from '@/game-kit/rules/egg-merge'

export { MERGE_MILESTONES }

export interface MergeTier {
  tier: number
  /** The key of its name. */
  name: TextKey
  /** Its radius, as a part of the pool's base. */
  ratio: number
  /** Its shell, from the light to the shade. */
  colors: [light: string, shade: string]
}

const row = (tier: number, name: TextKeys['duckMergePage'], ratio: number, light: string, shade: string): MergeTier => ({
  tier,
  name: `duckMergePage.${name}`,
  ratio,
  colors: [light, shade],
})

export const MERGE_TIERS: MergeTier[] = [
  row(1, 'copper', 0.114, '#ffe3cc', '#e0925a'),
  row(2, 'silver', 0.141, '#ffffff', '#b9c6d3'),
  row(3, 'gold', 0.172, '#fff3d6', '#f5a623'),
  row(4, 'gem', 0.207, '#e6f6ff', '#6fbbe8'),
  row(5, 'crowned', 0.242, '#ffe9f1', '#ef8db0'),
  row(6, 'royal', 0.273, '#efe8ff', '#9a83e6'),
  row(7, 'king', 0.299, '#fff3d6', '#f5a623'),
]
export const TOP_TIER = MERGE_TIERS.length

export const tierOf = (tier: number): MergeTier => MERGE_TIERS[tier - 1] ?? MERGE_TIERS[0]!

/** Seconds. */
export const ROUND_SECONDS = 90
