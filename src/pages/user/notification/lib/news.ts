import type { AnnouncementRecord } from '@/api/modules/announcement'
import { textIn, flagIn } from '@/utils/fields'

/** What concerns everybody stands above the other news. */
export const isImportant = (news: AnnouncementRecord): boolean => flagIn(news, 'is_top') || news.type === 'important'

/** Of news without a summary the first words. */
export function beginningOf(news: AnnouncementRecord, most: number): string {
  const content = textIn(news, 'content')
  return textIn(news, 'summary') || (content.length > most ? `${content.slice(0, most)}…` : content)
}
