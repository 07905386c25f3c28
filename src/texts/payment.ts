import { defineTexts } from '@/utils/i18n'

defineTexts({
  payment: {
    cancelled: ['已取消支付', 'Payment cancelled'],
    failed: ['支付失败', 'The payment failed'],
    timeout: ['支付超时，请重试', 'The payment took too long, please try again'],
  },
  virtualPayment: {
    incomplete: ['虚拟支付参数缺失', 'The payment order is incomplete'],
    hostTooOld: ['当前微信版本过低，请升级微信后重试', 'This version of WeChat is too old. Update it and try again'],
    failed: ['虚拟支付失败', 'The payment failed'],
  },
  walletPage: {
    processing: ['处理中', 'One moment'],
    payIncomplete: ['支付没有完成', 'The payment was not completed'],
  },
  paymentSandbox: {
    title: ['沙盒支付：不会产生真实扣款', 'Sandbox payment: no money moves'],
    paid: ['支付成功', 'Pay'],
    failed: ['支付失败', 'Let it fail'],
  },
})
