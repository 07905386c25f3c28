import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import Friends from './friends.vue'

it('finds a friend by name among all of them', async () => {
  const friends = Array.from({ length: 230 }, (_, index) => ({ id: index + 1, nickname: `客人${index}` }))
  platform.api({
    'GET /follow/get-following-list': ({ data: { page, limit } }: { data: { page: number; limit: number } }) => ({
      list: friends.slice((page - 1) * limit, page * limit),
      pagination: { total: friends.length, per_page: limit, last_page: 3 },
    }),
  })
  const page = await openPage(Friends)
  await vi.waitFor(() => expect(page.text()).toContain('客人229'))
})
