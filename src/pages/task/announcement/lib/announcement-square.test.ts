import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useAnnouncementSquare } from './useAnnouncementSquare'

it('looks for what fits on the further pages too, before it says that nothing does', async () => {
  const pages = [[{ id: 1, source_type: 1 }], [{ id: 2, source_type: 1 }], [{ id: 3, source_type: 2 }], [{ id: 4, source_type: 2 }]]
  platform.api({
    'GET /daren/announcements': ({ data: { page } }: { data: { page: number } }) => ({
      list: pages[Number(page) - 1],
      pagination: { current_page: Number(page), last_page: 4, total: 4 },
    }),
  })
  const { model: square } = await openModel(useAnnouncementSquare)
  square.chosen.source = 'xhs'
  await flushPromises()
  expect([square.shown.value.map(({ id }) => id), square.count.value, square.state.value]).toEqual([[3], 1, 'more'])
})
