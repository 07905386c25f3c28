/** Tables and rooms that guests use by the hour. */
export default {
  台球: 'Billiards',
  棋牌桌游: 'Board games',
  微信支付: 'WeChat Pay',

  场地使用送的金蛋: 'Gold eggs for your visit',
  场地已结账: 'Your session is paid',
  '「{name}」已在店里结账。': '"{name}" was paid at the counter.',
  场地订单已取消: 'Your session was cancelled',
  '「{name}」的这一场取消了，不收费。': 'Your session at "{name}" was cancelled. It costs nothing.',

  请选择场地类型: 'Choose a type of venue',
  请填写每小时的价格: 'Enter the price for an hour',
  每小时的价格太高了: 'That price for an hour is too high',
  没有找到这个场地: "This venue doesn't exist",
  '上一场还没有付款，付完再开始': "Your last session isn't paid yet. Pay for it, then start again",
  '你在别处还有一场没结束，先去结束': 'You have a session running elsewhere. End it first',
  这个场地暂时不开放: 'This venue is closed for now',
  '这里刚刚有人在用了，换一个吧': 'Somebody has just sat down here. Choose another one',
  这一场已经取消了: 'This session was cancelled',
  这一场已经结束了: 'This session is over',
  这要请店里的人来做: 'Please ask the staff to do this',
  '先结束使用，再付款': 'End your session first, then pay',
}
