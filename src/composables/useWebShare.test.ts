import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { setUrlQuery } from '@/subjects/share/web-page'
import { saveSession } from '@/utils/auth'
import { useWebShare } from './useWebShare'

const data = { title: '茶壶', description: '一壶两杯', image: 'https://a.cn/a.png', url: 'https://a.cn/p' }
const statusTexts = () => [...document.querySelectorAll('[role=status]')].map(({ textContent }) => textContent)
const script = () => document.querySelector<HTMLScriptElement>('script[data-velquor-wechat-sdk]')
const host = globalThis as unknown as { wx?: object }

const writeText = vi.fn<(text: string) => Promise<void>>()

function browser(userAgent: string, more: object = {}) {
  vi.stubGlobal('navigator', { userAgent, clipboard: { writeText }, ...more })
}
const realUni = uni
beforeEach(() => {
  vi.useFakeTimers()
  document.body.innerHTML = ''
  writeText.mockReset().mockResolvedValue()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.stubGlobal('uni', realUni)
  delete host.wx
})

it.each([
  ['/p#/pages/x?a=1', { a: '', b: 2 }, '/p#/pages/x?b=2'],
  ['https://a.cn/p?a=1&c=%20x', { a: 'ü' }, 'https://a.cn/p?a=%C3%BC&c=%20x'],
  ['', { a: 1 }, ''],
])('edits the query of %s', (url, params, edited) => expect(setUrlQuery(url, params)).toBe(edited))

it('says in the page what its link shows, in each tag once', () => {
  browser('Safari')
  const { syncShare } = useWebShare(data)
  syncShare({ ...data, title: '茶杯' })
  expect(document.title).toBe('茶杯')
  expect([...document.querySelectorAll('[property="og:title"]')].map((tag) => tag.getAttribute('content'))).toEqual(['茶杯'])
})

it('invites for the member who passes the page on, not for the friend whose link opened it', () => {
  browser('Safari')
  saveSession('a.b.c', { invite_code: 'OWN' })
  const { syncShare } = useWebShare()
  expect(syncShare({ ...data, url: 'https://a.cn/p?invite_code=FRIEND&city=x' }).url).toBe('https://a.cn/p?city=x&invite_code=OWN')
})

it('speaks for the page in front, also after another one lay above it', async () => {
  browser('Safari')
  const { page } = await openModel(() => useWebShare(data))
  await openModel(() => useWebShare({ ...data, title: '茶杯' }))
  expect(document.title).toBe('茶杯')
  await callHook(page, 'show')
  expect(document.title).toBe('茶壶')
})

it('shares through the browser, says nothing when that is cancelled, and copies otherwise', async () => {
  const share = vi
    .fn()
    .mockRejectedValueOnce(Object.assign(new Error(), { name: 'AbortError' }))
    .mockRejectedValue(new Error('no'))
  browser('Safari', { share })
  const { shareBrowser } = useWebShare()
  await shareBrowser(data)
  expect([statusTexts(), writeText.mock.calls]).toEqual([[], []])
  await shareBrowser(data)
  expect(writeText).toHaveBeenCalledWith('茶壶\n一壶两杯\nhttps://a.cn/p')
  expect(statusTexts()).toEqual(['分享标题、描述和链接已复制'])
})

it('falls back to copying when the host’s script fails, loads it anew, and tells the host in the end', async () => {
  browser('iPhone MicroMessenger/8')
  const { shareBrowser } = useWebShare()
  // The document of the tests loads no scripts.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await shareBrowser(data)
  expect(statusTexts()).toEqual(['分享文案已复制，请到微信粘贴发送'])
  expect(script()).toBeNull()

  const sdk = { config: vi.fn(), ready: vi.fn(), error: vi.fn(), updateAppMessageShareData: vi.fn(), onMenuShareTimeline: vi.fn() }
  vi.stubGlobal(
    'fetch',
    vi
      .fn()
      .mockImplementation(
        async () => new Response(JSON.stringify({ code: 200, data: { appId: 'a', timestamp: 1, nonceStr: 'n', signature: 's' } })),
      ),
  )
  host.wx = sdk
  const shared = shareBrowser(data)
  await vi.advanceTimersByTimeAsync(8000)
  await shared
  expect(statusTexts()).toHaveLength(1)
  expect(writeText).toHaveBeenCalledTimes(2)

  sdk.ready.mockImplementation((callback: () => void) => callback())
  await shareBrowser(data)
  expect(sdk.updateAppMessageShareData).toHaveBeenCalledWith({
    title: '茶壶',
    desc: '一壶两杯',
    link: 'https://a.cn/p',
    imgUrl: 'https://a.cn/a.png',
  })
  expect(sdk.onMenuShareTimeline).toHaveBeenCalledWith({ title: '茶壶', link: 'https://a.cn/p', imgUrl: 'https://a.cn/a.png' })
  expect(statusTexts().at(-1)).toBe('点右上角「···」，分享给好友')
})
