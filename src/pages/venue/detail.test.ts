import { expect, it, vi } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { tellChange } from '@/utils/request/changes'
import VenuePage from './detail.vue'

it('draws the card anew when the venue got another name', async () => {
  saveSession('token', { id: 1 })
  const texts: string[] = []
  const pen = { fillText: (text: string) => void texts.push(text), draw: (_: boolean, done: () => void) => done() }
  uni.createCanvasContext = () => new Proxy(pen, { get: (target, name) => Reflect.get(target, name) ?? vi.fn() }) as never
  const query = { in: () => query, select: () => query, boundingClientRect: (tell: (found: null) => void) => ({ exec: () => tell(null) }) }
  uni.createSelectorQuery = () => query as never
  const call = (venue_name: string) =>
    platform.api({ 'GET /venue/detail': { code: 0, data: { id: 1, venue_name } }, 'GET /venue/stats': {} })
  call('后院台球桌')
  const page = await openPage(VenuePage, { id: '1' })
  await page.find('.placeholder').trigger('click')
  await vi.waitFor(() => expect(texts).toContain('后院台球桌'))
  call('二楼台球桌')
  tellChange()
  await callHook(page, 'show')
  await vi.waitFor(() => expect(texts).toContain('二楼台球桌'))
})
