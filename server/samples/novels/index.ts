/** Short novels, written for this app. A chapter begins with its title; each line stands in Chinese and in English. */
import { OPENS_BY } from '@/api/codes/episode'
import { noodles } from './noodles'
import { tidePost } from './tide-post'
import { watchmaker } from './watchmaker'

export type Line = [chinese: string, english: string]

/** All of a chapter but its title, a line for each paragraph. */
export const textOf = (chapter: Line[], language: 0 | 1 = 0): string =>
  chapter
    .slice(1)
    .map((line) => line[language])
    .join('\n')

interface NovelFacts {
  name: string
  author: string
  category: string
  scene: string
  description: string
}
const novel = (id: number, chapters: Line[][], facts: NovelFacts) => ({
  id,
  chapters,
  episodes: chapters.length,
  free: 3,
  opens: OPENS_BY.video,
  ...facts,
})

export type SampleNovel = ReturnType<typeof novel>

export const SAMPLE_NOVELS = [
  novel(101, watchmaker, {
    name: '灯下的修表匠',
    author: '闻小河',
    category: '治愈',
    scene: 'canal',
    description: '一块怀表每晚七点零五分都要停一下，刚好够人喘一口气。修表的老周决定弄清楚，它在等谁。',
  }),
  novel(102, tidePost, {
    name: '潮水邮局',
    author: '沈屿',
    category: '奇幻',
    scene: 'harbour',
    description: '岛上的邮局只在退潮时开门。海水送来的信没有地址，却总知道自己要去哪儿。',
  }),
  novel(103, noodles, {
    name: '巷口第三家面馆',
    author: '陶一勺',
    category: '都市',
    scene: 'market',
    description: '六个座位，一天四十碗，卖完就关门。直到隔壁开了一家灯很亮的新店。',
  }),
]
