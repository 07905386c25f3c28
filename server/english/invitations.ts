/** What distributors pass on to friends. */
export default {
  素材不存在: 'This material is gone',
  '每天签到，攒一枚是一枚': 'Check in daily, every egg counts',
  适合早上发: 'Good for a morning post',
  '我每天打开签个到，金蛋就多几枚，攒着换东西。一起来？':
    'I check in every day, get a few gold eggs and save them up for something nice. Want to join?',
  周末去河边走走: 'Walk by the river this weekend',
  配一张自己拍的照片更好: 'Even better with a photo of your own',
  '这个周末照着一条城市漫步的路线走走，路上还能捡金蛋。': 'This weekend I follow a city walk, and pick up gold eggs on the way.',
  等车时玩一局: 'A round while you wait for the bus',
  适合发给一起玩游戏的朋友: 'For friends you play games with',
  '等车的两分钟玩一局小游戏，赢了有金蛋。来比比谁分高？':
    'Two minutes at the bus stop are enough for a small game, with gold eggs for winning. Can you beat my score?',
  金蛋换好东西: 'Good things for gold eggs',
  告诉朋友金蛋能做什么: 'Tells friends what gold eggs are for',
  '攒下的金蛋能在商城里换东西，我已经看中一样了。': 'Gold eggs buy things in the mall, and I already know what I want.',
  暖金海报: 'Warm gold poster',
  清新绿海报: 'Fresh green poster',
  印着你的名字和邀请码: 'With your name and invite code on it',
  '扫海报上的码，和我一起攒金蛋。': 'Scan the code on the poster and collect gold eggs with me.',
  发朋友圈的一句话: 'One line for your feed',
  '短，配什么图都行': 'Short, goes with any picture',
  '做点小事，攒点金蛋，换点好东西。': 'Small things to do, gold eggs to save, good things to get.',
  说给同事听: 'For colleagues',
  适合发在群里: 'Good for a group chat',
  '午休有空的可以看看这个：做任务、玩小游戏都能攒金蛋，攒够了换东西。用我的链接加入就行。':
    'Something for the lunch break: tasks and small games bring gold eggs, and eggs buy things. Just join by my link.',
}
