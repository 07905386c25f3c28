/** Beside news, and in the first messages of the sample member. */
export default {
  门店: 'Store',
  系统: 'System',

  去喝一杯桂花拿铁: 'Have an osmanthus latte',
  '到任一家慢渡咖啡点一杯，拍张照片，得 60 枚金蛋。': 'Order one at any 慢渡咖啡 and take a photo for 60 gold eggs.',
  '周六下午，折角书店讲讲这座城从前的河': 'Saturday afternoon: the old rivers of this city, at 折角书店',
  '三点开始，老店长带来一批旧地图。': 'From three, with old maps that the owner brings along.',
  运河灯会开始报名: 'Sign up for the lantern evening by the canal',
  '傍晚六点，小河直街码头，一起放一盏灯。': 'Six in the evening at the Xiaohe Street pier. Set a lantern afloat with us.',
  '灯会每周都有，名额 200 个。\n\n在活动里报名，到场出示凭证码，得 30 枚金蛋。带一位朋友来，你们各多得几枚。':
    "There is one every week, with 200 places.\n\nSign up under Events, show your code at the pier and get 30 gold eggs. Bring a friend, and you'll both get a few more.",
  金蛋可以在更多店里用了: 'More shops take gold eggs',
  '新来了十四家小店，兑换页能看到。': "Fourteen small shops have joined. You'll find them under Exchange.",
  '咖啡、面包、旧书、粗陶，都能用金蛋换。\n\n每家店在品牌页写了能换什么、怎么用。到店把码给店员看就行。':
    'Coffee, bread, old books and pottery: all yours for gold eggs.\n\nEach shop says on its page what there is and how it works. Show your code at the counter, and that is it.',
  麦口袋周三休息一天: '麦口袋 is closed this Wednesday',
  '麦口袋本周三休息，想吃刚出炉的面包，请改天来。': '麦口袋 is closed this Wednesday. For fresh bread, come on another day.',
  周四凌晨维护两小时: 'Two hours of maintenance on Thursday night',
  '2:00 到 4:00 之间可能打不开。': 'The app may not open between 2:00 and 4:00.',
  '周四凌晨 2:00 到 4:00 维护。\n\n金蛋、订单和签到都不会丢。连续签到不受影响。':
    'Maintenance on Thursday from 2:00 to 4:00 at night.\n\nGold eggs, orders and check-ins are safe, and your streak goes on.',
  怎么把旧设备换成金蛋: 'How to turn old devices into gold eggs',
  '手机、电脑和相机都收，上门来取。': 'We pick up phones, laptops and cameras at your door.',
  '在回收页选好设备和成色，先看估价，会有人上门来取。\n\n检测以后，按检测的价格给金蛋。':
    'Choose your device and its condition on the recycling page to see an estimate, and somebody picks it up.\n\nAfter the check you get your gold eggs, at the final price.',
  '上周市集，换出去 143 件旧物': '143 old things found a new home last week',
  '谢谢每一张写了故事的小卡片。': 'Thank you for every little card with a story.',
  '有人用一台旧收音机换了一把椅子，有人换到了小时候读过的书。\n\n这周日还在老粮仓，带一件旧物来就行。':
    'An old radio became a chair, and somebody found a book from their childhood.\n\nWe meet at the old granary again this Sunday. Bring one old thing.',
}
