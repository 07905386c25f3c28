import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { useAnnouncement } from '@/composables/useAnnouncement'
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

it.each([
  ['once, however often one comes back to it', { id: 3 }, 1],
  ['not where it is gone', fail(404, '', 404), 0],
])('counts who opens a piece of news %s', async (_, answer, views) => {
  platform.api({ 'GET /announcements/3': answer, 'POST /announcements/view': {} })
  const { page } = await openModel(useAnnouncement, { id: '3' })
  for (let i = 0; i < 2; i++) await callHook(page, 'show').then(flushPromises)
  expect(platform.requests.filter(({ path }) => path === '/announcements/view')).toHaveLength(views)
})
