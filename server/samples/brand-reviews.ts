/** What the sample members say about the brands as a whole: [brand, member, stars, days ago, words]. */
export const SAMPLE_BRAND_REVIEWS: [
  brand: number,
  member: number,
  rating: number,
  days: number,
  words: string,
  more?: { images?: string[]; reply?: string },
][] = [
  [1, 2, 5, 3, '桂花拿铁每年都等。店里安静，插座也多。'],
  [1, 4, 4, 12, '豆子新鲜，周末人多，要等一会儿。'],
  [1, 6, 5, 34, '把伞忘在店里，第二天还替我收着。'],
  [1, 10, 5, 61, '手冲讲得很细，回家照着做也好喝。'],
  [7, 3, 5, 5, '后院看得见桥，一壶龙井坐一下午。', { images: ['garden', 'canal'].map((name) => `/static/images/scenes/${name}.png`) }],
  [7, 11, 4, 20, '茶好，点心少了点，盼着多几样。', { reply: '听你的，这周添了桂花糕和绿豆酥，来尝尝。' }],
  [7, 6, 5, 48, '老板会先问你睡得好不好，再决定泡什么。'],
  [13, 5, 5, 9, '芝麻馅烫嘴，值得。'],
  [2, 3, 5, 15, '七点到店，刚出炉的还在响。'],
  [3, 10, 5, 27, '折角的地方都藏着别人的小纸条。'],
]
