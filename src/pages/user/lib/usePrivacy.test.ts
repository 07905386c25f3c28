/*
 * Checks the privacy switches and the deletion of an account, with `userApi` spied on or the
 * platform answering by route. The deletion tests type digits first and then confirm, because
 * confirming with fewer than four sends nothing. After that they differ in how the server answers:
 * a refusal, a lost answer, a plain success or an empty one.
 */
import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { ACCOUNT_REFUSED } from '@/api/codes/account'
import { userApi } from '@/api/modules/user'
import { saveSession } from '@/utils/auth'
import { PRIVACY_SETTINGS_KEY } from '@/utils/request'
import { useAccountDeletion } from './useAccountDeletion'
import { usePrivacy } from './usePrivacy'

it('shows all five switches, also after a withdrawal left only one', () => {
  // Recommendation is the one switch that is off by default, so the fifth `true` comes from
  // storage and the other four from the defaults.
  uni.setStorageSync(PRIVACY_SETTINGS_KEY, [{ label: '个性化推荐', labelKey: 'privacyPage.recommendLabel', enabled: true }])
  const { switches, flip } = usePrivacy()
  expect(switches.map(({ enabled }) => enabled)).toEqual([true, true, true, true, true])
  flip(switches[4]!, false)
  // A second call builds its rows anew from storage, so this shows that the flip was written and
  // not just held in memory.
  expect(usePrivacy().switches.at(-1)!.enabled).toBe(false)
})

it('keeps the question open for wrong digits, and sends nothing for too few', async () => {
  const remove = vi
    .spyOn(userApi, 'deleteAccount')
    .mockRejectedValue({ bizCode: ACCOUNT_REFUSED.phoneDiffers, message: '请求失败', isWordless: true })
  const { check, busy, typeDigits, confirmDeletion } = useAccountDeletion()
  check.visible = true
  // Letters and spaces are dropped, which leaves `12`: two digits, too few to send.
  typeDigits('1a 2')
  await confirmDeletion()
  expect([remove.mock.calls.length, check.value]).toEqual([0, '12'])
  // The fifth digit is cut off, so `1234` is what is sent.
  typeDigits('12345')
  await confirmDeletion()
  expect(remove).toHaveBeenCalledWith(expect.objectContaining({ phone_tail: '1234' }))
  expect([check.visible, busy.value, check.error]).toEqual([true, false, expect.stringContaining('手机号')])
})

it('shows a request whose answer got lost', async () => {
  saveSession('token', {})
  // With the outcome in doubt, the status route decides: it reports a pending request, and its
  // date is shown.
  vi.spyOn(userApi, 'deleteAccount').mockRejectedValue({ isInDoubt: true })
  platform.api({ 'GET /user/account/delete/status': { pending: true, expected_complete_date: '2026-06-01' } })
  const { endsOn, typeDigits, confirmDeletion } = useAccountDeletion()
  typeDigits('1234')
  await confirmDeletion()
  expect(endsOn.value).toBe('2026-06-01')
})

// Cancelling fails with a 500 in each row, so the words depend on the status alone. Only an
// explicit `false` counts as kept; an unreadable status is treated like one that is still pending.
it.each([
  [false, '已撤回注销申请'],
  [true, '没能撤回，请联系客服'],
  [undefined, '没能撤回，请联系客服'],
])('says that the account is kept only where the server says so, after an answer got lost: %s', async (pending, words) => {
  saveSession('token', {})
  vi.spyOn(userApi, 'deleteAccount').mockResolvedValue({} as never)
  platform.api({
    'POST /user/account/delete/cancel': fail(500, '', 500),
    'GET /user/account/delete/status': pending === undefined ? fail(500, '', 500) : { pending },
  })
  platform.answers('showModal', { confirm: false, cancel: true })
  const { typeDigits, confirmDeletion } = useAccountDeletion()
  typeDigits('1234')
  await confirmDeletion()
  expect(platform.calls('showToast').at(-1)!.title).toBe(words)
})

// The number and the date are found at the top level or under `data`; without them a general
// sentence takes their place.
it.each([
  [{ request_no: 'D7', expected_complete_date: '2026-06-01' }, '编号 D7，将在 2026-06-01 完成。'],
  [{ data: { request_no: 'D7', expected_complete_date: '2026-06-01' } }, '编号 D7，将在 2026-06-01 完成。'],
  [null, '提交后还可以撤回'],
])('says goodbye, whatever the server tells of the request: %j', async (answer, words) => {
  vi.spyOn(userApi, 'deleteAccount').mockResolvedValue(answer as never)
  const { typeDigits, confirmDeletion } = useAccountDeletion()
  typeDigits('1234')
  await confirmDeletion()
  expect(platform.calls('showModal')[0].content).toBe(`${words}\n点「知道了」会退出登录。`)
})
