import { beforeEach, describe, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { requestClient } from '@/utils/request'
import { fetchPageConfig, loadPageConfig, type PageConfig } from '.'

const MINUTE = 60 * 1000
const layout = (version_no?: number): PageConfig => ({ modules: [{ module_code: 'feed' }], version_no })

vi.mock('@/utils/after-paint', () => ({ afterPaint: (step: () => void) => step() }))

/** The layouts that the server publishes, one for each call. */
let published: unknown[]
const fetched = vi.spyOn(requestClient, 'request')

function cache(age: number, version_no?: number) {
  platform.storage.set('page_config_home', { data: layout(version_no), ts: Date.now() - age * MINUTE, version_no })
}
const serverVersion = (version_no: unknown) => platform.api({ 'GET /page-config/home/version': { version_no } })

beforeEach(() => {
  published = [layout(8)]
  fetched.mockImplementation(async () => (published.length > 1 ? published.shift() : published[0]))
})

describe('a kept layout', () => {
  it.each([
    { name: 'of the published version', age: 29, kept: 7, server: 7, first: 7, later: [] },
    { name: 'of an older version', age: 29, kept: 7, server: 8, first: 7, later: [8] },
    { name: 'while no version is known', age: 29, kept: 7, server: 'x', first: 7, later: [] },
    { name: 'without a version', age: 29, kept: undefined, server: 7, first: undefined, later: [8] },
    { name: 'that is too old', age: 31, kept: 7, server: 7, first: 8, later: [8] },
  ])('$name', async ({ age, kept: keptVersion, server, first, later }) => {
    cache(age, keptVersion)
    serverVersion(server)
    const onUpdate = vi.fn()
    expect((await loadPageConfig('home', { onUpdate }))?.version_no).toBe(first)
    await vi.waitFor(() => expect(onUpdate.mock.calls.map(([config]) => config.version_no)).toEqual(later))
    expect(fetched).toHaveBeenCalledTimes(later.length)
  })

  it('gives way to a newer one when the page can wait', async () => {
    cache(1, 7)
    serverVersion(8)
    expect(await loadPageConfig('home', { waitForVersionCheck: true })).toEqual(layout(8))
    expect(platform.storage.get('page_config_home')).toMatchObject({ version_no: 8 })
  })
})

it('asks once for pages that load at the same time', async () => {
  const [one, other] = await Promise.all([loadPageConfig(), loadPageConfig(' home ')])
  expect([one, other]).toEqual([layout(8), layout(8)])
  expect(fetched).toHaveBeenCalledTimes(1)
})

it('gives nothing when the server fails, answers nonsense or not at all', async () => {
  vi.useFakeTimers()
  published = [{ modules: [{ module_code: ' ' }] }, { code: 500 }, null]
  for (const count = published.length; fetched.mock.calls.length < count;) expect(await loadPageConfig()).toBeUndefined()
  fetched.mockRejectedValueOnce(new Error('offline'))
  expect(await fetchPageConfig('home')).toBeUndefined()
  fetched.mockReturnValueOnce(new Promise(() => {}))
  const waiting = loadPageConfig()
  await vi.advanceTimersByTimeAsync(8000)
  expect(await waiting).toBeUndefined()
  expect(platform.storage.size).toBe(0)
  vi.useRealTimers()
})

describe('a preview link', () => {
  const open = (address: string) => window.history.replaceState({}, '', address)
  const draft = 'GET /page-config/home/draft-preview?version_id=12&token=a%2Bb'

  it('shows the draft, which is never kept', async () => {
    open('/?preview=1&version=12&token=a%2Bb')
    platform.api({ [draft]: layout(12) })
    const onUpdate = vi.fn()
    expect(await loadPageConfig('home', { onUpdate })).toEqual(layout(12))
    expect(onUpdate).toHaveBeenCalledTimes(1)
    expect(platform.storage.size).toBe(0)
  })

  it('that expired says so once and shows what is published', async () => {
    open('/#/pages/home/index?preview=1&version=12')
    await loadPageConfig()
    expect(await loadPageConfig()).toEqual(layout(8))
    expect(document.querySelectorAll('#page-config-preview-fallback')).toHaveLength(1)
    open('/?preview=1&page=task')
    document.body.innerHTML = ''
    await loadPageConfig()
    expect(document.body.textContent).toBe('')
    open('/')
  })
})
