import { expect, it, vi } from 'vitest'
import { isXpaySupported, requestVirtualPayment } from '.'

const order = { sign_data: '{}', pay_sig: 'a', signature: 'b' }
const host = (
  SDKVersion: string,
  pays: (options: { success: () => void; fail: (error: object) => void }) => void = ({ success }) => success(),
) => Object.assign(uni, { getAppBaseInfo: () => ({ SDKVersion }), canIUse: () => false, requestVirtualPayment: vi.fn(pays) })

it.each([
  ['2.19.2', true],
  ['2.20', true],
  ['2.19.1', false],
  ['2', false],
  ['', false],
])('base library %s: %s', (version, supported) => {
  host(version)
  expect(isXpaySupported()).toBe(supported)
})

it('tells how a payment went', async () => {
  host('3.0.0')
  expect(await requestVirtualPayment(order)).toEqual({ success: true })
  expect(uni.requestVirtualPayment).toHaveBeenCalledWith(
    expect.objectContaining({ signData: '{}', paySig: 'a', signature: 'b', mode: 'short_series_goods' }),
  )
  expect(await requestVirtualPayment({ ...order, pay_sig: '' })).toEqual({ success: false, errMsg: '虚拟支付参数缺失' })
  host('3.0.0', ({ fail }) => fail({ errCode: -2, errMsg: 'requestVirtualPayment:fail cancel' }))
  expect(await requestVirtualPayment(order)).toMatchObject({ success: false, canceled: true })
  host('2.1.0')
  expect(await requestVirtualPayment(order)).toEqual({ success: false, errMsg: '当前微信版本过低，请升级微信后重试' })
  expect(uni.requestVirtualPayment).not.toHaveBeenCalled()
})
