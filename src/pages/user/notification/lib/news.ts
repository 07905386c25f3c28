import type { AnnouncementRecord } from '@/api/modules/announcement'

/** What concerns everybody stands above the other news. */
export const isImportant = ({ is_top, type }: AnnouncementRecord): boolean => !!is_top || type === 'important'
