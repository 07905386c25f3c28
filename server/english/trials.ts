/** Finding something to try. */
export default {
  附近领: 'Nearby',
  '同一件东西每人申请一次，每个电话和地址只寄一份':
    'One application for each thing and member, and one parcel for each phone number and address',
  '审核没有通过，付过的金蛋和现金都会退回': 'If you are not chosen, your gold eggs and money come back',
  '收到后用 {days} 天，再写一份试用报告': 'Use it for {days} {days:day|days}, then write a report',
  '报告通过后送 {reward} 枚金蛋': 'An accepted report brings {reward} gold {reward:egg|eggs}',
  申请试用: 'Trial application',
  选好收货地址: 'Choose an address',
  审核通过: 'Get approved',
  结果会在消息里告诉你: 'A message tells you the result',
  收到商品: 'Receive it',
  '包裹走到哪里，在“我的试用”里看': 'My trials shows where the parcel is',
  提交报告: 'Write the report',
  '好的不好的都可以写，配上照片': 'Good or bad, and with photos',
  试用完成: 'Done',
  '{reward} 枚金蛋到账': '{reward} gold {reward:egg|eggs} for you',
}
