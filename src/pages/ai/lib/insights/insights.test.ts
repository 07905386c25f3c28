import { expect, it, vi } from 'vitest'
import { aiInsightsApi, type Forecast } from '@/api/modules/ai-insights'
import { siteRoot } from '@/utils/server-address'
import { memberWebAddress } from './member-page'
import { figuresOf } from './overview'
import { daysOf, useForecast } from './useForecast'
import { averageMatch } from './useRecommendations'

it('counts what has no score as 0 in the average match', () => {
  expect(averageMatch([{ id: 1, match_score: 80 }, { id: 2, matchScore: 91 }, { id: 3 }])).toBe(57)
  expect(averageMatch([])).toBe(0)
})

it('knows the days of each period', () => expect(['week', 'month', 'quarter'].map(daysOf)).toEqual([7, 30, 90]))

it('shows 0 as a figure, and no trend without one', () => {
  expect(figuresOf({}).every(({ text, trend }) => text === '' && trend === undefined)).toBe(true)
  const [active, eggs, trials] = figuresOf({
    charts: {
      active_users: { value: 0, trend: 0 },
      points_consumed: { value: 1200, display: '1,200', trend: -3.5, before: 2400 },
      trial_rate: { value: '' as never, trend: 4 },
    },
  })
  expect(active).toMatchObject({ text: '0', trend: 0 })
  expect(eggs).toMatchObject({ text: '1,200', trend: -3.5, bars: [{ share: 50 }, { share: 100, text: '2400' }] })
  expect(trials).toMatchObject({ text: '', trend: undefined })
})

it.each([
  [{}, '/h5web/brand/8'],
  [{ homepageId: '5' }, '/h5web/brand/8'],
  [{ id: '12' }, '/h5web/brand/8/member?user_id=12&from=miniprogram'],
  [{ userId: '1&x=2', homepage_id: '5' }, '/h5web/brand/5/member?user_id=1%26x%3D2&from=miniprogram'],
])('opens the web page for %o', (query, address) => expect(memberWebAddress(query)).toBe(siteRoot + address))

it('keeps the forecast that is shown, and its choice, when another one does not load', async () => {
  const ask = vi.spyOn(aiInsightsApi, 'getForecast').mockResolvedValueOnce({ days: 7 } as Forecast)
  const warn = vi.spyOn(aiInsightsApi, 'getChurnWarnings').mockResolvedValue([])
  const { period, record, load, choose } = useForecast()
  await load()
  ask.mockRejectedValueOnce(new Error('offline'))
  await choose({ period: 'month' })
  expect([period.value, record.value?.days]).toEqual(['week', 7])

  // Of two quick choices the later one wins, whatever becomes of the first.
  ask.mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce({ days: 90 } as Forecast)
  await Promise.all([choose({ period: 'month' }), choose({ period: 'quarter' })])
  expect([period.value, record.value?.days]).toEqual(['quarter', 90])
  expect(warn).not.toHaveBeenCalled()
})

it('forecasts guests also where the server says little, and tells who stays away', async () => {
  vi.spyOn(aiInsightsApi, 'getForecast').mockResolvedValue({ trend: 'up' } as never)
  vi.spyOn(aiInsightsApi, 'getChurnWarnings').mockResolvedValue([{ level: 'high', count: 2, days: 60 }])
  const { record, warnings, choose } = useForecast()
  await choose({ kind: 'user', period: 'month' })
  expect(record.value).toMatchObject({ type: 'user', days: 30, bars: [] })
  expect(warnings.value).toHaveLength(1)
})
