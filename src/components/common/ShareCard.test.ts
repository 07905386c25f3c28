import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { h } from 'vue'
import { openPage } from '@tests/open-page'
import { drawShareCard } from '@/subjects/share/card'
import { sharePage } from '@/subjects/share/payload'
import AppPage from './AppPage.vue'
import ShareCard from './ShareCard.vue'

vi.mock('@/subjects/share/card', async (original) => ({ ...(await original<object>()), drawShareCard: vi.fn() }))
vi.mock('@/subjects/share/canvas', async (original) => ({
  ...(await original<object>()),
  openShareCanvas: () => ({ ctx: {}, commit: () => Promise.resolve() }),
  exportCanvas: () => Promise.resolve(`tmp/${vi.mocked(drawShareCard).mock.lastCall![1].title}.jpg`),
}))

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('ends with the newest title when a slow picture holds up the first drawing', async () => {
  let finish = () => {}
  vi.mocked(drawShareCard)
    .mockReset()
    .mockReturnValueOnce(
      new Promise((resolve) => {
        finish = resolve
      }),
    )
    .mockResolvedValue()
  const card = mount(ShareCard, { props: { title: 'old', delay: 100 } })
  await vi.advanceTimersByTimeAsync(100)
  await card.setProps({ title: 'new' })
  await vi.advanceTimersByTimeAsync(100)
  finish()
  await flushPromises()
  await vi.advanceTimersByTimeAsync(100)
  expect(card.emitted('card-ready')?.at(-1)).toEqual(['tmp/new.jpg'])
})

it('tries a failing card four times more, then waits for a change, and stops with the page', async () => {
  vi.mocked(drawShareCard).mockReset().mockRejectedValue({ errMsg: 'canvasToTempFilePath:fail' })
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const card = mount(ShareCard, { props: { title: 'a', delay: 0 } })
  await vi.advanceTimersByTimeAsync(60000)
  expect(drawShareCard).toHaveBeenCalledTimes(5)
  expect(warn.mock.calls[0]).toEqual(['[ShareCard] 生成失败(第1次)，1200ms 后重试: canvasToTempFilePath:fail'])

  await card.setProps({ title: 'b' })
  await vi.advanceTimersByTimeAsync(60000)
  expect(drawShareCard).toHaveBeenCalledTimes(6)
  await card.setProps({ title: 'c' })
  card.unmount()
  await vi.advanceTimersByTimeAsync(60000)
  expect(drawShareCard).toHaveBeenCalledTimes(6)
})

it('stands behind a page that has words for it, with the picture that it drew', async () => {
  vi.mocked(drawShareCard).mockReset().mockResolvedValue()
  await openPage(() => h(AppPage, { share: () => ({ title: 'card', shareTitle: 'message', query: 'id=3' }) }))
  await vi.advanceTimersByTimeAsync(600)
  expect(sharePage()).toMatchObject({ title: 'message', path: expect.stringMatching(/\?id=3\b/), imageUrl: 'tmp/card.jpg' })
})
