/** Novels, whose lines stand in both languages side by side, and dramas that play at their makers'. */
import { SAMPLE_NOVELS, textOf } from '../samples/novels'

export default {
  ...Object.fromEntries(
    SAMPLE_NOVELS.flatMap(({ chapters }) => chapters.flatMap((chapter) => [chapter[0]!, [textOf(chapter), textOf(chapter, 1)]])),
  ),
  '《{=novel}》第 {no} 章': '{novel}, chapter {no}',
  这本书不在了: "This book isn't here any more",
  治愈: 'Comfort',
  奇幻: 'Wonder',
  闻小河: 'Wen Xiaohe',
  沈屿: 'Shen Yu',
  陶一勺: 'Tao Yishao',
  灯下的修表匠: 'The watchmaker',
  '一块怀表每晚七点零五分都要停一下，刚好够人喘一口气。修表的老周决定弄清楚，它在等谁。':
    'Every evening at five past seven a watch stops, just long enough to draw a breath. Old Zhou wants to know for whom it waits.',
  潮水邮局: 'The tide post office',
  '岛上的邮局只在退潮时开门。海水送来的信没有地址，却总知道自己要去哪儿。':
    'It opens only at low tide. The letters that the sea brings have no address, and know where they want to go.',
  巷口第三家面馆: 'The third door in the lane',
  '六个座位，一天四十碗，卖完就关门。直到隔壁开了一家灯很亮的新店。':
    'Six seats, forty bowls a day, and then it closes. Until a bright new shop opens next door.',

  短剧频道: 'Drama channel',
  '别家的剧，看段视频就能追': 'Studio dramas, free with a video',
  小说: 'Novels',
  睡前读一章: 'A chapter before you sleep',

  剧集不存在: "This episode doesn't exist",
  这一页代替片方的播放页: "This page stands in for the makers' own",
  雨停在第七站: 'Rain until the seventh stop',
  外婆的桂花信箱: "Grandmother's letter box",
  码头上的无名灯: 'The nameless light',
  山门外的茶摊: 'Tea at the temple gate',
  楼下早餐铺: 'Breakfast downstairs',
  青桥影像: 'Green Bridge Pictures',
  北岸剧社: 'North Bank Players',
  一碗豆浆工作室: 'Soy Milk Studio',
}
