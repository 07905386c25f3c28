/** What the campus partner has done with its brands. */
export default {
  没有找到这个案例: "This case doesn't exist",
  没有这一页: 'There is no such page',
  暂无可预览页面: 'Nothing to read yet',
  '加入会员后查看完整 PDF': 'The whole PDF is for members',
  文化: 'Culture',
  '图书馆门口的 2,000 杯咖啡': '2,000 coffees outside the library',
  '晚自习前一小时发挂耳咖啡，一周后每五个人有一个走进了店里。':
    'Drip bags an hour before the evening study. A week later, one in five had walked into the shop.',
  '宿舍楼下，一碗热汤圆': 'A bowl of hot dumplings by the dormitory',
  '开学第一周的晚上，在两所学校的宿舍楼下煮汤圆，三天卖空了外卖券。':
    'Cooked by the dormitories of two schools in the first week of term. The delivery vouchers were gone in three days.',
  '旧书换新书，书架空了两次': 'Old books for new ones: the shelves ran empty twice',
  '带一本旧书来，换走一本别人读过的。四天里换出 1,460 本，一半留下了读后感。':
    'Bring a book, take one that somebody else has read. 1,460 changed hands in four days, half of them with a note.',
  '三所学校，免费的明信片和邮票。寄出 2,310 张，收到 184 封家长的回信。':
    'Three schools, free postcards and stamps. 2,310 were sent, and 184 parents wrote back.',
  操场上的露天电影: 'A film night on the sports field',
  '一块幕布、一部老电影、800 张坐垫。散场以后，没有人留下垃圾。': 'One screen, one old film, 800 cushions. Nobody left any litter behind.',
  新生报到日的一条毛巾: 'A towel on the first day',
  '行李里最容易忘的是毛巾。报到那天在校门口送出 1,800 条。':
    'A towel is what everybody forgets to pack. 1,800 were handed out at the gate.',
  '一包种子，一张手写的养护卡。六周以后，1,100 个窗台发了芽。':
    'A bag of seeds and a handwritten card. Six weeks later, 1,100 window sills were green.',
  '杨梅冰，先尝一小杯': 'Bayberry ice: have a sip first',
  '第二食堂门口的两周试喝刚刚结束，完整方案正在整理。':
    'Two weeks outside the second canteen have just ended. The full proposal is being written.',
}
