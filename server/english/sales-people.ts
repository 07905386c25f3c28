/** What salespeople earn by their customers. */
export default {
  在门店工作的人才能推广: 'Only people who work in a store can sell',
  客户下单: 'Orders of your customers',
  订单提成: 'Order commission',
  新客奖励: 'New customer bonus',
  邀请奖励: 'Invitation bonus',
  提现: 'Withdrawal',
  待结算: 'Pending',
  已结算: 'Settled',
  处理中: 'Being processed',
  已到账: 'Arrived',
  订单已退: 'Order returned',
  '没有通过，已退回': 'Not approved, money returned',
}
