/*
 * Tests useLanding with a made-up loader in place of the server: when it asks at all, with which
 * ids, what it keeps after a failure and which words explain it.
 */
import { expect, it, vi } from 'vitest'
import { t } from '@/utils/i18n'
import './texts'
import { useLanding } from './useLanding'

const words = { log: '加载失败:', refused: 'scanPage.loadFailed', failed: 'scanPage.network' } as const

it('asks only for a code that says enough, and keeps what it has when the next load fails', async () => {
  const load = vi.fn().mockResolvedValue({ code: 0, data: { name: '窗边' } })
  const page = useLanding('table', load, { ...words, needs: 2 })
  expect(page.scan({ tableId: '8' })).toBe(false)
  expect(load).not.toHaveBeenCalled()

  // The storeId 4 from the address goes before the 3 in the scene, so the loader gets '8' and '4'.
  expect(page.scan({ scene: 'table_8_store_3', storeId: '4' })).toBe(true)
  await vi.waitFor(() => expect(page.data.value).toEqual({ name: '窗边' }))
  expect(load).toHaveBeenCalledWith('8', '4')

  load.mockResolvedValue({ code: 404, msg: '没有了' })
  await page.reload()
  expect([page.data.value, page.problem.value]).toEqual([{ name: '窗边' }, '没有了'])
})

// Success is the number 0 alone: the string '0' counts as a refusal, even with data beside it. A
// loader that throws gives the words for no connection instead.
it.each([
  ['a code in words', { code: '0', data: {} }, 'refused'],
  ['no connection', new Error('request:fail'), 'failed'],
] as const)('says why nothing came: %s', async (_, answer, reason) => {
  const load = async () => {
    if (answer instanceof Error) throw answer
    return answer as never
  }
  const page = useLanding('brand', load, words)
  page.scan({ brandId: '1' })
  await vi.waitFor(() => expect(page.problem.value).toBe(t(words[reason])))
  expect(page.isLoading.value).toBe(false)
})
