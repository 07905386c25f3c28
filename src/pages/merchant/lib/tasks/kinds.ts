/** What merchants can ask for, as they name it and as members meet it. */
export const TASK_KINDS = [
  { id: 'checkin', type: 'store_checkin', key: 'taskTypeCheckin', icon: 'location' },
  { id: 'content', type: 'content', key: 'taskTypeContent', icon: 'compose' },
  { id: 'review', type: 'dianping', key: 'taskTypeReview', icon: 'star' },
] as const
export type TaskKind = (typeof TASK_KINDS)[number]['id']
