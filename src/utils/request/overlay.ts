/** The one loading overlay, shown while at least one call holds it. */
import { takeHideSkip } from '@/utils/auth/login-redirect'

const LOADING_WATCHDOG_MS = 15000

export function safeHideLoading(): void {
  if (!takeHideSkip()) uni.hideLoading()
}

export class LoadingOverlay {
  private _loadingCounter = 0
  private _loadingWatchdog?: ReturnType<typeof setTimeout>

  /** Gives back the way to let go, which works once. */
  hold(title: string): () => void {
    this._loadingCounter += 1
    if (this._loadingCounter === 1) {
      uni.showLoading({ title, mask: true })
      clearTimeout(this._loadingWatchdog)
      // A call that never ends must not lock the screen.
      this._loadingWatchdog = setTimeout(() => {
        uni.hideLoading()
        this._loadingCounter = 0
      }, LOADING_WATCHDOG_MS)
    }
    let isHeld = true
    return () => {
      if (!isHeld) return
      isHeld = false
      this._loadingCounter = Math.max(0, this._loadingCounter - 1)
      if (this._loadingCounter === 0) safeHideLoading()
    }
  }
}
