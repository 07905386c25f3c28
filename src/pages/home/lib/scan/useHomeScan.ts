/** One scan for every code that a member meets: the first test that takes it decides what opens. */
import { shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { parseStaffScanCode, staffApi } from '@/api/modules/staff'
import { getAccessToken, getSessionVersion } from '@/utils/auth'
import { copyText } from '@/utils/clipboard'
import { confirmDialog, showToast } from '@/utils/dialog'
import { flagIn } from '@/utils/fields'
import { removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { t, textsOf } from '@/utils/i18n'
import { canOpen, openLogin, openPage, pageUrl } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'
import { isAlreadyTold, reasonOr, whileLoading } from '@/utils/request'
import { HOME_SCAN_RESULT_KEY, type HomeScanResult } from '@/subjects/sales/tickets'
import { resolveAppRoute, resolveScanRoute, tellInviter } from '@/subjects/brands/scan-route'
import { isTicketCode, normalizeCode, submitTicket } from './ticket'

const say = textsOf('homePage')
const STAFF_MEMO_MS = 300_000
const MOST_SHOWN = 240

let staffMemo: { staff: boolean; at: number; session: number } | undefined

/** Asked once in five minutes, and anew for another member. */
async function isStaff(): Promise<boolean> {
  const session = getSessionVersion()
  if (!staffMemo || staffMemo.session !== session || Date.now() - staffMemo.at >= STAFF_MEMO_MS) {
    const profile = await staffApi.getStaffBrandProfile({}).catch(() => undefined)
    staffMemo = { staff: flagIn(bodyOf(profile), 'is_staff'), at: Date.now(), session }
  }
  return staffMemo.staff
}

const messageOf = (error: unknown) => {
  const { errMsg, message } = (error ?? {}) as { errMsg?: string; message?: string }
  return String(errMsg ?? message ?? '')
}

const INTAKE = '/pages/venue/ticket/intake'

/** Bare numbers are typed as well: short ones stand on the codes in shops, longer ones are there to be redeemed. */
const routeOf = (text: string) =>
  /^\d{1,5}$/.test(text)
    ? pageUrl('/pages/social/hub/index', { qr_code_id: text })
    : /^\d{6,12}$/.test(text)
      ? pageUrl('/pages/trade/verify/result', { code: text })
      : resolveScanRoute(text)

export function useHomeScan() {
  /** The outcome that is shown on the page itself. */
  const result = shallowRef<HomeScanResult>()
  const showTicketResultCard = (ticket: HomeScanResult) => void (result.value = ticket)

  async function startHomeScan(): Promise<void> {
    let scanned: { result?: string; path?: string }
    try {
      scanned = (await callPlatform('scanCode', { scanType: ['datamatrix', 'pdf417', 'qrCode', 'barCode'] })) as typeof scanned
    } catch (error) {
      if (!messageOf(error).includes('cancel')) showToast(say('scanInvalid'))
      return
    }
    const text = String(scanned.result ?? '').trim()
    const ownRoute = scanned.path && resolveAppRoute(scanned.path)
    if (ownRoute) return openRoute(ownRoute, text)
    if (!text) return showRawScanResult('')
    if (await tryStaffScan(text)) return
    if (isTicketCode(normalizeCode(text)) && (await tryTicketIntake(text))) return
    return openRoute(routeOf(text), text)
  }

  async function tryStaffScan(text: string): Promise<boolean> {
    if (!getAccessToken()) return false
    const staffCode = parseStaffScanCode(text)
    if (!staffCode && !(await isStaff())) return false
    const code = staffCode || text
    try {
      const { type, brand_id } = bodyOf(await staffApi.resolveStaffScan({ code }))
      if (!type || type === 'unknown') return false
      const url = `/pages/staff/verify?code=${encodeURIComponent(code)}&brand_id=${encodeURIComponent(brand_id ?? 0)}`
      await openPage(url, { missing: t('common.loadFailed') })
      return true
    } catch (error) {
      const reason = reasonOr(error, '')
      if (reason) showToast(reason)
      return false
    }
  }

  async function tryTicketIntake(code: string): Promise<boolean> {
    if (!getAccessToken()) {
      const wantsTo = await confirmDialog({
        title: say('scanTicketNeedLoginTitle'),
        note: say('scanTicketNeedLoginContent'),
        yes: say('scanTicketLoginGo'),
        no: t('common.cancel'),
      })
      if (wantsTo) await openLogin()
      return true
    }
    try {
      const ticket = await whileLoading(t('ticketIntakePage.scanning'), () => submitTicket(code))
      if (ticket && !(ticket.state === 'ok' && (await handOver(ticket)))) showTicketResultCard(ticket)
      return !!ticket
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(t('ticketIntakePage.answerLost'), { duration: 3000 })
      return true
    }
  }

  /** The ticket page shows what was earned, where it can be opened. */
  async function handOver(ticket: HomeScanResult): Promise<boolean> {
    if (!canOpen(INTAKE) || !writeStorageSafe(HOME_SCAN_RESULT_KEY, JSON.stringify(ticket))) return false
    const isOpen = await openPage(pageUrl(INTAKE, { from: 'home_scan', view: 'result' }), { missing: '' })
    if (!isOpen) removeStorageSafe(HOME_SCAN_RESULT_KEY)
    return isOpen
  }

  /** Only pages that this app has; for any other text the member decides. */
  async function openRoute(route: string, text: string): Promise<void> {
    if (!(await openPage(route, { missing: '' }))) return showRawScanResult(text || route)
    // It may lead to this very page.
    if (tellInviter(route) && route.startsWith('/pages/home/')) showToast(say('scanInvited'))
  }

  async function showRawScanResult(scanned: string): Promise<void> {
    const text = scanned.trim()
    if (!text) return showToast(say('scanInvalid'))
    const shown = text.length > MOST_SHOWN ? `${text.slice(0, MOST_SHOWN)}...` : text
    const wantsCopy = await confirmDialog({
      title: say('scanResultTitle'),
      note: `${say('scanResultHint')}\n\n${shown}`,
      yes: t('common.copy'),
      no: t('common.close'),
    })
    if (wantsCopy) await copyText(text, t('common.copied'))
  }

  return { result, startHomeScan }
}
