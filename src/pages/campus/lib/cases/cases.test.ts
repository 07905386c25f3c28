import { expect, it, vi } from 'vitest'
import '../texts-cases'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { pngAddress } from './png-address'
import { useCase } from './useCase'
import { useCasePages } from './useCasePages'

const META = 'GET /campus/partner/cases/1/pdf-meta'
const picture = (page: number) => new Uint8Array([137, 80, 78, 71, 13, 10, 26, 10, page]).buffer
const addressOf = (page: number) => `data:image/png;base64,${Buffer.from(picture(page)).toString('base64')}`
const pageIn = ({ url }: { url?: unknown }) => Number(/pdf-pages\/(\d+)/.exec(String(url))?.[1])

/** Answers calls for pages with their picture or a status, and all others as before. */
function servePages(
  answer: (page: number) => Promise<{ statusCode: number; data?: ArrayBuffer }> | { statusCode: number; data?: ArrayBuffer },
) {
  const others = uni.request
  vi.spyOn(uni, 'request').mockImplementation(((options: UniApp.RequestOptions) => {
    const page = pageIn(options)
    if (!page) return others(options)
    void Promise.resolve(answer(page)).then((result) => options.success?.(result as never))
  }) as typeof uni.request)
}

async function openPages(meta: object) {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  platform.api({ [META]: meta })
  const askToJoin = vi.fn()
  const pages = useCasePages(askToJoin)
  await pages.read(1)
  return { pages, askToJoin }
}

it('encodes a page of any length', () => {
  for (const length of [0, 8, 9, 10]) {
    const bytes = new Uint8Array(length).fill(137)
    expect(pngAddress(bytes.buffer)).toBe(length ? `data:image/png;base64,${Buffer.from(bytes).toString('base64')}` : '')
  }
})

it('asks for the first page whatever the limit, and leads to the membership beyond it', async () => {
  servePages((page) => ({ statusCode: 200, data: picture(page) }))
  const { pages, askToJoin } = await openPages({ page_count: 6, preview_page_limit: 0 })
  expect(pages.picture.value).toBe(addressOf(1))
  await pages.turn(-1)
  await pages.turn(1)
  expect([askToJoin.mock.calls.length, pages.page.value]).toEqual([1, 1])
})

it('goes on from the page that is on its way, and shows the one that was asked for last', async () => {
  let showSecond = () => {}
  servePages(async (page) => {
    if (page === 2) await new Promise<void>((resolve) => (showSecond = resolve))
    return { statusCode: 200, data: picture(page) }
  })
  const { pages } = await openPages({ page_count: 6, can_view_all: true })
  const second = pages.turn(1)
  await pages.turn(1)
  showSecond()
  await second
  expect([pages.page.value, pages.picture.value, pages.isTurning.value]).toEqual([3, addressOf(3), false])
})

it.each([
  ['no pages', { page_count: 0 }, 200, '暂无可预览页面'],
  ['a refused page', { page_count: 6 }, 403, '加入会员后查看完整 PDF'],
  ['a lost page', { page_count: 6 }, 500, 'PDF 页面加载失败'],
  ['a lost answer', fail(500, '', 500), 200, ''],
])('says what is wrong with %s', async (_, meta, statusCode, words) => {
  servePages(() => ({ statusCode }))
  const { pages } = await openPages(meta)
  expect([pages.picture.value, pages.isReading.value]).toEqual(['', false])
  expect(pages.problem.value).toContain(words)
  expect(pages.problem.value).not.toBe('')
})

it('finds a case in the list where the server tells of none alone', async () => {
  platform.api({
    'GET /campus/partner/cases': { items: [{ id: 2 }, { id: 1, title: '开学季' }] },
    // Reviews are only taken there.
    'GET /campus/partner/cases/1/reviews': fail(405, '', 405),
  })
  const { model } = await openModel(useCase)
  await model.open({ id: '1' })
  expect(model.record.value).toMatchObject({ id: 1, title: '开学季' })
  expect(model.hasReviews.value).toBe(false)
  await model.open({ id: '3' })
  expect(model.state.value).toBe('missing')
})
