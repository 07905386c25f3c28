/** Questions and short words over the page, drawn by the platform. */
import { t } from './i18n'
import { callPlatform } from './platform'

export interface Question {
  /** The question itself: "删除这个地址？" */
  title: string
  /** What follows from it, in one sentence. */
  note?: string
  /** Buttons name their act: "删除", "留着". */
  yes: string
  no: string
  danger?: boolean
}

let sayNo: (() => void) | undefined
let answeredBy: Event | undefined
/** Whether a step back has been the answer to a question. */
export const isAnswer = (event: Event): boolean => event === answeredBy
/** Whether a question was open; whoever leaves its page has said no. */
export function leaveQuestion(event: Event): boolean {
  const wasOpen = !!sayNo
  if (wasOpen) answeredBy = event
  sayNo?.()
  return wasOpen
}

/** For what cannot be undone. A dialog that fails to open means no. */
export async function confirmDialog({ title, note = '', yes, no, danger }: Question): Promise<boolean> {
  const left = new Promise<undefined>((resolve) => (sayNo = () => resolve(undefined)))
  const answered = callPlatform('showModal', {
    title,
    content: note,
    showCancel: true,
    confirmText: yes,
    cancelText: no,
    ...(danger && { confirmColor: '#DC2626' }),
  }).catch(() => undefined)
  const answer = await Promise.race([answered, left])
  sayNo = undefined
  return !!answer?.confirm
}

/** Something to read, with one button. Answers whether it was pressed: some phones also close a dialog by going back. */
export async function noticeDialog({
  title,
  note = '',
  ok = t('common.confirm'),
}: {
  title: string
  note?: string
  ok?: string
}): Promise<boolean> {
  const answer = await callPlatform('showModal', { title, content: note, showCancel: false, confirmText: ok }).catch(() => undefined)
  return !!answer?.confirm
}

/** A few words for two seconds; `done` adds a tick for something that worked. */
export function showToast(title: string, { done = false, duration = 2000 } = {}): void {
  let hasTick = done
  // #ifdef MP
  // Beside a tick, mini programs cut off what is longer than seven Chinese characters.
  hasTick &&= title.replace(/[^\0-\xFF]/g, '--').length <= 14
  // #endif
  uni.showToast({ title, icon: hasTick ? 'success' : 'none', duration, fail: () => {} })
}
