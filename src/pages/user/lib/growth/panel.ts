/** What the growth panel reads out of the member's level and figures. */
import type { LevelInfo } from '@/api/modules/session'
import { formatCount } from '@/utils/gold-eggs'
import { trustOutOf100 } from '@/subjects/members/trust'
import { numberIn, textIn } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'

const clampPercent = (value: number) => Math.min(100, Math.max(0, value))

/** Percent of the way to the next level. Half of it stands for an unknown way. */
export function levelProgress(level: LevelInfo = {}, growth: number): number {
  const [least, next] = [numberIn(level, 'min_growth'), numberIn(level, 'next_level_growth')]
  if (!next) return 50
  const span = next - least
  return span > 0 ? clampPercent(((growth - least) / span) * 100) : 80
}

export function levelDistance(level: LevelInfo = {}, growth: number): string {
  const next = numberIn(level, 'next_level_growth')
  return next ? t('growthPanelPage.levelDistance', { n: formatCount(next - growth) }) : textIn(level, 'level_name')
}

export const levelBenefits = ({ benefits }: LevelInfo = {}): string[] =>
  Array.isArray(benefits) ? benefits : Object.values(benefits ?? {}).slice(0, 3)

export interface GrowthRadarAxis {
  labelKey: TextKey
  /** 100 reaches the outer ring. */
  value: number
  displayValue: string
  color: string
}

export interface GrowthFigures {
  integralBalance: number
  growthValue: number
  creditScore: number
  creditScoreText: string
  exp: number
}

/** Their order is their place on the chart: above, right, below, left. */
export function radarAxes({ integralBalance, growthValue, creditScore, creditScoreText, exp }: GrowthFigures): GrowthRadarAxis[] {
  const axis = (labelKey: TextKey, value: number, displayValue: string, color: string) => ({
    labelKey,
    value: Math.min(100, value),
    displayValue,
    color,
  })
  return [
    axis('growthPanelPage.eggs', integralBalance / 100, formatCount(integralBalance), '#4B3FE3'),
    axis('growthPanelPage.growthValue', growthValue / 100, formatCount(growthValue), '#2D9CDB'),
    axis(
      'growthPanelPage.creditScore',
      trustOutOf100(creditScore),
      creditScoreText === '-' ? '-' : String(trustOutOf100(creditScore)),
      '#27AE60',
    ),
    axis('growthPanelPage.exp', exp / 50, formatCount(exp), '#9B59B6'),
  ]
}
