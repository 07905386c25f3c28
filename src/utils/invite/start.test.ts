import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { appShow } from '@/utils/app-hooks'
import { clearSession, saveSession } from '@/utils/auth'
import { getStoredInviteCode } from '@/utils/invite'
import '@/start/invite'

const open = async (query: object) => {
  appShow.run({ query })
  await flushPromises()
}
const sent = (path: string) => platform.requests.filter((request) => request.path === path).map(({ data }) => data)

it("keeps a friend's code and the first salesperson until somebody logs in", async () => {
  clearSession()
  platform.api({ 'POST /distribution/track': {}, 'POST /salesperson/scan': { is_known: false } })
  await open({ sales_key: 'old' })
  expect(platform.storage.has('sales_key')).toBe(false)
  platform.api({ 'POST /salesperson/scan': { is_known: true } })
  await open({ invite_code: 'EGG', sales_key: 'first' })
  await open({ invite_code: 'EGG', sales_key: 'first' })
  expect([getStoredInviteCode(), sent('/distribution/track')]).toEqual(['EGG', [{ type: 'visit', invite_code: 'EGG' }]])
  await open({ sales_key: 'second' })
  expect(platform.storage.get('sales_key')).toBe('first')

  platform.api({ 'POST /salesperson/scan': fail(502, '', 502) })
  saveSession('a', {})
  await flushPromises()
  expect(platform.storage.get('sales_key')).toBe('first')
  platform.api({ 'POST /salesperson/scan': fail(404, '没有这位店员') })
  await open({})
  expect(platform.storage.has('sales_key')).toBe(false)
  expect(new Set(sent('/salesperson/scan').map((body) => (body as { key: string }).key))).toEqual(new Set(['old', 'first']))
})
