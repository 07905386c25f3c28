import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { siteRoot } from '@/utils/server-address'
import { drawLatest } from '@/subjects/share'
import SharePanel from './SharePanel.vue'
import ShareSheet from './ShareSheet.vue'

vi.mock('@/subjects/share/poster', async (original) => ({ ...(await original<object>()), drawSharePoster: () => Promise.resolve(900) }))
vi.mock('@/subjects/share/canvas', async (original) => ({
  ...(await original<object>()),
  openShareCanvas: () => ({ ctx: {}, commit: () => Promise.resolve() }),
  exportCanvas: () => Promise.resolve('tmp/poster.jpg'),
}))

const toasts = () => platform.calls('showToast').map(({ title }) => title)

async function tap(sheet: ReturnType<typeof mount>, text: string) {
  await sheet
    .findAll('button, .way')
    .find((way) => way.text().includes(text))!
    .trigger(text.startsWith('复制') ? 'tap' : 'click')
  await flushPromises()
}

it('draws on a canvas once at a time, and ends with the newest wish', async () => {
  const finish: (() => void)[] = []
  let title = 'old'
  const draw = drawLatest(() => {
    const drawn = title
    return new Promise<string>((resolve) => finish.push(() => resolve(drawn)))
  })
  const first = draw()
  title = 'new'
  const second = draw()
  expect(finish).toHaveLength(1)
  finish[0]!()
  await flushPromises()
  finish[1]!()
  expect(await Promise.all([first, second])).toEqual(['new', 'new'])
  expect(finish).toHaveLength(2)
})

it('copies the page’s link with the member’s invitation, and the code only when there is one', async () => {
  // The poster is drawn by the clock, however slow the machine.
  vi.useFakeTimers()
  const sheet = mount(ShareSheet, {
    props: { visible: true, sharePayloadFn: () => ({ title: '茶壶', path: '/pages/exchange/detail?id=3' }) },
  })
  await tap(sheet, '复制邀请码')
  expect(toasts()).toEqual(['登录后可获得专属邀请码'])
  saveSession('a.b.c', { invite_code: 'PK7' })
  await tap(sheet, '复制链接')
  await tap(sheet, '复制邀请码')
  expect(platform.calls('setClipboardData').map(({ data }) => data)).toEqual([
    `${siteRoot}/pages/exchange/detail?id=3&invite_code=PK7`,
    'PK7',
  ])

  platform.fails('setClipboardData', 'denied')
  await tap(sheet, '复制邀请码')
  expect(platform.calls('showModal')).toMatchObject([{ title: '邀请码', content: 'PK7' }])
  await tap(sheet, '保存海报')
  expect(toasts().at(-1)).toBe('海报生成中，请稍候')
  vi.useRealTimers()
})

it('never saves the poster of what was shared before', async () => {
  vi.useFakeTimers()
  const sheet = mount(ShareSheet, { props: { visible: true, product: { title: '茶壶' } } })
  await vi.advanceTimersByTimeAsync(200)
  expect(sheet.find('.poster').exists()).toBe(true)
  await sheet.setProps({ visible: false })
  await sheet.setProps({ visible: true, product: { title: '台灯' } })
  await tap(sheet, '保存海报')
  expect(toasts()).toEqual(['海报生成中，请稍候'])
  vi.useRealTimers()
})

it.each([
  ['uploads/a.png', 'ip', undefined],
  ['/static/a.png', undefined, `${siteRoot}/static/a.png`],
  [' HTTPS://a.cn/a.png ', undefined, 'HTTPS://a.cn/a.png'],
])('takes %s for a picture, or the mascot in its place', (image, layout, address) => {
  vi.useFakeTimers()
  const sheet = mount(SharePanel, { props: { visible: true, title: '话题', image } }).findComponent(ShareSheet)
  expect(sheet.props('layout')).toBe(layout)
  expect(sheet.props('product')!.image).toBe(address ?? sheet.props('ipImage'))
  expect(sheet.props('qrCode')).toContain(`/qrcode/generate?code=${encodeURIComponent(`${siteRoot}/pages/home/index`)}&size=320`)
  vi.useRealTimers()
})
