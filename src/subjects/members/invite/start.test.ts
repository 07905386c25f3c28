import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { useUserStore } from '@/stores/user'
import { appLaunch, appShow } from '@/utils/app-hooks'
import { clearSession, saveSession } from '@/utils/auth'
import { getStoredInviteCode } from '@/subjects/members/invite'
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
  expect([getStoredInviteCode(), sent('/distribution/track')]).toEqual(['EGG', [{ type: 'visit', invite_code: 'EGG', kept_code: 'EGG' }]])
  await open({ sales_key: 'second' })
  expect(platform.storage.get('sales_key')).toBe('first')

  platform.api({ 'POST /salesperson/scan': fail(502, '', 502) })
  saveSession('a', {})
  await flushPromises()
  expect(platform.storage.get('sales_key')).toBe('first')
  // The login had run out, which the app learns with the next page.
  platform.api({ 'POST /salesperson/scan': { is_known: true, is_member: false } })
  await open({})
  expect(platform.storage.get('sales_key')).toBe('first')
  platform.api({ 'POST /salesperson/scan': fail(404, '没有这位店员') })
  await open({})
  expect(platform.storage.has('sales_key')).toBe(false)
  expect(new Set(sent('/salesperson/scan').map((body) => (body as { key: string }).key))).toEqual(new Set(['old', 'first']))
})

it('makes room for the next friend or salesperson only where the server refuses the first', async () => {
  clearSession()
  const answer = (visit: unknown, scan: unknown) => platform.api({ 'POST /distribution/track': visit, 'POST /salesperson/scan': scan })
  const keptCodes = () => [getStoredInviteCode(), platform.storage.get('sales_key')]
  answer(fail(502, '', 502), fail(502, '', 502))
  await open({ invite_code: 'EG002', sales_key: 'long' })
  await open({ invite_code: 'EGG002', sales_key: 'next' })
  expect(keptCodes()).toEqual(['EG002', 'long'])

  answer({ is_kept_known: false }, ({ data }: { data: { key: string } }) => (data.key === 'long' ? fail(400, '太长') : { is_known: true }))
  await open({ invite_code: 'EGG003', sales_key: 'last' })
  expect(keptCodes()).toEqual(['EGG003', 'last'])

  // It has brought somebody: the next one on this phone came by no invitation, also when the address is opened again.
  platform.api({ 'GET /user/profile': { id: 12 } })
  await useUserStore().login({ token: 'a.b.c', user_info: { id: 12 }, is_new_user: true })
  await open({ invite_code: 'EGG003' })
  expect(getStoredInviteCode()).toBe('')
})

it('keeps the code of a friend that is scanned in the app', async () => {
  clearSession()
  platform.storage.delete('invite_code')
  platform.api({ 'POST /distribution/track': {} })
  appLaunch.run()
  uni.$emit('link:scanned', { invite_code: 'EGG004' })
  expect(getStoredInviteCode()).toBe('EGG004')
})
