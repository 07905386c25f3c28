/** The way from the splash to the guide or the home page. Whatever fails, the member gets in, or learns what to send us. */
import { ref } from 'vue'
import { getDeviceSummary, getLaunchStages, getStorageUsage, markLaunchStage, runLaunchSelfHeal, saveLastLaunch } from '@/utils/diagnostics'
import { readStorageSafe } from '@/utils/storage'
import { putOnClipboard } from '@/utils/clipboard'
import { noticeDialog, showToast } from '@/utils/dialog'
import { hasLaunchedBefore, isFirstRunGuideDue } from '@/utils/first-run'
import { startHomeRequests } from '@/stores/home-start'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'

const HOME = { url: '/pages/home/index' }
const GUIDE = { url: '/pages/guide/index' }
/**
 * Counted on top of the dispatch delay, not from the load: a delay of 1000 puts the watchdog at
 * 4000 ms.
 */
const WATCHDOG_MS = 3000
const HEAL_DELAY_MS = 300

type Timer = ReturnType<typeof setTimeout>
const messageOf = (error: unknown) => (error as { errMsg?: string } | undefined)?.errMsg ?? ''

/** What the storage says of earlier starts; one that cannot be read says nothing. */
function readStart() {
  try {
    const [isGuideDue, hasLaunched] = [isFirstRunGuideDue(), hasLaunchedBefore()]
    const letter = (value: boolean) => (value ? 'Y' : 'N')
    return { isGuideDue, hasLaunched, line: `guide=${letter(isGuideDue)} launched=${letter(hasLaunched)}` }
  } catch {
    // Treated as a first start: the guide is due and the longest delay applies.
    return { isGuideDue: true, hasLaunched: false, line: 'guide=? launched=?' }
  }
}

/**
 * The storage line is left out when the usage can't be told; the line on the start is there either
 * way.
 */
function stateLines(): string[] {
  const usage = getStorageUsage()
  return [readStart().line, ...(usage ? [`storage=${usage.keys.length}键/${usage.currentKB || 0}KB(上限${usage.limitKB || 0}KB)`] : [])]
}

/**
 * The text for the clipboard opens with the device summary, which the saved one below does
 * without.
 */
const formatLaunchDiagnostics = (state: string[]) => [getDeviceSummary(), ...getLaunchStages(), ...state].join('\n')
const saveLaunchDiagnostics = (state: string[]) => saveLastLaunch([...getLaunchStages(), ...state].join('\n'))

