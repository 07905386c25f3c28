/*
 * Checks that a first payment password is refused while the real name is unverified, and that save
 * asks the server again once it has been approved, without the page being reopened.
 */
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { usePayPassword } from './usePayPassword'

it('takes a first password as soon as the real name is approved, also while the page is open', async () => {
  saveSession('token', { id: 1 })
  platform.api({ 'GET /user/security-info': { real_name_verified: false }, 'POST /user/pay-password/set': {} })
  const { model } = await openModel(usePayPassword)
  await model.loadState()
  Object.assign(model.form, { password: '246810', confirmPassword: '246810' })
  const isSent = () => platform.requests.some(({ path }) => path === '/user/pay-password/set')
  await model.save()
  expect(isSent()).toBe(false)

  platform.api({ 'GET /user/security-info': { real_name_verified: true }, 'POST /user/pay-password/set': {} })
  // Not awaited, because after saving the page waits before going back; the request is all that
  // matters here.
  void model.save()
  await expect.poll(isSent).toBe(true)
})
