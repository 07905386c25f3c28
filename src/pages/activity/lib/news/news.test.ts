import { expect, it } from 'vitest'
import { isRunning, promotionCard } from './promotion'

const now = Date.parse('2026-05-10T12:00:00+08:00')

it.each([
  [{ status: ' Upcoming' }, false],
  [{ enabled: false }, false],
  [{ status: 1, end_at: '2026-05-10 11:00:00' }, false],
  [{ start_time: now / 1000 - 60 }, true],
  [{ start_time: now + 60_000 }, false],
  [{}, true],
])('takes %j for running: %s', (record, runs) => expect(isRunning(record, now)).toBe(runs))

it('tells what comes off, and of what', () => {
  const card = promotionCard({
    id: 3,
    threshold_amount: 100,
    rules: [{ min_spend: '99.90', amount: 20 }, { threshold: 50 }],
    scopes: [{ scope_type: 'BRAND', name: 'A' }, { type: 'brand', scope_name: 'A' }, '门店'],
  })
  expect(card.ruleSummary).toBe('满 99.9 减 20')
  expect(card.scopeSummary).toBe('限 A 品牌、门店')
  expect(promotionCard({ threshold_amount: 100 }).ruleSummary).toBe('以店里说明为准')
})
