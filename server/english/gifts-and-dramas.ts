/** Birthday gifts, short dramas and reviews of the activity centre. */
export default {
  生日蛋糕: 'Birthday cake',
  一颗流星: 'Shooting star',
  一份心意: 'All my heart',
  今日寿星奖杯: 'Star of the day',
  'VIP 七天': 'VIP for 7 days',
  礼物要送给别人: 'A gift goes to somebody else',
  '暂时不能给 TA 送礼物': "You can't send them a gift right now",
  '这份礼物现在送不了，换一份吧': "This gift can't be sent now. Try another one",
  没有这份礼物: "There's no such gift",
  收到一份生日礼物: 'A birthday gift for you',
  '{name}送你「{gift}」，祝你生日快乐。': '{name} sent you "{gift}". Happy birthday!',
  '今天是{name}的生日': "It's {name}'s birthday today",
  '送一份礼物，或者一句祝福。': 'Send a gift, or a kind word.',
  互相关注以后才能提醒: 'Follow each other first',

  都市: 'City life',
  甜宠: 'Romance',
  重生: 'Second chance',
  逆袭: 'Comeback',
  悬疑: 'Mystery',
  古风: 'Old times',
  更新中: 'New episodes',
  已完结: 'Complete',
  末班地铁之后: 'After the last train',
  '她每晚坐末班地铁回家。有一天车厢里多了一个人，和她在同一站下车，也在等同一盏灯亮。':
    'Every night she takes the last train home. One day somebody else gets off at her stop, and waits for the same light.',
  拱宸桥第三级台阶: 'The third step of the bridge',
  '小时候他说，第三级台阶看得最远。十二年后她回到桥上，那一级台阶上放着一把伞。':
    'You can see furthest from the third step, he said when they were children. Twelve years later there is an umbrella on it.',
  掌灯人: 'The lamplighter',
  '城里每晚点三百六十盏灯，有一盏从来不灭。新来的掌灯人决定弄清楚，它在等谁。':
    'Of the 360 lamps in town one never goes out. The new lamplighter wants to know for whom it waits.',
  旅馆里的第七把钥匙: 'The seventh key',
  '旅馆只有六间房，墙上却挂着七把钥匙。住进来的客人，都说听见过隔壁的钢琴声。':
    'The hotel has six rooms and seven keys. All guests have heard the piano next door.',
  回到开学那天: 'Back to the first day',
  '三十岁生日那晚，她在教室里醒来，黑板上写着开学的日期。这一次，她想先交一个朋友。':
    'On the night she turns thirty she wakes up in her old classroom. This time she wants to make a friend first.',
  老板今天又迟到: 'The boss is late again',
  '咖啡店七点开门，老板九点才来。店员们决定在她来之前，把店开成自己喜欢的样子。':
    'The café opens at seven, the boss comes at nine. Until then it is run as the others like it.',
  夜市女王: 'Queen of the night market',
  '被合伙人赶出门以后，她推着一辆小车回到夜市，从第一碗面重新开始。':
    'Thrown out by her partner, she goes back to the night market with a cart, and begins again with one bowl of noodles.',
  书架后面的门: 'The door behind the shelf',
  '打烊以后的书店里，有一扇只在下雨天出现的门。门后面，是每个人没有读完的那本书。':
    'After closing time, when it rains, there is a door in the bookshop. Behind it lies the book that you never finished.',
  湖边借伞: 'An umbrella by the lake',
  '一把伞借出去，还回来的时候，伞柄上多了一张写着天气的纸条。': 'An umbrella is lent, and comes back with a note about the weather.',
  小城画师: 'The painter',
  '他画的人，第二天都会遇见一件好事。直到有人请他画一个已经离开的人。':
    'Whoever he paints has some luck the next day. Then somebody asks him to paint a person who is gone.',
  '{=drama} 第 {no} 集': '{drama}, episode {no}',
  '《{=drama}》第 {no} 集': '{drama}, episode {no}',
  这一集不在了: "This episode isn't here any more",
  这部剧不在了: "This drama isn't here any more",
  这一集还没有打开: "This episode isn't open yet",
  这一集看一段视频就能打开: 'A video opens this episode',
  '这一集没有视频可看，用金蛋就能打开': 'There is no video for this one. Gold eggs open it',
  '这段视频不算数了，再看一次吧': 'That video no longer counts. Please watch another one',

  玩过以后再来评价吧: 'Play it first, then tell us',
  这个活动你已经评价过了: 'You have already reviewed this one',
  评价通过了: 'Thanks for your review',
  '谢谢你的认真，{count} 枚金蛋已到账。': 'You took some care: {count} gold {count:egg|eggs} are yours.',
}
