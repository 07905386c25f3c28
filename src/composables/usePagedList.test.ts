import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { saveSession } from '@/utils/auth'
import { tellChange } from '@/utils/request/changes'
import { usePagedList } from './usePagedList'

interface Call {
  page: number
  filter: string
  answer: (rows: number[], lastPage?: number) => Promise<void>
  fail: () => Promise<void>
}

function open() {
  const calls: Call[] = []
  let filter = 'a'
  const list = usePagedList<{ id: number }>(
    (page) =>
      new Promise((resolve, reject) => {
        calls.push({
          page,
          filter,
          answer: async (rows, lastPage = 3) => {
            resolve({ list: rows.map((id) => ({ id })), pagination: { last_page: lastPage, total: 9 } })
            await flushPromises()
          },
          fail: async () => {
            reject(new Error('offline'))
            await flushPromises()
          },
        })
      }),
  )
  return {
    list,
    calls,
    ids: () => list.items.value.map(({ id }) => id),
    choose: (next: string) => {
      filter = next
    },
  }
}

it('goes on saying that nothing is there while it looks again', async () => {
  const { list, calls } = open()
  list.refresh()
  await calls[0]!.answer([], 1)
  list.reload()
  expect(list.state.value).toBe('empty')
  await calls[1]!.fail()
  expect(list.state.value).toBe('empty')
})

it('says nothing of what a member has until the server has told it, also to a visitor who has logged in', async () => {
  const load = vi.fn(() => Promise.reject(new Error('offline')))
  const { state, refresh, reload } = usePagedList(load, { own: true })
  await refresh()
  expect([state.value, load.mock.calls.length]).toEqual(['empty', 0])
  saveSession('token', { id: 1 })
  const reading = reload()
  expect(state.value).toBe('loading')
  await reading
  expect(state.value).toBe('error')
})

it('grows page by page to the end, without showing a row twice', async () => {
  const { list, calls, ids } = open()
  list.refresh()
  list.loadMore()
  await calls[0]!.answer([1, 2])
  list.loadMore()
  await calls[1]!.answer([2, 3], 2)
  expect(ids()).toEqual([1, 2, 3])
  expect(list.state.value).toBe('end')
  await list.loadMore()
  expect(calls.map(({ page }) => page)).toEqual([1, 2])
})

it('goes on where its end was reached while all of it is read anew, whichever began first', async () => {
  const { list, calls, ids } = open()
  list.refresh()
  await calls[0]!.answer([1, 2])
  list.reload()
  list.loadMore()
  await calls[1]!.answer([1, 2])
  tellChange()
  list.reload()
  expect(calls.map(({ page }) => page)).toEqual([1, 1, 2, 1, 2])
  await calls[3]!.answer([1, 2])
  await calls[4]!.answer([3])
  expect([ids(), list.state.value]).toEqual([[1, 2, 3], 'more'])
  list.refresh()
  list.loadMore()
  await calls[5]!.answer([1, 2])
  await calls[6]!.answer([3])
  expect(ids()).toEqual([1, 2, 3])
})

it('shows the newest choice, whatever answers last', async () => {
  const { list, calls, ids, choose } = open()
  list.refresh()
  choose('b')
  list.refresh()
  await calls[1]!.answer([8])
  await calls[0]!.answer([1])
  expect(ids()).toEqual([8])
  expect(calls[1]!.filter).toBe('b')
})

it('shows what comes first after another try', async () => {
  vi.useFakeTimers()
  const { list, calls, ids } = open()
  list.refresh()
  vi.advanceTimersByTime(6000)
  expect(list.state.value).toBe('error')
  list.loadMore()
  vi.useRealTimers()
  await calls[0]!.answer([1])
  expect([ids(), list.state.value]).toEqual([[1], 'more'])
  list.loadMore()
  await calls[2]!.answer([2])
  await calls[1]!.answer([1])
  expect([ids(), calls.map(({ page }) => page)]).toEqual([
    [1, 2],
    [1, 1, 2],
  ])
})

it('keeps the rows when a load fails, and asks for the same page again', async () => {
  const { list, calls, ids } = open()
  list.refresh()
  await calls[0]!.answer([1])
  list.loadMore()
  await calls[1]!.fail()
  expect([ids(), list.state.value]).toEqual([[1], 'error'])
  list.refresh()
  await calls[2]!.fail()
  // The first page of the newest choice is still owed: a second page must not join the old rows.
  list.loadMore()
  await calls[3]!.answer([5])
  expect(ids()).toEqual([5])
  expect(calls.map(({ page }) => page)).toEqual([1, 2, 1, 1])
})

it('passes over a page of which nothing is shown, and ends where the same rows come again', async () => {
  const row = (id: number, kind = 'task') => ({ id, kind })
  const pages = [
    [row(1), row(2)],
    [row(3, 'ad'), row(4, 'ad')],
    [row(5), row(6)],
  ]
  const askedPages: number[] = []
  const list = usePagedList<{ id: number }>(
    async (page) => {
      askedPages.push(page)
      return pages[Math.min(page, 3) - 1]
    },
    { hasMore: () => true, read: (answer) => (answer as (typeof pages)[0]).filter(({ kind }) => kind === 'task') },
  )
  await list.refresh()
  await list.loadMore()
  expect([askedPages, list.items.value.map(({ id }) => id), list.state.value]).toEqual([[1, 2, 3], [1, 2, 5, 6], 'more'])
  await list.loadMore()
  expect([askedPages.length, list.state.value]).toEqual([4, 'end'])
})

it('ends where a server that knows no pages sends rows without a key again', async () => {
  const rows = [{ sum: 5 }, { sum: 5 }]
  const list = usePagedList(async () => rows.map((row) => ({ ...row })), { hasMore: () => true })
  await list.refresh()
  await list.loadMore()
  expect([list.items.value, list.state.value]).toEqual([rows, 'end'])
})

it('keeps its rows when the server refuses to list them again', async () => {
  const answers: unknown[] = [{ list: [{ id: 1 }] }, undefined, undefined, { list: [] }]
  const { items, refresh, reload } = usePagedList<{ id: number }>(async () => answers.shift())
  await refresh()
  await reload()
  await refresh()
  expect(items.value).toEqual([{ id: 1 }])
  await refresh()
  expect(items.value).toEqual([])
})
