/** Questions and short words over the page, drawn by the platform. */
import { t } from './i18n'
import { callPlatform } from './platform'

export interface Question {
  /** The question itself: "删除这个地址？" */
  title: string
  /** Whom or what it means, where several stand on the page: whoever is in a hurry may have tapped the wrong one. */
  about?: string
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
/** Whether a question or notice is open. */
export const isAsking = (): boolean => !!sayNo
/** Whoever goes back, or leaves its page, has said no. */
export function leaveQuestion(event?: Event): void {
  answeredBy = event
  sayNo?.()
}

const closing = new Set<Promise<unknown>>()
/** Over a page that is about to close, its step back would answer what the next page asks: that waits until it has `gone`. */
export function waitToAsk(gone: Promise<unknown>): void {
  closing.add(gone)
  void gone.then(() => closing.delete(gone))
}

/** Nothing when it failed to open, was closed by going back, or its page was left. */
async function ask<Name extends 'showModal' | 'showActionSheet'>(name: Name, options: Parameters<typeof callPlatform<Name>>[1]) {
  while (closing.size) await Promise.all(closing)
  let leave!: () => void
  const leaving = new Promise<undefined>((resolve) => {
    leave = () => resolve(undefined)
  })
  sayNo = leave
  const answer = await Promise.race([callPlatform(name, options).catch(() => undefined), leaving])
  if (sayNo === leave) sayNo = undefined
  return answer
}

/** Nothing when no button was pressed. */
async function askModal(dialog: Parameters<typeof callPlatform<'showModal'>>[1]): Promise<boolean | undefined> {
  const answer = await ask('showModal', dialog)
  return answer?.confirm || (answer?.cancel ? false : undefined)
}

/** For a question whose "no" does something, too: closed without an answer it gives nothing. */
export const choiceDialog = ({ title, about, note, yes, no, danger }: Question): Promise<boolean | undefined> =>
  askModal({
    title,
    content: [about, note].filter(Boolean).join('\n'),
    showCancel: true,
    confirmText: yes,
    cancelText: no,
    ...(danger && { confirmColor: '#DC2626' }),
  })

/** For what cannot be undone: whatever isn't yes means no. */
export const confirmDialog = async (question: Question): Promise<boolean> => !!(await choiceDialog(question))

/** Something to read, with one button. Answers whether it was pressed: some phones also close a dialog by going back. */
export const noticeDialog = async ({
  title,
  note = '',
  ok = t('common.confirm'),
}: {
  title: string
  note?: string
  ok?: string
}): Promise<boolean> => !!(await askModal({ title, content: note, showCancel: false, confirmText: ok }))

/**
 * A line to write, with a `hint` while it is empty. Nothing when the member thinks better of it. What was `typed` is told
 * all the same, as far as the platform tells it: browsers do, phones only of what was sent.
 */
export async function writeDialog({
  title,
  text,
  hint,
  yes,
  no = t('common.cancel'),
  typed = () => {},
}: {
  title: string
  text?: string
  hint: string
  yes: string
  no?: string
  typed?: (text: string) => void
}): Promise<string | undefined> {
  // #ifdef H5
  const hear = ({ target }: Event) => (target as Element).closest('uni-modal') && typed((target as HTMLTextAreaElement).value)
  window.addEventListener('input', hear)
  // #endif
  const answer = await ask('showModal', {
    title,
    editable: true,
    ...(text !== undefined && { content: text }),
    placeholderText: hint,
    confirmText: yes,
    cancelText: no,
  })
  // #ifdef H5
  window.removeEventListener('input', hear)
  // #endif
  if (answer?.content) typed(answer.content)
  return answer?.confirm ? (answer.content ?? '') : undefined
}

/** Which of these lines was tapped, nothing for none. The host shows six at most. Left out, the title would be the last one's. */
export const pickDialog = async (itemList: string[], title = ''): Promise<number | undefined> =>
  (await ask('showActionSheet', { itemList, title }))?.tapIndex

/** Beside an icon, mini programs cut off what is longer than seven Chinese characters. */
export function fitsIcon(title: string): boolean {
  let fits = true
  // #ifdef MP
  fits = title.replace(/[^\0-\xFF]/g, '--').length <= 14
  // #endif
  return fits
}

let isDone = false
/** A few words for two seconds; `done` adds a tick for something that worked. */
export function showToast(title: string, { done = false, duration = 2000 } = {}): void {
  isDone = done
  uni.showToast({ title, icon: done && fitsIcon(title) ? 'success' : 'none', duration, fail: () => {} })
}

/** What says by itself that something worked doesn't need the word for it any more. */
export function endDone(): void {
  if (isDone) uni.hideToast()
  isDone = false
}
