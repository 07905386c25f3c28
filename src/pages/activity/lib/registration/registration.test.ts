import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import { openModel, openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { reportActivityInvite } from '@/subjects/members/invite'
import VoucherPage from '../../voucher.vue'
import { fieldsIn, ownIn, problemIn } from './form'
import { maskPhone, voucherView } from './registration'
import { useRegistrationForm } from './useRegistrationForm'

const all = { real_name: false, phone: false, remark: false }

it('asks for what the activity wants, and says what is missing', () => {
  expect(fieldsIn({ fields: [] })).toEqual(all)
  expect(fieldsIn({ fields: [{ name: 'phone', required: true }, { name: 'shoe_size' }] })).toEqual({ phone: true })
  const words = { real_name: '阿青', phone: '', remark: '' }
  expect(problemIn(all, words)).toBe('')
  expect(problemIn({ real_name: true }, { ...words, real_name: ' ' })).toBe('nameRequired')
  expect(problemIn({ remark: true }, words)).toBe('remarkRequired')
  const phones = ['', '123', '23800000003', '138000000031', ' 13800000003 ']
  expect(phones.map((phone) => problemIn({ phone: true }, { ...words, phone }))).toEqual([
    'phoneRequired',
    'phoneInvalid',
    'phoneInvalid',
    'phoneInvalid',
    '',
  ])
})

it.each([
  [() => null, 'ready'],
  [fail(404), 'missing'],
])('registers people also where the server has no form of its own', async (answer, state) => {
  platform.api({ 'GET /activity-registrations/form': answer })
  const { model } = await openModel(useRegistrationForm)
  await model.open({ id: '7' })
  expect([model.state.value, model.fields.value]).toEqual([state, all])
})

it('tells once more of the friend whose link led here, where the first try got no answer', async () => {
  saveSession('a', { id: 1 })
  const ENTRY = 'POST /activity-invite/entry'
  const tries = () => platform.requests.filter(({ path }) => ENTRY.endsWith(path)).map(({ data }) => data)
  platform.api({ [ENTRY]: fail(500), 'GET /activity-registrations/form': {} })
  const { model } = await openModel(useRegistrationForm)
  await reportActivityInvite({ inviter: '2', atype: 'marketing', id: '7' })
  await model.open({ id: '7' })
  await flushPromises()
  expect(tries()).toEqual(Array(2).fill({ inviter_user_id: 2, activity_type: 'marketing', activity_id: '7', channel: 'friend' }))
})

it('keeps a name that was changed, and takes any other from the account', async () => {
  platform.api({ 'GET /activity-registrations/form': {} })
  const nameOf = async (nickname: string, change = '') => {
    saveSession('a', { id: 1, nickname, phone: '13800000003' })
    const { model } = await openModel(useRegistrationForm)
    await model.open({ id: '7' })
    const { real_name } = model.words
    model.words.real_name = change || real_name
    await nextTick()
    return real_name
  }
  expect([await nameOf('小满'), await nameOf('满满', '林小满'), await nameOf('满满')]).toEqual(['小满', '满满', '林小满'])
})

it('lets nobody cancel what they have been to, or whose number is unknown', () => {
  expect(ownIn({ my_status: 0 })).toEqual({ isRegistered: true, id: 0, canCancel: false })
  expect(ownIn({ has_registered: 1, my_status: 2, my_registration_id: 7, can_cancel: false })).toEqual({
    isRegistered: true,
    id: 7,
    canCancel: false,
  })
  expect(ownIn({ my_status: null }).isRegistered).toBe(false)
})

it('shows a code only where it opens a door', () => {
  const voucher = { registration_id: 1, verify_code: '81234567', status: 0 }
  expect(voucherView(voucher)).toMatchObject({ isOnSite: true, code: '81234567', canCancel: true })
  expect(voucherView({ ...voucher, status: 1 })).toMatchObject({ code: '', isCancelled: true, canCancel: false })
  expect(voucherView({ ...voucher, can_cancel: false }).canCancel).toBe(false)
  const unwatched = { ...voucher, needs_verify: 0 }
  expect(voucherView(unwatched)).toMatchObject({ isOnSite: false, band: '不用核验，直接参加' })
  expect(voucherView({ ...unwatched, status: 2, checked_in: true, checked_in_at: '2020-05-05 18:00' }).band).toMatch(/已签到$/)
  expect(['123456', '13800000003'].map(maskPhone)).toEqual(['123456', '138****0003'])
})

it('takes the code from the screen once the staff at the door have read it', async () => {
  saveSession('a.b.c', { id: 1 })
  const voucher = { registration_id: 3, activity_title: '拉坯课', verify_code: '81234567', status: 0 }
  platform.api({ 'GET /activity-registrations/3/voucher': voucher })
  const url = '/pages/activity/voucher?id=3'
  await uni.navigateTo({ url })
  const page = await openPage(VoucherPage, { id: '3' })
  expect(page.text()).toContain('等你到场')
  platform.api({ 'GET /activity-registrations/3/voucher': { ...voucher, status: 2, checked_in: true, checked_in_at: '2026-05-05 18:00' } })
  uni.$emit('ws:notification', { route: url })
  await flushPromises()
  expect(page.text()).toMatch(/已签到.*这个码已经用过/)
})

it('says that there is no place left once somebody else has taken the last one', async () => {
  saveSession('a.b.c', { id: 1 })
  const form = { fields: [], show_agreement: 0 }
  platform.api({ 'GET /activity-registrations/form': form, 'POST /activity-registrations': fail(REFUSED.notNow, '名额已满，下次早点来') })
  const { model } = await openModel(useRegistrationForm)
  await model.open({ id: '7' })
  Object.assign(model.words, { real_name: '阿青', phone: '13800000003', remark: '带伞' })
  platform.api({ 'GET /activity-registrations/form': { ...form, block_reason: '名额已满' } })
  await model.submit()
  await flushPromises()
  expect([model.blocked.value, model.words.remark]).toEqual(['名额已满', '带伞'])
})

it('shows how a registration stands now where the shop was quicker than its cancellation', async () => {
  const answer = (status: number) => ({
    'GET /activity-registrations/form': { has_registered: 1, my_status: status, my_registration_id: 7 },
  })
  platform.api({ ...answer(1), 'POST /activity-registrations/7/cancel': fail(REFUSED.notNow, '已经签到，不能取消') })
  platform.answers('showModal', { confirm: true })
  const { model } = await openModel(useRegistrationForm)
  await model.open({ id: '7' })
  platform.api(answer(2))
  await model.cancel()
  await flushPromises()
  expect(model.form.value?.my_status).toBe(2)
})
