import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { ACCOUNT_REFUSED } from '@/api/codes/account'
import { useSecurity } from './useSecurity'

const toasts = () => platform.calls('showToast').map(({ title }) => title)

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  platform.answers('login', { appleInfo: { identityToken: 'id' } })
})

it('moves an Apple account here from an account that nobody would miss, and asks once', async () => {
  const owner = { conflict_label: '阿蓝', conflict_phone: '', can_transfer: true }
  platform.api({
    'POST /user/bind-apple': fail(ACCOUNT_REFUSED.taken, '该Apple已绑定其他账号', 200, owner),
    'POST /user/apple-transfer': {},
  })
  platform.answers('showModal', { confirm: true })
  const { model } = await openModel(useSecurity)
  await model.toggleApple()
  expect(platform.calls('showModal')[0].content).toBe('该 Apple 已绑定账号「阿蓝」，该账号无历史数据。是否把 Apple 转移到当前账号？')
  expect([model.state.hasApple, toasts()]).toEqual([true, ['Apple 已转移到当前账号']])
})

it('leaves an Apple account with data where it is, however the server writes its no', async () => {
  platform.api({ 'POST /user/bind-apple': fail(ACCOUNT_REFUSED.taken, '该Apple已绑定其他账号', 200, { can_transfer: '0' }) })
  const { model } = await openModel(useSecurity)
  await model.toggleApple()
  expect([platform.calls('showModal')[0].showCancel, model.state.hasApple]).toEqual([false, false])
})

it('says why an Apple account was not bound', async () => {
  platform.api({ 'POST /user/bind-apple': fail(REFUSED.badEntry, '授权已失效，请重新授权') })
  const { model } = await openModel(useSecurity)
  await model.toggleApple()
  expect([model.state.hasApple, toasts()]).toEqual([false, ['授权已失效，请重新授权']])
})