export function useLaunch() {
  const showsDiagnostics = ref(false)
  const deviceLine = ref('')
  const diagnosticLines = ref<string[]>([])
  let dispatchTimer: Timer | undefined
  let watchdogTimer: Timer | undefined
  /** Set once the page has loaded as usual; a healing start leaves on its own. */
  let isWaiting = false
  // isNavigating is the lock while a call is under way and is released if that call fails.
  // hasNavigated is set on arrival and never taken back.
  let isNavigating = false
  let hasNavigated = false

  function cancelTimers(): void {
    clearTimeout(dispatchTimer)
    clearTimeout(watchdogTimer)
    // Clearing alone is not enough: show looks at watchdogTimer to see whether the timers are
    // running.
    dispatchTimer = watchdogTimer = undefined
  }

  /** One way out of this page at a time, whoever asks first. */
  function tryLockNavigation(): boolean {
    if (isNavigating || hasNavigated) return false
    isNavigating = true
    cancelTimers()
    return true
  }

  function arrive(stage: string): void {
    // isNavigating stays true as well, so no later caller gets past the lock. The stage is marked
    // before saving, so that the saved text contains it.
    hasNavigated = true
    markLaunchStage(stage)
    saveLaunchDiagnostics(stateLines())
  }

  // Tries switchTab first and reLaunch if that fails, under one lock for both. A caller who finds
  // the lock taken returns without a trace in the stages.
  async function goHome(reason: string): Promise<void> {
    if (!tryLockNavigation()) return
    markLaunchStage('launch:goHome', reason)
    try {
      await callPlatform('switchTab', HOME)
      return arrive('launch:switchTab:ok')
    } catch (error) {
      markLaunchStage('launch:switchTab:fail', messageOf(error))
    }
    try {
      await callPlatform('reLaunch', HOME)
      arrive('launch:reLaunch:ok')
    } catch (error) {
      markLaunchStage('launch:reLaunch:fail', messageOf(error))
      // Released before the diagnostics appear, so that the member's next try from there isn't
      // turned away.
      isNavigating = false
      showDiagnostics()
    }
  }

  async function goGuide(): Promise<void> {
    if (!tryLockNavigation()) return
    markLaunchStage('launch:goGuide', 'normal')
    try {
      await callPlatform('redirectTo', GUIDE)
      arrive('launch:redirect:ok')
    } catch (error) {
      markLaunchStage('launch:redirect:fail', messageOf(error))
      // goHome takes the lock itself. Were it still held here, goHome would return at once and a
      // failed guide would leave the member on the splash.
      isNavigating = false
      await goHome('guide-fail')
    }
  }

  function refreshDiagnostics(): void {
    deviceLine.value = getDeviceSummary()
    diagnosticLines.value = [...getLaunchStages(), ...stateLines()]
  }

  function showDiagnostics(): void {
    showsDiagnostics.value = true
    refreshDiagnostics()
    saveLaunchDiagnostics(stateLines())
  }

  async function copyLaunchDiagnostics(): Promise<void> {
    // Marked before the text is put together, so the copy tells that it was asked for.
    markLaunchStage('launch:copyDiag')
    refreshDiagnostics()
    const isCopied = await putOnClipboard(formatLaunchDiagnostics(stateLines()))
    showToast(t(isCopied ? 'launchPage.diagCopied' : 'launchPage.diagCopyFailed'))
  }

  function healAndRestart(): void {
    markLaunchStage('launch:selfHeal', 'diag-manual')
    // Written down before the healing starts, while the stages that led here are at hand.
    saveLaunchDiagnostics(stateLines())
    runLaunchSelfHeal({ level: 'cache', reason: 'launch-diag' })
  }

  function load(): void {
    markLaunchStage('launch:onLoad')
    if (readStorageSafe('self_heal_force', '')) {
      markLaunchStage('launch:selfHeal', 'force-switch')
      // The object is handed to runLaunchSelfHeal as its argument. This timer is not among those
      // that cancelTimers clears, so hiding the page doesn't stop it.
      setTimeout(runLaunchSelfHeal, HEAL_DELAY_MS, { level: 'cache', reason: 'force-switch' })
      return
    }
    // Sent while the splash is still showing, so the wait is used for loading the home page's
    // data.
    startHomeRequests()
    markLaunchStage('launch:state', readStart().line)
    isWaiting = true
    startTimers()
  }

  function startTimers(): void {
    const { isGuideDue, hasLaunched } = readStart()
    const isHeld = !!readStorageSafe('launch_diag_force', '')
    // hasLaunched is asked first: a first start waits 1400 ms even though its guide is due too, a
    // later one with a guide due 1200, any other 1000.
    const delay = !hasLaunched ? 1400 : isGuideDue ? 1200 : 1000
    dispatchTimer = setTimeout(() => {
      if (isHeld) return markLaunchStage('launch:dispatch:skipped', 'force=1')
      markLaunchStage('launch:dispatch', `delay=${delay}`)
      void (isGuideDue ? goGuide() : goHome('normal'))
    }, delay)
    // tryLockNavigation clears this timer, so it fires only if nobody has set out by then, as in a
    // held start.
    watchdogTimer = setTimeout(endWaiting, delay + WATCHDOG_MS)
  }

  function endWaiting(): void {
    if (hasNavigated) return
    markLaunchStage('launch:watchdog:timeout-ignore')
    // The diagnostics are put up before the way home is tried. If the home page opens, hide takes
    // them down again.
    showDiagnostics()
    void goHome('watchdog-timeout')
    void noticeDialog({ title: t('launchPage.timeoutTitle'), note: t('launchPage.timeoutText'), ok: t('launchPage.gotIt') })
  }

  /** A member who left the app during the splash finds it going on when they come back. */
  function show(): void {
    // The first show after load finds the watchdog running and changes nothing. After hide the
    // timers are gone and start from the beginning; the same happens on coming back after every
    // way out has failed.
    if (isWaiting && !isNavigating && !hasNavigated && !watchdogTimer) startTimers()
  }

  function hide(): void {
    cancelTimers()
    if (isNavigating || hasNavigated) showsDiagnostics.value = false
  }

  function unload(): void {
    // Holds the lock without going anywhere, so goHome and goGuide turn back.
    isNavigating = true
    cancelTimers()
  }

  return { showsDiagnostics, deviceLine, diagnosticLines, goHome, copyLaunchDiagnostics, healAndRestart, load, show, hide, unload }
}
