/** Novels and their chapters as pages show them. */
import type { EpisodeRecord, NovelRecord } from '@/api/modules/ad-drama'
import { countIn, numberIn, textIn, type Foreign, flagIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { textLength } from '@/utils/text-length'

const say = textsOf('novelDetailPage')

export const novelView = (novel: Foreign<NovelRecord>) => ({
  id: numberIn(novel, 'id'),
  name: textIn(novel, 'novel_name') || say('untitled'),
  author: textIn(novel, 'author'),
  category: textIn(novel, 'category'),
  cover: textIn(novel, 'cover_image'),
  description: textIn(novel, 'description'),
  chapters: countIn(novel, 'total_chapters', 'chapter_count'),
})

const nameOf = (chapter: Foreign<EpisodeRecord>) =>
  textIn(chapter, 'episode_name') || say('chapterNo', { n: numberIn(chapter, 'episode_no') })

/** Some servers keep what everybody may read apart from what a member has opened. */
const isOpen = (chapter?: Foreign<EpisodeRecord>) => flagIn(chapter, 'is_unlocked', 'is_free')

/** A line of the contents. */
export const chapterView = (chapter: Foreign<EpisodeRecord>) => ({
  id: numberIn(chapter, 'id'),
  no: numberIn(chapter, 'episode_no'),
  name: nameOf(chapter),
  length: numberIn(chapter, 'duration'),
  isOpen: isOpen(chapter),
  /** By the member, not for everybody. */
  isUnlocked: flagIn(chapter, 'is_unlocked'),
})
export type Chapter = ReturnType<typeof chapterView>

/** A chapter to be read: without text when it is closed. A server that has none for this id leaves the page empty. */
export function openedChapter(id: number, chapter?: Foreign<EpisodeRecord>) {
  const text = isOpen(chapter) ? textIn(chapter, 'content') : ''
  return {
    id,
    no: numberIn(chapter, 'episode_no') || 1,
    title: chapter ? nameOf(chapter) : '',
    isClosed: !!chapter && !isOpen(chapter),
    length: textLength(text),
    paragraphs: text
      .split(/[\r\n]+/)
      .map((line) => line.trim())
      .filter(Boolean),
  }
}
