/**
 * One voice for one failure: the client says it in a toast, unless the page shows in its own place that nothing came.
 * Then the page has the words, and whatever else it asked for in the same moment fails without a sound.
 */
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { isPassing, isRefusal, isSilent401, reasonOr, type ApiRequestError } from './errors'

const SAME_MOMENT_MS = 1000
const TOAST_MS = 2000
const isNow = (time: number) => Date.now() - time < SAME_MOMENT_MS

interface Call {
  isReading: boolean
  isQuiet?: boolean
  /** When it was sent. */
  begun: number
}

let last = { reason: '', at: -Infinity, isFinal: false }
let takenAt = -Infinity
/** When the server last turned away a quiet call that only members may make. */
let turnedAwayAt = -Infinity
/** A toast that is about to be shown. */
let waiting: ReturnType<typeof setTimeout> | undefined
/** What a toast said of a call that read something. */
let lastToast = { words: '', until: -Infinity }

/** A page asks for many things at once: what was under way while its toast stood says nothing new with the same words. */
const isRepeated = (words: string, begun: number) => words === lastToast.words && begun <= lastToast.until

/** What fails and shows it at once reads its own reason. Whoever looks later can't tell two calls apart, and names none. */
function keepReason(reason: string, isFinal: boolean): void {
  const isMixed = isNow(last.at) && last.reason !== reason
  const newest = (last = { reason, at: Date.now(), isFinal: isFinal && (last.isFinal || !isNow(last.at)) })
  if (isMixed) setTimeout(() => (newest.reason = t('common.retryLater')))
}

export function sayFailure(error: ApiRequestError, { isReading, isQuiet, begun }: Call): void {
  if (isSilent401(error)) return void (turnedAwayAt = Date.now())
  const words = error.isInDoubt
    ? error.message
    : error.isTimeout
      ? t('request.slowNetwork')
      : error.isSessionOver
        ? t('request.loginToSee')
        : error.statusCode === 403 && Number(error.bizCode ?? 403) === 403
          ? t('request.forbiddenHint')
          : error.message
  // Without a connection, or a word of the server, there is no reason that a page could name.
  const reason = error.isWordless && words === error.message ? reasonOr(error, '') : words
  if (isReading) keepReason(error.isTimeout || error.isOffline ? '' : reason, isRefusal(error) && !isPassing(error))
  if (isQuiet || (isReading && (isNow(takenAt) || isRepeated(words, begun)))) return
  const speak = () => uni.showToast({ title: words, icon: 'none', duration: error.isInDoubt ? 2 * TOAST_MS : TOAST_MS })
  if (error.isInDoubt) {
    // What is read anew now has nothing to add, and the page takes its own overlay away first: on some hosts toasts go with it.
    takenAt = Date.now()
    return void setTimeout(speak)
  }
  if (!isReading) return void speak()
  // What stands in place of the page hears of the failure at once, and has the first word: no toast flashes up before it.
  clearTimeout(waiting)
  waiting = setTimeout(() => {
    lastToast = { words, until: Date.now() + TOAST_MS }
    speak()
  })
}

/** Where the server refused without a word, whoever asked has the words. */
export function sayUnsaid(failure: unknown, words: string): void {
  if ((failure as Partial<ApiRequestError> | null)?.isWordless) showToast(words)
}

/** What a page asked for is missing, and the page says so: no toast does. What a tap was told stays. */
export function hushFailure(): void {
  takenAt = Date.now()
  clearTimeout(waiting)
  lastToast = { words: '', until: -Infinity }
}

/** Whatever failed just now would fail again: the server has said no to it. */
export const isForGood = () => isNow(last.at) && last.isFinal

/** Nothing else has failed just now: for a visitor the login is all that is missing. */
export const isOnlyTurnedAway = () => isNow(turnedAwayAt) && !isNow(last.at)

/** For what stands in place of a page that did not load: the reason, where there is one besides the connection. */
export function takeFailure(): string {
  if (!isNow(last.at)) return ''
  // What a tap was told stays.
  if (Date.now() < lastToast.until) uni.hideToast()
  hushFailure()
  return last.reason
}
