/** Route books, and the guides that members write. */
export default {
  没有找到这本路书: "This route book doesn't exist",
  引用的评价已经删除: 'The comment you quote was deleted',
  '打赏路书「{name}」': 'Tip for the route book "{name}"',
  '评价路书「{name}」': 'Comment on the route book "{name}"',

  攻略不存在或未公开: "This guide doesn't exist, or isn't public",
  '今天发布的攻略够多了，明天再来': 'Enough guides for today. Come back tomorrow',
  '这个地点没有位置，打不了卡': "We don't know where this place is, so you can't check in",
  这个地点已经打过卡了: 'You have already checked in here',
  '跟着攻略到了「{name}」': 'Followed a guide to "{name}"',
  '获得 {n} 枚金蛋': '{n} gold eggs for you',
  已记下这一站: 'This stop is noted',
  '最多添加 {n} 个地点': 'Up to {n} places',
  每个地点都要有名字: 'Each place needs a name',
  '只有链接读不出地点，把文字也一起粘贴过来': 'A link alone names no places: paste the text along with it',
  没有找到这个地点: "This place doesn't exist",
}
