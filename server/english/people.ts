/** Friends: whom members invited and what came of it. */
export default {
  好友完成第一个任务: "A friend's first task",
  好友完成第一次兑换: "A friend's first exchange",
  等待首次兑换: 'First exchange to come',
  '已兑换，过了退货期到账': 'Exchanged. Your eggs come once it can no longer be returned',
  等待首个任务: 'First task to come',
}
