/*
 * Runs the application for distributors through one life: never applied, held back by the form,
 * refused by the server, sent, then rejected. One model is used throughout, so each step starts
 * from the status and form the last one left. Answers of the platform are swapped between the
 * steps, and `sent` gathers the body of each application that went out.
 */
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useDistributorApplication } from './useDistributorApplication'

const toasts = () => platform.calls('showToast').map(({ title }) => title)

it('takes an application that is complete, and keeps what was typed when it is refused', async () => {
  saveSession('a', {})
  const sent: unknown[] = []
  const answerWith = (answer: unknown) =>
    platform.api({
      'POST /distribution/apply': ({ data }: { data?: unknown }) => {
        sent.push(data)
        return answer as never
      },
    })
  const { model } = await openModel(useDistributorApplication)
  // Whoever never applied has an answer, not a failure.
  for (const answer of [fail(20009, '还没有申请记录'), { status: '', reject_reason: '' }]) {
    platform.api({ 'GET /distribution/application-status': answer })
    await model.open()
    expect([model.state.value, model.status.value, toasts()]).toEqual(['ready', '', []])
  }

  answerWith(fail(400, '没有这个邀请码'))
  Object.assign(model.form, { real_name: '林小满', phone: '23800000001', wechat: 'xiaoman' })
  // Three tries send nothing: the terms aren't agreed to, the phone begins with 2, the name is one
  // space. Only the second shows a toast, as `submit` returns silently while `isComplete` is
  // false.
  await model.submit()
  model.isAgreed.value = true
  await model.submit()
  Object.assign(model.form, { phone: '13800000001', real_name: ' ' })
  await model.submit()
  expect([sent, toasts().at(-1)]).toEqual([[], '手机号是 1 开头的 11 位数字'])

  model.form.real_name = '林小满'
  await model.submit()
  expect([model.status.value, model.form.real_name, toasts().at(-1)]).toEqual(['', '林小满', '没有这个邀请码'])
  answerWith({ data: { status: 'pending' } })
  await model.submit()
  expect(model.status.value).toBe('pending')
  expect(sent.at(-1)).toEqual({ real_name: '林小满', phone: '13800000001', wechat: 'xiaoman', reason: '', invite_code: '' })
  // Nobody is asked to apply twice because an answer doesn't say where the application stands.
  platform.api({ 'GET /distribution/application-status': fail(20009, '暂时查不到') })
  await model.open()
  // The loader returns the record it holds when an answer has no status, so the `pending` set by
  // `submit` isn't overwritten.
  expect(model.status.value).toBe('pending')

  platform.api({ 'GET /distribution/application-status': { status: 'rejected', reject_reason: '微信号不对' } })
  await model.open()
  expect([model.status.value, model.reason.value]).toEqual(['rejected', '微信号不对'])
  model.applyAgain()
  expect(model.status.value).toBe('')
})
