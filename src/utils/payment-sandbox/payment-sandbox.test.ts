import { beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { installPaymentSandbox } from '.'

const order = { package: 'prepay_id=a1' } as unknown as UniNamespace.RequestPaymentOptions
beforeEach(installPaymentSandbox)

it.each([
  ['paid', 'paid', 'requestPayment:ok'],
  ['failed', 'failed', 'requestPayment:fail declined'],
  ['cancelled', 'cancelled', 'requestPayment:fail cancel'],
  ['paid', 'failed', 'requestPayment:fail declined'],
])('hands on "%s", and believes the provider, who says "%s"', async (chosen, status, errMsg) => {
  if (chosen === 'cancelled') platform.fails('showActionSheet', 'cancel')
  else platform.answers('showActionSheet', { tapIndex: chosen === 'paid' ? 0 : 1 })
  platform.api({ 'POST /dev/sandbox-pay': { status } })
  const onAnswer = vi.fn()
  await new Promise<void>((resolve) => uni.requestPayment({ ...order, success: onAnswer, fail: onAnswer, complete: () => resolve() }))
  expect(onAnswer).toHaveBeenCalledWith({ errMsg })
  expect(platform.requests[0]!.data).toEqual({ payment_no: 'a1', result: chosen })
})
