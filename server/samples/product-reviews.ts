/** What the sample members say about what they ordered: [order, member, product, quality, service, reputation, words, what came later, the shop's reply]. */
export const SAMPLE_REVIEWS: [
  order: number,
  member: number,
  product: number,
  quality: number,
  service: number,
  reputation: number,
  words: string,
  added?: string,
  reply?: string,
][] = [
  [6, 2, 1, 5, 5, 5, '壶嘴收得很干净，一滴都不挂。杯子比想的小，正好一口。'],
  [7, 2, 8, 4, 5, 4, '老放映厅，座位有点旧，片子选得好。'],
  [8, 3, 5, 5, 4, 5, '桂花是真的桂花，少糖刚好。'],
  [9, 4, 18, 4, 4, 4, '装了六本书还能拉上，带子再长一点就更好。'],
  [11, 5, 16, 5, 5, 5, '头盔很新，江边骑了一下午。'],
  [13, 10, 13, 5, 5, 5, '阿婆还多给了一颗。'],
  [14, 11, 3, 4, 5, 4, '养护卡写得很细，已经长出两片新叶。'],
  [21, 1, 48, 4, 4, 3, '发给妈妈，她以为手机屏幕脏了，擦了半天。'],
  [20, 1, 43, 5, 5, 5, '名字后面多了一颗小太阳，早上看到心情就好。', '过了三个星期，真的没有再睡过头。'],
  [33, 1, 11, 5, 5, 4, '洗完手上有一点点桂花味，孩子也肯多洗几遍。', '', '谢谢喜欢！桂花是去年秋天自己收的，用完记得晾干它。'],
]
