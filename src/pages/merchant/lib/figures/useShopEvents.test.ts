import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useShopEvents } from './useShopEvents'

it('shows nothing where a server writes null for an empty part', async () => {
  platform.api({ 'GET /merchant/analytics/dashboard': { overview: null, events: [{ name: 'page_view', count: 2 }], recent: null } })
  const { model } = await openModel(useShopEvents)
  await model.load()
  expect(model.shown.value).toMatchObject({ overview: {}, events: [{ count: 2 }], pages: [], recent: [] })
})
