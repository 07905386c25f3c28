import { afterEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { siteRoot } from '@/utils/server-address'
import { buildShareLink, checkWechatShareService, shareToWechat, shareViaSystem } from './messages'
import { createBackPressExitHandler } from './page'

const copied = () => platform.calls('setClipboardData').map(({ data }) => data)

/** A phone whose share service holds the chat app, or not. */
function onPhone(share: object) {
  Object.assign(globalThis, { plus: { share } })
}
afterEach(() => {
  Reflect.deleteProperty(globalThis, 'plus')
  vi.useRealTimers()
})

it.each([
  ['/pages/task/detail?id=3', 'a b', `${siteRoot}/pages/task/detail?id=3&invite_code=a%20b`],
  ['/pages/task/detail?invite_code=x', 'y', `${siteRoot}/pages/task/detail?invite_code=x`],
  ['https://a.cn/p', 'y', 'https://a.cn/p'],
])('links to %s', (path, code, link) => expect(buildShareLink(path, code)).toBe(link))

it('copies a share text where no system share is offered, and shows it where copying is refused', async () => {
  expect(await shareViaSystem({ title: '茶壶', link: 'https://a.cn' })).toEqual({
    success: true,
    channel: 'copy',
    reason: 'system-share-unavailable',
  })
  await shareViaSystem({ title: '茶壶', summary: '一壶两杯', link: 'https://a.cn' })
  expect(copied()).toEqual(['茶壶\nhttps://a.cn', '茶壶\n一壶两杯\nhttps://a.cn'])

  platform.fails('setClipboardData', 'denied')
  expect(await shareViaSystem({ title: '茶壶', link: 'https://a.cn' })).toMatchObject({ success: false, channel: 'copy' })
  expect(platform.calls('showModal')).toMatchObject([{ title: '分享', content: '茶壶\nhttps://a.cn', showCancel: false }])
})

it('sends to the chat, or through the system when the chat is missing', async () => {
  const send = vi.fn((message: object, success: () => void) => success())
  onPhone({ getServices: (success: (list: object[]) => void) => success([{ id: 'sina' }, { id: 'weixin', send }]) })
  expect(await shareToWechat({ title: '茶壶', href: 'https://a.cn', imageUrl: 'a.jpg' })).toEqual({ success: true, channel: 'wechat' })
  expect(send.mock.calls[0]![0]).toMatchObject({ type: 'web', href: 'https://a.cn', thumbs: ['a.jpg'], extra: { scene: 'WXSceneSession' } })

  const sendWithSystem = vi.fn((message: object, success: () => void, fail: () => void) => fail())
  onPhone({ getServices: (success: (list: object[]) => void) => success([]), sendWithSystem })
  expect(await checkWechatShareService()).toMatchObject({ available: false })
  expect(await shareToWechat({ title: '茶壶', href: 'https://a.cn' })).toMatchObject({
    success: true,
    channel: 'copy',
    pendingCredential: true,
  })
  expect(sendWithSystem).toHaveBeenCalledTimes(1)
  expect(copied()).toEqual(['茶壶\nhttps://a.cn'])
})

it('leaves the app only at a second press on the last page', () => {
  vi.useFakeTimers()
  const press = createBackPressExitHandler()
  expect(press()).toBe(true)
  vi.advanceTimersByTime(1000)
  expect(press()).toBe(false)
  expect(press()).toBe(true)
  vi.advanceTimersByTime(3000)
  expect(press()).toBe(true)
  platform.pages.push({ route: 'pages/task/detail', options: {} })
  expect(press()).toBe(false)
})
