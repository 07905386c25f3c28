/*
 * Plays a purchase whose answer is lost to a 504, clears the cache and buys again. Both requests
 * must carry the same data, while an ordinary stored entry must be gone.
 */
import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { userApi } from '@/api/modules/user'
import * as dialogs from '@/utils/dialog'
import { requestKeys } from '@/utils/request-key'
import { useCacheClear } from './storage'

it('clears what was kept, and yet nothing is paid for twice that the server has not answered', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(dialogs, 'confirmDialog').mockResolvedValue(true)
  platform.storage.set('invite_code', 'x')
  platform.api({ 'POST /user/buy-vip': fail(504, '', 504) })
  // Each purchase makes its own requestKeys, so the caller hands nothing from the first to the
  // second.
  const buy = () => userApi.buyVip(requestKeys()({ type: 'month', pay_method: 'integral' })).catch(() => {})
  await buy()
  await useCacheClear('settings.cacheClearContent').clear()
  await buy()
  const [first, second] = platform.requests.map(({ data }) => data)
  expect([second, platform.storage.has('invite_code')]).toEqual([first, false])
})
