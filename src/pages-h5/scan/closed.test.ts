/*
 * Opens the store page and the table page on a failing answer and compares their text for code 500
 * with that for 404.
 */
import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import Store from './store.vue'
import Table from './table.vue'

it.each([
  ['store', Store],
  ['table', Table],
])('the code of a %s offers checking in while its page fails to load, but not once the shop has closed for good', async (kind, view) => {
  const open = async (code: number, message: string) => {
    platform.api({ [`GET /h5/scan/${kind}`]: { code, message } })
    const page = await openPage(view, { storeId: '11', tableId: '1' })
    await vi.waitFor(() => expect(page.text()).toContain(message))
    return page.text()
  }
  expect(await open(500, '稍后再来')).toMatch(/重新加载.*签到/)
  // Compared whole, not by a part: beside the message only the way home may remain, so neither
  // loading again nor checking in.
  expect(await open(404, '这家店已经关了')).toBe('这家店已经关了去首页')
})
