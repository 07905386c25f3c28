import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import MemberDishes from './member-dishes.vue'
import Member from './member.vue'

it.each([
  ['membership', Member],
  ["members' dishes", MemberDishes],
])('%s: offers the club while its record fails to load, but not once the shop has closed for good', async (_, view) => {
  const open = async (failure: unknown, words: string) => {
    platform.api({ 'GET /brand/member-center': failure, 'GET /brand/bottom-nav': {} })
    const page = await openPage(view, { brand_id: '7' })
    await vi.waitFor(() => expect(page.text()).toContain(words))
    return page.text()
  }
  await open(fail(500, '', 500), '免费')
  expect(await open(fail(404, '这家店已经关了'), '这个品牌不在了')).not.toMatch(/免费|重试/)
})
