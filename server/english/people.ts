/** Friends: whom members invited and what came of it. */
export default {
  好友完成第一个任务: "A friend's first task",
  好友完成第一次兑换: "A friend's first exchange",
  等待首次兑换: 'First exchange to come',
  等退货期结束: 'Return period running',
  等待首个平台任务: 'First platform task to come',
  奖励下个月到: 'Reward comes next month',
}
