import { expect, it, vi } from 'vitest'
import { diningReferralApi } from '@/api/modules/dining-referral'
import { clearSession, saveSession } from '@/utils/auth'
import { writeStorageSafe } from '@/utils/storage'
import { NO_ACCOUNT, readAccount } from './account'
import { useInvitation } from './useInvitation'
import '@/start/later/dining-inviter'

it('binds a friend once they are logged in, and never again on this page', async () => {
  const bind = vi.spyOn(diningReferralApi, 'bindInviter').mockRejectedValue(new Error('断了'))
  const account = vi.spyOn(diningReferralApi, 'getReferralAccount').mockRejectedValue(new Error('断了'))
  vi.spyOn(diningReferralApi, 'getReferralInvitees').mockResolvedValue({ list: [], total: 0, has_more: false })
  writeStorageSafe('invite_code', 'EGG002')
  const page = useInvitation()
  page.open({ invite_code: 'EGG002', merchant_id: '13x', brand_id: 'x' })
  await page.load()
  expect([bind, account].map(({ mock }) => mock.calls.length)).toEqual([0, 0])

  saveSession('a.b.c', { invite_code: 'MINE' })
  await page.load()
  await page.load()
  expect(bind.mock.calls).toEqual([[{ invite_code: 'EGG002', merchant_id: 13, brand_id: 0, homepage_id: 0, channel: 'miniprogram' }]])
  expect(page.account.value).toBe(NO_ACCOUNT)
  expect(page.code.value).toBe('MINE')
})

it('binds a friend who looks at the restaurants first and logs in there, however much later', async () => {
  vi.useFakeTimers()
  clearSession()
  const bind = vi.spyOn(diningReferralApi, 'bindInviter').mockResolvedValue({ bound: true, changed: true })
  const page = useInvitation()
  page.open({ invite_code: 'EGG002', merchant_id: '13' })
  await page.load()
  useInvitation().open({ invite_code: 'EGG003', merchant_id: '7' })
  await vi.advanceTimersByTimeAsync(2 * 86_400_000)
  saveSession('a.b.c', {})
  await vi.advanceTimersByTimeAsync(5000)
  const invitations = [[{ invite_code: 'EGG002', merchant_id: 13 }], [{ invite_code: 'EGG003', merchant_id: 7 }]]
  expect(bind.mock.calls).toMatchObject(invitations)
  await page.load()
  expect(bind).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})

it('greets as invited only whom somebody else has invited', async () => {
  saveSession('a.b.c', {})
  vi.spyOn(diningReferralApi, 'bindInviter').mockResolvedValue({ bound: false, changed: false })
  vi.spyOn(diningReferralApi, 'getReferralAccount').mockResolvedValue({ invite_code: 'MINE' } as never)
  vi.spyOn(diningReferralApi, 'getReferralInvitees').mockResolvedValue({ list: [], total: 0, has_more: false })
  for (const invite_code of ['mine', 'EGG002']) {
    const page = useInvitation()
    page.open({ invite_code, merchant_id: '13' })
    await page.load()
    expect(page.isInvited.value).toBe(invite_code === 'EGG002')
  }
})

it('shows the usual rate where the answer has none, and no caps', () => {
  expect(readAccount({ data: { available: '12.5', rule: { rate: 0 } } } as never)).toMatchObject({
    available: 12.5,
    frozen: 0,
    rule: { rate: 5, max_single: 0, freeze_days: 0, trigger: 'first_order' },
  })
})
