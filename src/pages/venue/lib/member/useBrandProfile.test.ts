import { expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { tellChange } from '@/utils/request/changes'
import { useBrandProfile } from './useBrandProfile'

it('shows the stored value to whoever comes back as a member', async () => {
  saveSession('token', {})
  const member = { is_member: 0 }
  platform.api({
    'GET /brand/detail': { id: 7, name: '一盏茶社' },
    'GET /brand/member-center': () => ({ member }),
    'GET /stored-value/account': { available_amount: 0 },
    'GET /stored-value/transactions': [],
    'GET /staff/brand/profile': {},
    'GET /user/info': {},
  })
  const { page, model: profile } = await openModel(() => useBrandProfile(() => ({ brand_id: 7, homepage_id: 0 })))
  await profile.load()
  expect(profile.value.value).toBeUndefined()
  await callHook(page, 'hide')
  member.is_member = 1
  tellChange()
  await callHook(page, 'show')
  await vi.waitFor(() => expect(profile.value.value).toEqual({ balance: '0', toppedUpAt: '' }))
})
