/** Novels and their chapters, which open one by one. */
import { REFUSED } from '@/api/codes'
import type { adDramaApi, NovelRecord } from '@/api/modules/ad-drama'
import { textLength } from '@/utils/text-length'
import { asksForEnglish } from '../../answer-language'
import { answers, defineFamily, pageFrom, refuse } from '../../family'
import { SAMPLE_NOVELS, textOf, type SampleNovel } from '../../samples/novels'
import { defineStories, partsOf } from '../episodes'

defineStories(SAMPLE_NOVELS, {
  unit: '章',
  // Parts count from 1 and the array from 0, so part 1 reads chapters[0].
  about: ({ chapters }, no) => ({ episode_name: chapters[no - 1]![0]![0] }),
  inside: ({ chapters }, no) => ({ content: textOf(chapters[no - 1]!) }),
})

/**
 * The list and the detail route both build their record here, so a field added for one shows up in
 * the other.
 */
const recordOf = ({ id, name, author, category, scene, description, episodes }: SampleNovel, origin: string): NovelRecord => ({
  id,
  novel_name: name,
  author,
  category,
  description,
  total_chapters: episodes,
  cover_image: `${origin}/static/images/scenes/${scene}.png`,
})

export default defineFamily({
  spoken: { '/ad/novels': 'novel_name author description episode_name', '/ad/episodes/': 'content' },
  routes: {
    'GET /ad/novels': answers<typeof adDramaApi.getNovelList>(({ input, origin }) =>
      pageFrom(SAMPLE_NOVELS, input.page(20), (novel) => recordOf(novel, origin)),
    ),
    'GET /ad/novels/:id': answers<typeof adDramaApi.getNovelDetail>(({ db, visitorId, input, headers, origin }) => {
      // refuse stands in the place of a novel, so it has to throw: the lines below use novel
      // without another check.
      const novel = SAMPLE_NOVELS.find(({ id }) => id === input.id()) ?? refuse(REFUSED.notThere, '这本书不在了')
      const language = asksForEnglish(headers['accept-language']) ? 1 : 0
      // Parts and texts are paired by their place alone, so partsOf must give the chapters
      // complete and in the order of novel.chapters. With one left out, those after it would get a
      // neighbour's length. duration comes after the spread and so replaces any value that the
      // part brought along.
      const chapters = partsOf(db, visitorId, novel.id).map((chapter, index) => ({
        ...chapter,
        duration: textLength(textOf(novel.chapters[index]!, language)),
      }))
      return { novel: recordOf(novel, origin), chapters }
    }),
  },
})
