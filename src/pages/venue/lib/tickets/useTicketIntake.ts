/** Handing in paper tickets: a code is scanned or typed, the server says what it is worth, and the device remembers. */
import { reactive, ref, shallowRef } from 'vue'
import { ticketApi } from '@/api/modules/ticket'
import { useAction } from '@/composables/useAction'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf, recordOf, textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { scanCode } from '@/utils/scan-code'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { readStorageSafe, removeStorageSafe } from '@/utils/storage'
import { coinsIn, HOME_SCAN_RESULT_KEY, stateOfRefusal, tailOf, TICKET_ANSWERS, type TicketState } from '@/subjects/sales/tickets'
import { isIncomplete, isTicketCode, withoutBlanks } from './codes'
import { addToHistory, readHistory } from './history'

export interface TicketIntakeResult {
  state: TicketState
  /** What the server said about it. */
  message: string
  goldEggs: number
  /** In yuan. */
  faceValue: number
  ticketTypeName: string
  code: string
  tail: string
  storeId: number
  incomplete: boolean
}

/** Where tickets are handed in, as far as it is known. */
export interface TicketPlace {
  storeId: number
  storeName: string
  staffKey: string
}

export interface TicketIntakeFigures {
  adIntegral: number | null
  todayCount: number | null
  todayGoldEggs: number | null
}
const NO_FIGURES: TicketIntakeFigures = { adIntegral: null, todayCount: null, todayGoldEggs: null }

export function useTicketIntake(place: TicketPlace, { hasScanner = true } = {}) {
  const isLoggedIn = ref(false)
  const hasScanFailed = ref(false)
  const result = shallowRef<TicketIntakeResult>()
  const history = shallowRef(readHistory())
  const figures = shallowRef(NO_FIGURES)
  const manual = reactive({ isShown: false, text: '' })
  let reads = 0

  /** Runs each time the page is seen: the member may have logged in, or out. */
  function show(): void {
    isLoggedIn.value = !!getAccessToken()
    if (isLoggedIn.value) void readFigures()
    else figures.value = NO_FIGURES
  }

  async function readFigures(): Promise<void> {
    const current = ++reads
    const answer = await ticketApi.getTicketBalance().catch(() => undefined)
    if (!answer || current !== reads || !getAccessToken()) return
    figures.value = {
      adIntegral: coinsIn(answer),
      todayCount: coinsIn(answer.today_count),
      todayGoldEggs: coinsIn(answer.today_gold_eggs),
    }
  }

  function settle(code: string, outcome: Partial<TicketIntakeResult> & { state: TicketState }, at = Date.now()): void {
    const report = { message: '', goldEggs: 0, faceValue: 0, ticketTypeName: '', tail: tailOf(code), ...outcome }
    result.value = { code, storeId: place.storeId, incomplete: isIncomplete(code), ...report }
    const { state, tail, goldEggs, faceValue, ticketTypeName } = report
    history.value = addToHistory(history.value, { state, tail, goldEggs, faceValue, ticketTypeName, at })
  }

  let once = requestKeys()
  const { busy, run: send } = useAction(async (code: string, source: 'scanner' | 'manual') => {
    result.value = undefined
    try {
      const answer = await ticketApi.submitTicketIntake({
        // Whether scanned or typed after an answer that got lost, it is the same ticket.
        ...once({ code }),
        ...(place.storeId && { store_id: place.storeId }),
        device: 'miniprogram',
        source,
        ...(place.staffKey && { staff_key: place.staffKey }),
      })
      // It was heard: the same code once more is a new scan.
      once = requestKeys()
      const state = TICKET_ANSWERS.find((one) => one === answer?.status) ?? 'unknown'
      settle(code, {
        state,
        message: textOf(answer?.message),
        goldEggs: state === 'ok' ? numberOf(answer.gold_eggs) : 0,
        faceValue: numberOf(answer?.face_value),
        ticketTypeName: textOf(answer?.ticket_type_name),
        storeId: numberOf(answer?.store_id) || place.storeId,
      })
      const adIntegral = coinsIn(answer?.balance)
      if (adIntegral !== null) figures.value = { ...figures.value, adIntegral }
      place.storeName ||= textOf(answer?.store_name)
      void readFigures()
    } catch (error) {
      if (isAlreadyTold(error)) return
      // Nobody knows whether it got there: asked again, the server tells.
      const { bizCode, statusCode } = error as { bizCode?: unknown; statusCode?: unknown }
      const wasHeard = bizCode !== undefined || Math.floor(numberOf(statusCode) / 100) === 4
      if (!wasHeard) return showToast(t('ticketIntakePage.answerLost'), { duration: 3000 })
      const message = reasonOr(error, '')
      settle(code, { state: stateOfRefusal(message), message })
    }
  })

  /** Answers whether the code was taken; half a code is told of here, without asking the server. */
  function submit(text: string, source: 'scanner' | 'manual'): boolean {
    const code = withoutBlanks(text)
    if (isTicketCode(code)) void send(code, source)
    else if (code && isIncomplete(code)) settle(code, { state: 'unknown' })
    else {
      showToast(t('ticketIntakePage.manualInvalid'))
      return false
    }
    return true
  }

  async function scan(): Promise<void> {
    if (!getAccessToken()) return void openLogin()
    if (busy.value) return
    if (!hasScanner) return openManual()
    hasScanFailed.value = false
    try {
      const { result: text } = await scanCode('ticket', {
        onlyFromCamera: true,
        scanType: ['datamatrix', 'pdf417', 'qrCode', 'barCode'],
      })
      submit(text ?? '', 'scanner')
    } catch {
      hasScanFailed.value = true
    }
  }

  function openManual(): void {
    if (getAccessToken()) Object.assign(manual, { isShown: true, text: '' })
    else void openLogin()
  }
  const closeManual = () => void Object.assign(manual, { isShown: false, text: '' })
  const confirmManual = () => void (!busy.value && submit(manual.text, 'manual') && (manual.isShown = false))

  /** What a scan on the home page has brought is shown here, once. */
  function takeOver(): void {
    const found = recordOf(readStorageSafe<unknown>(HOME_SCAN_RESULT_KEY, ''))
    removeStorageSafe(HOME_SCAN_RESULT_KEY)
    if (found.state !== 'ok') return
    const code = textOf(found.code)
    const outcome = {
      state: 'ok' as const,
      goldEggs: numberOf(found.goldEggs),
      faceValue: numberOf(found.faceValue),
      ticketTypeName: textOf(found.ticketTypeName),
      tail: textOf(found.tail) || tailOf(code),
      storeId: numberOf(found.storeId),
      incomplete: false,
    }
    settle(code, outcome, numberOf(found.at) || Date.now())
    const adIntegral = coinsIn(found.balance)
    if (adIntegral !== null) figures.value = { ...figures.value, adIntegral }
  }

  return {
    isLoggedIn,
    busy,
    hasScanFailed,
    result,
    history,
    figures,
    manual,
    show,
    scan,
    openManual,
    closeManual,
    confirmManual,
    takeOver,
  }
}
