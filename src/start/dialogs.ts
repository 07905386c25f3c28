import { nextTick, watch } from 'vue'
// #ifdef H5
import { isLettingGo } from '@/composables/useHeldBack'
import { isAsking, leaveQuestion } from '@/utils/dialog'
// #endif
// #ifdef APP-PLUS
import { createBackPressExitHandler } from '@/subjects/share/page'
// #endif
import { backCatcher, isPageLeaving, sheets } from '@/utils/sheets'

// #ifndef MP
const topSheet = () => [...sheets].at(-1)
// #endif

// #ifdef H5
function hide() {
  const { hideModal, hideActionSheet } = uni as unknown as Record<'hideModal' | 'hideActionSheet', () => void>
  hideModal()
  hideActionSheet()
}
/** Pickers and enlarged pictures are drawn by the framework, which tells nobody when they close. */
function drawnSheet(): (() => unknown) | undefined {
  const picker = document.querySelector<HTMLElement>('.uni-picker-mask:not([style*=none])')
  if (picker) return () => picker.click()
  return document.querySelector('#u-a-p > *') ? () => uni.closePreviewImage() : undefined
}
interface Entry {
  position?: number
  back?: string | null
  isFloor?: boolean
  isLeft?: boolean
  hasFloor?: boolean
  isSecond?: boolean
}
const entry = () => (history.state ?? {}) as Entry
const positionOf = (state: unknown) => {
  const { position, isFloor } = (state ?? {}) as Entry
  return Number(position) - Number(!!isFloor)
}
/** Where the router stands, whatever the browser shows meanwhile. */
const here = () => positionOf((getApp() as { $router?: { options: { history: History } } } | undefined)?.$router?.options.history.state)

let isReturning = false
/** What is closed by the step back, unless that answers a question. */
let closeSheet: (() => unknown) | undefined
/** The page closes by itself, and its sheets with it. */
let isLeaving = false

/**
 * Going back closes a question, a prompt, a list to choose from or a sheet, and the page below it stays. Nobody can refuse a browser that goes back: it is sent forward
 * again, and the router hears of neither step. A page that is there twice, see `useHeldBack`, stays by itself.
 */
function hear(event: PopStateEvent) {
  if (isLettingGo()) return
  const isOnFloor = !!(event.state as Entry | null)?.isFloor
  if (!isReturning) closeSheet = isAsking() || isLeaving ? undefined : (drawnSheet() ?? topSheet())
  isLeaving = false
  if (!(isReturning || isAsking() || closeSheet)) {
    if (!isOnFloor) return
    event.stopImmediatePropagation()
    // Where nothing lies below, the member stays, and stands on an ordinary page.
    history.replaceState({ ...entry(), isFloor: false, isLeft: true }, '')
    return history.back()
  }
  hide()
  const steps = here() - positionOf(event.state)
  if (steps || isReturning) event.stopImmediatePropagation()
  isReturning = !!steps
  if (steps) return history.go(steps)
  leaveQuestion(event)
  closeSheet?.()
}
window.addEventListener('popstate', hear, true)

/**
 * Below the first page there is nothing of ours that a step back could meet: it would leave the app. So that page gets a floor as soon as
 * something opens over it, and keeps it. Without one, the way out stays one step.
 */
function layFloor(): void {
  const { back, hasFloor, isSecond, position } = entry()
  if (position === undefined || back || hasFloor || isSecond) return
  history.replaceState({ ...entry(), isFloor: true, isLeft: false }, '')
  history.pushState({ ...entry(), isFloor: false, hasFloor: true }, '')
}
/** Whoever comes forward to the app again goes on to the page that they left, which has its floor as before. */
function returnToPage(): void {
  if (!entry().isLeft) return
  history.replaceState({ ...entry(), isFloor: true, isLeft: false }, '')
  history.forward()
}
if ((performance.getEntriesByType('navigation')[0] as PerformanceNavigationTiming | undefined)?.type === 'back_forward') returnToPage()
window.addEventListener('pageshow', ({ persisted }) => persisted && returnToPage())

watch(
  () => sheets.size,
  (open) => open && layFloor(),
  { flush: 'sync' },
)
for (const name of ['showModal', 'showActionSheet', 'previewImage']) uni.addInterceptor(name, { invoke: layFloor })
window.addEventListener('click', ({ target }) => (target as Element).closest('uni-picker') && layFloor(), true)

/** The framework's own. */
const TOAST_MS = 1500
let isLonger = false
/** It takes a toast away with the one that it followed, unless the two are to last differently. */
uni.addInterceptor('showToast', {
  invoke(toast: { duration?: number }) {
    isLonger = !isLonger
    toast.duration = (toast.duration ?? TOAST_MS) + Number(isLonger)
  },
})

uni.addInterceptor('navigateBack', {
  /** A page that closes by itself takes its question along: answered on another page it would still act for the one that is gone. */
  invoke() {
    isLeaving = true
    if (!isAsking()) return
    hide()
    leaveQuestion()
  },
  fail() {
    isLeaving = false
  },
})
// #endif

// #ifdef APP-PLUS
const pressToLeave = createBackPressExitHandler()
function isOnTab(): boolean {
  const [page, above] = getCurrentPages() as { $page?: { meta?: { isTabBar?: boolean } } }[]
  return !above && !!page?.$page?.meta?.isTabBar
}

/**
 * The phone's own key closes a sheet before any page hears of it; questions are closed by the phone. From a tab it leaves the
 * app, which the framework would ask about in the phone's language, not the app's.
 */
uni.addInterceptor('navigateBack', {
  invoke({ from }: { from?: string }) {
    if (from !== 'backbutton') return true
    const close = topSheet()
    if (close) close()
    else if (!isOnTab()) return true
    else if (!pressToLeave()) plus.runtime.quit()
    return false
  },
})
// #endif

// #ifdef MP-WEIXIN
async function untilCaught(options: object) {
  await nextTick()
  await backCatcher.closed
  return options
}
/** While the container of `BackCatcher` stands open, the host holds the page: as it closes, the page is where it was before. */
uni.addInterceptor('pageScrollTo', { invoke: untilCaught })
uni.addInterceptor('navigateBack', {
  /** The host would close that container in place of the page. */
  invoke(options: object) {
    isPageLeaving.value = true
    return untilCaught(options)
  },
  complete() {
    isPageLeaving.value = false
  },
})
// #endif
