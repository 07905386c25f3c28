import type { AnnouncementRecord } from '@/api/modules/announcement'

/** What concerns everybody stands above the other news. */
export const isImportant = ({ is_top, type }: AnnouncementRecord): boolean => !!is_top || type === 'important'

/** Of news without a summary the first words. */
export function beginningOf({ summary, content = '' }: AnnouncementRecord, most: number): string {
  return summary || (content.length > most ? `${content.slice(0, most)}…` : content)
}
