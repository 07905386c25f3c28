/** The four figures of all members, as their cards show them. */
import type { TextKeys } from '@/utils/i18n'
import type { AnalyzeOverview, OverviewKey } from '@/api/modules/ai-insights'

const CARDS: { key: OverviewKey; title: TextKeys['aiAnalyzePage']; icon: string; ground: string }[] = [
  { key: 'active_users', title: 'chartActiveUsers', icon: 'person', ground: 'sky' },
  { key: 'points_consumed', title: 'chartPointsUsed', icon: 'wallet', ground: 'sand' },
  { key: 'trial_rate', title: 'chartTrialRate', icon: 'gift', ground: 'clay' },
  { key: 'engagement_rate', title: 'chartEngagement', icon: 'chatbubble', ground: 'pond' },
]

const isFilled = (value: unknown) => value !== undefined && value !== null && value !== ''

type Measured = [value?: number, display?: string]
/** These days above the days before. Shares are parts of all, counts stand beside the larger one. */
function barsOf(key: OverviewKey, ...pair: [now: Measured, before: Measured]) {
  const whole = key.endsWith('_rate') ? 100 : Math.max(1, ...pair.map(([value]) => Number(value)))
  return pair.map(([value, display], at) => ({
    name: at ? ('daysBefore' as const) : ('daysNow' as const),
    text: String(display ?? value),
    share: (100 * Number(value)) / whole,
  }))
}

/** 0 is a figure, too; without a figure there is no text, and no trend either. */
export const figuresOf = (overview?: AnalyzeOverview) =>
  CARDS.map((card) => {
    const { value, display, trend, before, before_display } = overview?.charts?.[card.key] ?? {}
    const hasData = isFilled(value)
    const moved = isFilled(trend) ? Number(trend) : NaN
    return {
      ...card,
      text: hasData ? String(isFilled(display) ? display : value) : '',
      trend: hasData && Number.isFinite(moved) ? moved : undefined,
      bars: hasData && isFilled(before) ? barsOf(card.key, [value, display], [before, before_display]) : [],
    }
  })
