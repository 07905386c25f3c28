/*
 * Checks that a table's page, whether shared with a friend or opened from the timeline, leads to
 * the store's page, so that nobody orders to a table at which they do not sit.
 */
import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { sharePage, shareTimeline } from '@/subjects/share/payload'
import Table from './table.vue'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))

it('leads friends to the store, not to the table to which they would order', async () => {
  platform.api({ 'GET /h5/scan/table': { code: 0, data: { table: { id: 8, table_no: 'A3' }, store: { id: 11 } } } })
  const open = async (query: string) => {
    await uni.navigateTo({ url: `/pages-h5/scan/table?${query}` })
    await openPage(Table, Object.fromEntries(new URLSearchParams(query)))
  }
  await open('scene=table_8_store_11')
  const { path } = sharePage()
  // Opens the page again with the query of the timeline share, which should then redirect by
  // itself.
  await open(shareTimeline().query)
  expect([path, platform.calls('redirectTo')[0]?.url]).toEqual(Array(2).fill('/pages/square/store-detail?id=11'))
})
