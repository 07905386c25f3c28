/** Codes in shops, their small tasks and benefits. */
export default {
  这个活动已经结束: 'This campaign is over',
  这份奖励已经领过了: 'You have had this reward',
  这家店已经关了: 'This shop has closed',
  '这个码已经过期，请顾客刷新后再扫': 'This code has run out: ask the guest for a new one',
  请先让店员核销: 'Let the staff verify your visit first',
  '先做一个小任务，再来领取': 'Do one of the small tasks first',
  没有找到这次参与: "This visit doesn't exist",
  没有找到这个活动: "This campaign doesn't exist",
  '先写一条评价，再回来完成': 'Write a review first, then come back',
  这个任务不在这里完成: 'This is done elsewhere',
  任务完成: 'Done',
  这个活动没有到店奖励: 'There is no reward in the shop for this',
  '先完成其他任务，再来领取': 'Do the other tasks first',
  '到店活动「{name}」': 'Shop campaign: {name}',
  '到店任务「{name}」': 'Shop task: {name}',
}
