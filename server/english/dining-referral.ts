/** Friends invited to a restaurant, and visits to pop-up stores. */
export default {
  冻结中: 'Frozen',
  可提现: 'Available',
  已提现: 'Withdrawn',
  已作废: 'Void',
  转人工: 'Being checked',
  小票识别: 'Receipt',
  到店核销: 'Code used in the store',
  '提现还没有开放，佣金会一直留在账户里': "Withdrawals aren't open yet. Your commission stays in your account",
  没有找到这个邀请码: "This invite code doesn't exist",
  这家店没有邀请返佣: "This shop pays no commission for friends",
  没有等待处理的佣金: 'No commission is waiting',
}
