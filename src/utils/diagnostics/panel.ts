/** Shows a member that something went wrong, once, with a text to send to the support. */
import { callPlatform } from '@/utils/platform'
import { textsOf } from '@/utils/i18n'
import { markLaunchStage } from './log'
import { buildDiagnosticsReport, panelLines, recordError } from './report'

const say = textsOf('diagnostics')

/** Refusals and missing services of the platform: worth a line in the report, but no panel. */
const IGNORED_FAIL_TEXTS = [
  'showShareMenu',
  'hideShareMenu',
  'getLocation',
  'chooseLocation',
  'openLocation',
  'chooseImage',
  'chooseMedia',
  'previewImage',
  'saveImageToPhotosAlbum',
  'saveVideoToPhotosAlbum',
  'getSetting',
  'openSetting',
  'authorize',
  'requestSubscribeMessage',
  'showModal',
  'setClipboardData',
  'makePhoneCall',
  'scanCode',
].map((operation) => `${operation}:fail`)

const PANEL_ID = 'velquor_app_diag_panel'
const FIRST_DELAY = 2500
/** An error that comes with every frame would open the panel again as soon as it is closed. */
const PAUSE_AFTER_CLOSING = 5 * 60_000

let overlay: PlusNativeObjView | undefined
let isShown = false
let closedAt = -Infinity
let counted = 0
let pending: ReturnType<typeof setTimeout> | undefined

export function copyDiagnostics(reason: string): void {
  callPlatform('setClipboardData', { data: buildDiagnosticsReport(reason) }).catch(() => {})
}

export function closeDiagnosticsPanel(): void {
  try {
    overlay?.close()
  } catch {
    /* the view went with its window */
  }
  if (isShown) closedAt = Date.now()
  overlay = undefined
  isShown = false
}

function drawOverlay(reason: string): void {
  const view = new plus.nativeObj.View!(PANEL_ID, { top: '10%', left: '5%', width: '90%', height: '74%' })
  view.drawRect({ color: 'rgba(23,23,23,0.94)', radius: '14px' }, { top: '0px', left: '0px', width: '100%', height: '100%' })
  const line = (text: string, top: string, size = '11px') =>
    view.drawText(text, { top, left: '12px', width: '94%', height: '16px' }, { color: '#ffffff', size, align: 'left' })
  line(say('panelTitle'), '12px', '13px')
  panelLines(reason).forEach((text, index) => line(text, `${36 + index * 16}px`))
  view.drawRect({ color: 'rgba(255,255,255,0.16)', radius: '10px' }, { bottom: '12px', left: '12px', width: '94%', height: '40px' })
  view.drawText(
    say('copyAndClose'),
    { bottom: '12px', left: '12px', width: '94%', height: '40px' },
    { color: '#ffffff', size: '14px', align: 'center' },
  )
  view.addEventListener('click', () => {
    copyDiagnostics(reason)
    closeDiagnosticsPanel()
  })
  view.show()
  overlay = view
}

function openDialog(reason: string): void {
  callPlatform('showModal', {
    title: say('title'),
    content: buildDiagnosticsReport(reason).slice(0, 900),
    cancelText: say('close'),
    confirmText: say('copy'),
  })
    .then(({ confirm }) => confirm && copyDiagnostics(reason))
    .catch(() => {})
    .finally(closeDiagnosticsPanel)
}

/** One at a time. */
export function showDiagnosticsPanel(reason: string): void {
  if (isShown || Date.now() - closedAt < PAUSE_AFTER_CLOSING) return
  isShown = true
  try {
    if (typeof plus !== 'undefined' && plus.nativeObj) drawOverlay(reason)
    else openDialog(reason)
  } catch {
    closeDiagnosticsPanel()
  }
  markLaunchStage('appdiag:panel', reason)
}

export function captureRuntimeError(kind: string, message: string, stack = ''): void {
  const entry = recordError(kind, message, stack)
  if (IGNORED_FAIL_TEXTS.some((text) => entry.message.includes(text))) return
  markLaunchStage(`appdiag:${entry.kind}`, entry.message.slice(0, 60))
  counted++
  clearTimeout(pending)
  if (counted > 1) return showDiagnosticsPanel('捕获到多次运行异常')
  pending = setTimeout(() => showDiagnosticsPanel('捕获到运行异常'), FIRST_DELAY)
}
