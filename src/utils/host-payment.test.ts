import { expect, it, vi } from 'vitest'
import { isPayChannelEnabled, payAtHost, paymentScene, toPayFailure, withPayTimeout } from './host-payment'

it.each([
  [{ errMsg: 'requestPayment:fail Cancel' }, { canceled: true, failed: false, errMsg: '已取消支付' }],
  [{ errCode: -2 }, { canceled: true, errMsg: '已取消支付' }],
  [{ code: '-2' }, { canceled: false, failed: true, errMsg: '支付失败' }],
  [{ errMsg: 'requestPayment:fail not supported' }, { failed: true, errMsg: '支付失败' }],
  [new Error('支付服务未开通'), { failed: true, errMsg: '支付服务未开通' }],
  [undefined, { failed: true, errMsg: '支付失败' }],
])('reads how a payment ended from %o', (error, outcome) => {
  expect(toPayFailure(error)).toMatchObject({ success: false, ...outcome })
})

it('offers every channel but those switched off, and waits a minute', async () => {
  expect(['alipay', 'wechat', 'mixed', '', 'toString'].map(isPayChannelEnabled)).toEqual([false, true, true, true, true])
  vi.useFakeTimers()
  const late = withPayTimeout(new Promise(() => {}))
  await vi.advanceTimersByTimeAsync(60000)
  expect(await late).toEqual({ success: false, timeout: true, errMsg: '支付超时，请重试' })
  await expect(withPayTimeout(Promise.reject(new Error('no')))).rejects.toThrow('no')
  vi.useRealTimers()
})

it('opens the payment of the app that it runs in', async () => {
  const order = { appid: 'a', timeStamp: 1, nonceStr: 'n', package: 'prepay_id=p1', paySign: 's' }
  const requestPayment = vi.fn(({ success }: { success: (result: object) => void }) => success({}))
  Object.assign(uni, { requestPayment })
  await payAtHost(order)
  vi.stubGlobal('plus', { payment: {} })
  await payAtHost(order)
  expect(await paymentScene()).toEqual({ trade_type: 'APP', scene: 'app', wx_code: '' })
  vi.unstubAllGlobals()
  expect(requestPayment.mock.calls.flat()).toMatchObject([
    { package: 'prepay_id=p1', timeStamp: '1' },
    { orderInfo: { appid: 'a', prepayid: 'p1', noncestr: 'n', timestamp: '1', sign: 's' } },
  ])
})
