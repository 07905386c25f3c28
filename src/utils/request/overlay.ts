/** The one loading overlay, shown while at least one call or page holds it. */
import { takeHideSkip } from '@/utils/auth/login-redirect'

const LOADING_WATCHDOG_MS = 15000

export function safeHideLoading(): void {
  if (!takeHideSkip()) uni.hideLoading()
}

/** Pages that wait with words of their own. */
let waits = 0

/**
 * Covers the page with a few words while something is done, however many calls that takes; `say` changes them on the way.
 * They are gone before a toast comes: on some platforms both are one thing.
 */
export async function whileLoading<Result>(words: string, work: (say: (words: string) => void) => Promise<Result>): Promise<Result> {
  const say = (title: string) => void uni.showLoading({ title, mask: true, fail: () => {} })
  waits += 1
  say(words)
  try {
    return await work(say)
  } finally {
    waits -= 1
    if (!waits) safeHideLoading()
  }
}

export class LoadingOverlay {
  private _loadingCounter = 0
  private _loadingWatchdog?: ReturnType<typeof setTimeout>

  /** Gives back the way to let go, which works once. What takes its time, such as a large film, ends by itself: nobody watches it. */
  hold(title: string, { isWatched = true } = {}): () => void {
    this._loadingCounter += 1
    if (this._loadingCounter === 1) {
      if (!waits) uni.showLoading({ title, mask: true })
      clearTimeout(this._loadingWatchdog)
      // A call that never ends must not lock the screen.
      if (isWatched)
        this._loadingWatchdog = setTimeout(() => {
          if (!waits) uni.hideLoading()
          this._loadingCounter = 0
        }, LOADING_WATCHDOG_MS)
    }
    let isHeld = true
    return () => {
      if (!isHeld) return
      isHeld = false
      this._loadingCounter = Math.max(0, this._loadingCounter - 1)
      if (this._loadingCounter === 0 && !waits) safeHideLoading()
    }
  }
}
