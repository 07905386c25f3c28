import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { setMemoryToken } from '@/utils/auth'
import { useReader } from './useReader'

const start = vi.hoisted(() => vi.fn())
vi.mock('../useAdUnlock', () => ({ useAdUnlock: () => ({ start }) }))

const chapter = (no: number, is_unlocked = no < 3) => ({ id: 100 + no, episode_no: no, episode_name: `第 ${no} 夜`, is_unlocked })
const NOVEL = { novel: { id: 7, novel_name: '灯' }, chapters: [1, 2, 3].map((no) => chapter(no)) }

beforeEach(() => {
  setMemoryToken('token')
  platform.api({
    'GET /ad/novels/7': NOVEL,
    'GET /ad/episodes/101': { episode: { ...chapter(1), content: '天 黑了。\r\n\n\n  灯亮了。  ' } },
    'GET /ad/episodes/102': { episode: { ...chapter(2, false), is_free: 1, content: '雨停了。' } },
    'GET /ad/episodes/103': { episode: chapter(3) },
  })
})

async function openReader(id = '101', no = '7') {
  const { model } = await openModel(useReader)
  const opening = model.open({ book: '7', id, no })
  expect(model.no.value).toBe(Number(no))
  await opening
  return model
}
const toasts = () => platform.calls('showToast').map(({ title }) => title)

it('keeps title, number and text together when the next chapter does not come', async () => {
  const reader = await openReader()
  expect(reader.chapter.value).toMatchObject({ no: 1, title: '第 1 夜', length: 8, paragraphs: ['天 黑了。', '灯亮了。'] })
  for (const failure of [fail(500, '服务器内部错误', 500), fail(404, '章节不存在', 404)]) {
    platform.api({ 'GET /ad/episodes/102': failure })
    await reader.turn(1)
    expect(reader.chapter.value).toMatchObject({ title: '第 1 夜', no: 1 })
  }
  platform.api({ 'GET /ad/episodes/102': { episode: { ...chapter(2), content: '雨停了。' } } })
  await reader.turn(1)
  expect(reader.chapter.value).toMatchObject({ title: '第 2 夜', no: 2, paragraphs: ['雨停了。'] })
})

it('says where a novel begins and ends, but not while its contents are missing', async () => {
  const reader = await openReader()
  await reader.turn(-1)
  expect(toasts().at(-1)).toBe('已是第一章')
  const last = await openReader('103')
  await last.turn(1)
  expect(toasts().at(-1)).toBe('已是最后一章')

  platform.api({ 'GET /ad/novels/7': fail(500, '服务器内部错误', 500) })
  const lost = await openReader()
  expect([lost.total.value, lost.next.value]).toEqual([0, undefined])
  platform.api({ 'GET /ad/novels/7': NOVEL })
  await lost.turn(1)
  expect(lost.no.value).toBe(2)

  platform.api({ 'GET /ad/novels/7': fail(500, '服务器内部错误', 500), 'GET /ad/episodes/101': fail(500, '服务器内部错误', 500) })
  const offline = await openReader()
  platform.api({ 'GET /ad/novels/7': NOVEL, 'GET /ad/episodes/101': { episode: chapter(1) } })
  await offline.retry()
  expect([offline.no.value, offline.total.value]).toEqual([1, 3])
})

it('opens a closed chapter with a video, once, and only for members', async () => {
  const reader = await openReader('103')
  expect(reader.chapter.value).toMatchObject({ isClosed: true, paragraphs: [] })
  start.mockResolvedValueOnce({ ok: false, message: '未完整观看广告，本章未解锁' })
  await reader.unlock()
  expect([toasts().at(-1), reader.chapter.value!.isClosed]).toEqual(['未完整观看广告，本章未解锁', true])

  start.mockResolvedValue({ ok: true })
  platform.api({ 'GET /ad/episodes/103': { episode: { ...chapter(3, true), content: '门开了。' } } })
  await Promise.all([reader.unlock(), reader.unlock()])
  expect(start).toHaveBeenCalledTimes(2)
  expect(reader.chapter.value).toMatchObject({ isClosed: false, paragraphs: ['门开了。'] })

  setMemoryToken('')
  await reader.unlock()
  expect(start).toHaveBeenCalledTimes(2)
})
