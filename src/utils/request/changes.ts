/** One signal that something changed at the server: a page that comes back reads again only then. */
import { getSessionVersion } from '@/utils/auth/session'
import { daysBetween, serverNow } from '@/utils/server-time'
import type { RequestOptions } from './options'

let changes = 0

/** Rises with each change, each login and logout, and each day, which brings new chances: what was read before may be out of date. */
export const getChanges = () => changes + getSessionVersion() + daysBetween(0, serverNow())

/** The same without logins and days. */
export const getChangesMade = () => changes

/** For what changes something without a writing call of its own, such as a payment at the host. */
export const tellChange = () => void changes++

/** Since when the live line is open, on which the server tells of what others change. Of the time before nobody does, and pages look for themselves. */
let toldSince = Infinity
export const noteLiveLine = (isOpen: boolean) => void (toldSince = isOpen ? Date.now() : Infinity)
const LOOK_AFTER_MS = 30_000
/** Whether somebody else may have changed what was read then. */
export const mayHaveChanged = (readAt: number) => readAt < toldSince && Date.now() - readAt >= LOOK_AFTER_MS

const doubts = new Set<() => unknown>()

/**
 * For figures that stand on many pages: an answer got lost, and what was asked for may have been paid; or the server counts
 * fewer eggs than the page that let the member spend them.
 */
export const onDoubt = (listener: () => unknown) => void doubts.add(listener)
export const tellDoubt = () => doubts.forEach((listener) => listener())

/** Heard by the open page, which looks what became of a call: the server may have done it, and only its answer got lost. */
export const ANSWER_LOST = 'answer:lost'
const A_MOMENT_MS = 100
let isUnsure = false
/** What begins before it belongs to the last look: what the page reads then, and what it goes on to do once that has come. */
let looksUntil = -Infinity
/** How many calls that change something are on their way. */
let underWay = 0

function look(): void {
  // What has waited for the call is sent at once, and changes what the page would read.
  if (!isUnsure || underWay) return
  isUnsure = false
  looksUntil = Date.now() + A_MOMENT_MS
  uni.$emit(ANSWER_LOST)
}

let newsUntil = -Infinity
/** Somebody else has changed something. Nobody has asked for what the open page reads now, so nobody hears of it where that fails. */
export function tellNews(): void {
  tellChange()
  newsUntil = Date.now() + A_MOMENT_MS
}

/**
 * Called as a call begins; `end` is called as it ends. Whatever the answer was, pages that come back read anew: a lost one may
 * hide a success, and a refusal often means that the page is out of date.
 */
export function noteCall({ method = 'GET', changes: changesMuch = method.toUpperCase() !== 'GET' }: RequestOptions) {
  const isLook = Date.now() < looksUntil
  underWay += Number(changesMuch)
  function end(isLost: boolean): void {
    underWay -= Number(changesMuch)
    if (changesMuch) tellChange()
    if (isLook) looksUntil = Date.now() + A_MOMENT_MS
    // A look that fails is made up for after the next call, not at once: without a network it would never end.
    isUnsure ||= isLost && (changesMuch || isLook)
    if (isUnsure && changesMuch && !isLook) setTimeout(look)
  }
  return { isLook: isLook || Date.now() < newsUntil, end }
}
