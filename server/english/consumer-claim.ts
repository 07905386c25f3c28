/** Eggs for earlier purchases, and the sizes that a member wears. */
export default {
  消费金蛋见面礼: 'A gift with the first gold eggs you collect',
  完善尺码: 'Named your sizes',
  没有这一类尺码: 'There are no sizes for this',
  没有这个尺码: "This size doesn't exist",
  鞋帽: 'Shoes and hats',
  鞋子: 'Shoes',
  帽子: 'Hats',
}
