import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import RankingPage from './ranking.vue'

it('leads on to the eleventh place also where ten fit on the screen and nothing scrolls', async () => {
  const members = Array.from({ length: 11 }, (_, index) => ({ id: index + 1, nickname: `第${index + 1}位`, total_integral: 100 - index }))
  platform.api({
    'GET /integral/ranking': ({ data: { page } }: { data: { page: number } }) => ({
      list: members.slice(10 * (page - 1), 10 * page),
      pagination: { total: 11, last_page: 2 },
    }),
  })
  const page = await openPage(RankingPage)
  expect(page.text()).not.toContain('第11位')
  await page.find('.foot').trigger('click')
  await expect.poll(() => page.text()).toContain('第11位')
})
