import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { coverOf } from '@/subjects/walks/book-cover'
import { routeBookOf } from './book-record'
import { issueOf, keyIn, photoGroups, serviceUrl } from './route-book'
import { useBookComment } from './useBookComment'
import { loadBooks } from './useBookList'
import { progressAt, useBookPdf } from './useBookPdf'

it('reads what a record holds, in whatever form', () => {
  expect([{ scene: 'k%3Dabc_1-2%26x%3D1' }, { scene: 'x=1' }, { scene: '%' }, { guide_key: 'a', scene: 'k=b' }].map(keyIn)).toEqual([
    'abc_1-2',
    '',
    '',
    'a',
  ])
  const groups = (stop: Parameters<typeof photoGroups>[0]) => photoGroups(stop).map(({ name, photos }) => [name, photos.length])
  const of = (grp: string) => ({ url: `${grp}.png`, grp })
  expect(groups({ photos: [of('A'), of('B'), of('A'), { url: '' }] })).toEqual([
    ['A', 2],
    ['B', 1],
  ])
  expect([groups({ photos: ['a.png', of('A')].slice(0, 1) }), groups({ photos: [], photo: 'a.png' }), groups({})]).toEqual([
    [['', 1]],
    [['', 1]],
    [],
  ])
  expect([issueOf(), issueOf(7), issueOf(123)]).toEqual(['01', '07', '123'])
  expect([serviceUrl('eat', { id: 3 }), serviceUrl('wc', { id: 3 }), serviceUrl('wc', {}, 'z'), serviceUrl('wc', {})]).toEqual([
    '/pages/citywalk/food-shop?id=3',
    '/pages/citywalk/spot?id=3',
    '/pages/citywalk/detail?key=z',
    '',
  ])
})

it('reads a book whatever its record lacks, and prints one of which the server says nothing', async () => {
  const stops = [{ name: '断桥', lat: '30.2', lng: '120.1', photos: null }, null]
  const book = {
    key: 'a',
    title: null,
    stops,
    services: { eat: null, rest: [{ id: '3', dist_m: '800', reviews: null }, { id: 4 }] },
    social: null,
  }
  const read = routeBookOf({ data: book } as never)
  expect(read).toMatchObject({
    guide_key: 'a',
    stops: [{ seq: 1, lat: 30.2, photos: [] }],
    services: {
      rest: [
        { id: 3, dist_m: 800, reviews: undefined },
        { id: 4, dist_m: undefined },
      ],
      eat: [],
    },
    gallery: [],
    social: { fav: 0, fav_on: false, comments: [] },
  })
  expect(coverOf({ ...read, theme_tags: null, start_point: null, city: null } as never)).toMatchObject({
    city: 'CITYWALK',
    theme: '城市漫步',
  })

  vi.useFakeTimers()
  const answers = [null, null, ready]
  platform.api({ [`GET ${PDF}-status`]: () => answers.shift(), [`POST ${PDF}`]: () => null })
  const { model } = await openModel(() => useBookPdf(() => ({ key: 'a', title: '运河' }), vi.fn()))
  void model.prepare()
  await vi.advanceTimersByTimeAsync(10_100)
  expect([model.pdf.pages.length, platform.requests.filter(({ method }) => method === 'POST').length]).toEqual([2, 1])
  vi.useRealTimers()
})

it('walks through all pages of a list, and through one where no total is told', async () => {
  const page = (count: number) => Array.from({ length: count }, (_, id) => ({ id, title: '' }))
  platform.api({
    'GET /citywalk/guides': ({ data }: { data?: { page?: number } }) => ({ list: page(data!.page! < 3 ? 20 : 5), total: 45 }),
  })
  expect((await loadBooks('杭州', 'issue')).list).toHaveLength(45)
  platform.api({ 'GET /citywalk/guides': { list: page(20) } })
  expect((await loadBooks('杭州', 'issue')).total).toBe(20)
})

const PDF = '/citywalk/guide/a/pdf'
const ready = { status: 2, pages: ['1.jpg', '2.jpg'], page_count: 2, url: '/a.pdf' }
const none = { status: 0, pages: [], page_count: 0, url: '' }

it('waits for a book that is being printed, until the reader is closed', async () => {
  vi.useFakeTimers()
  const answers = [none, { ...none, status: 1 }, ready]
  platform.api({ [`GET ${PDF}-status`]: () => answers.shift() ?? ready, [`POST ${PDF}`]: { ...none, status: 1 } })
  const { model } = await openModel(() => useBookPdf(() => ({ key: 'a', title: '运河' }), vi.fn()))
  void model.open()
  await vi.advanceTimersByTimeAsync(3200)
  expect(model.pdf).toMatchObject({ isMaking: false, at: 0, problem: '' })
  expect(model.pdf.pages).toHaveLength(2)

  // Who looks inside meanwhile does not call off the download.
  const late = [none, ready]
  platform.api({ [`GET ${PDF}-status`]: () => late.shift() ?? ready })
  const { model: other } = await openModel(() => useBookPdf(() => ({ key: 'a', title: '运河' }), vi.fn()))
  platform.answers('downloadFile', { statusCode: 200, tempFilePath: 'tmp/a' })
  void other.download()
  void other.open()
  await vi.advanceTimersByTimeAsync(3200)
  expect(platform.calls('downloadFile')).toHaveLength(1)

  platform.api({ [`GET ${PDF}-status`]: { ...none, status: 3 }, [`POST ${PDF}`]: none })
  void model.open(true)
  await vi.advanceTimersByTimeAsync(100)
  model.close()
  await vi.advanceTimersByTimeAsync(2000)
  expect(model.pdf).toMatchObject({ isMaking: false, problem: '' })
  expect([0, 1200, 2400, 60_000].map(progressAt)).toEqual([3, 58, 80, 92])
  vi.useRealTimers()
})

it('says why there is no file, and counts a download that the server did not hear of', async () => {
  const counted = vi.fn()
  platform.api({ [`GET ${PDF}-status`]: ready, 'POST /citywalk/guide/a/download': fail(500) })
  const { model } = await openModel(() => useBookPdf(() => ({ key: 'a', title: '运河' }), counted))
  platform.answers('downloadFile', { statusCode: 404, tempFilePath: '' })
  await model.download()
  expect(platform.calls('showModal').at(-1)).toMatchObject({ title: '下载失败', content: '下载失败（404）' })
  platform.answers('downloadFile', { statusCode: 200, tempFilePath: 'tmp/a' })
  await model.download()
  await flushPromises()
  expect(counted.mock.calls).toEqual([[]])
})

it('keeps a comment that was refused, and tells what one has brought', async () => {
  saveSession('a', {})
  const sent = vi.fn()
  platform.api({ 'POST /citywalk/guide/a/comment': fail(REFUSED.eggsShort, '金蛋余额不足') })
  const { model } = await openModel(() => useBookComment(() => 'a', sent))
  model.write()
  Object.assign(model.draft, { text: ' 好走 ', tip: 10 })
  await model.send()
  expect([model.draft.text, model.draft.isOpen, sent.mock.calls.length]).toEqual([' 好走 ', true, 0])
  platform.api({ 'POST /citywalk/guide/a/comment': { rated: 1, comments: [], reward_egg: 5, reward_paid: false } })
  await model.send()
  expect(model.draft).toMatchObject({ text: '', tip: 0, isOpen: false })
  expect(platform.calls('showModal').at(-1)).toMatchObject({ content: '感谢你的评价，获得 5 金蛋奖励（登录后可入账）' })
})
