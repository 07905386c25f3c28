/**
 * The scan of a shop's channel code. What came of it is shown only once the server has said yes, or that the group is full; a
 * visitor's waits for the login.
 */
import { computed, shallowRef } from 'vue'
import { privateDomainApi, type ChannelScanResult } from '@/api/modules/private-domain'
import { useAction } from '@/composables/useAction'
import { useFleeting } from '@/composables/useFleeting'
import { usePageTimers } from '@/composables/usePageTimers'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken, getEndedSessions } from '@/utils/auth'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openLogin } from '@/utils/navigation'
import { scanCode } from '@/utils/scan-code'

const say = textsOf('privateScanPage')
const SHOWN_MS = 2000
const RESCAN_MS = 300

export function useChannelScan() {
  const result = shallowRef<ChannelScanResult>()
  const { shown: message, show: tell } = useFleeting<string>(SHOWN_MS)
  const { later } = usePageTimers()
  // The channel that waits for the login; 0 for none.
  let waiting = 0
  /** Whose result it is. */
  let scanner = 0

  const { busy: isJoining, run: join } = useAction(async (channel: number) => {
    if (!getAccessToken()) {
      waiting = channel
      return void openLogin()
    }
    // Cleared before asking, so that a later change of session does not join the same channel
    // again.
    waiting = 0
    try {
      const answer = await privateDomainApi.scanChannel(channel)
      // Only a plain true counts as done. A refusal that names a full group is kept as a result as
      // well, but without the vibration.
      const isDone = answer?.success === true
      if (!isDone && !answer?.full_group_of) return tell(answer?.message || say('scanFailed'))
      result.value = answer
      // The count of ended sessions tells whose result this is: once another session has ended,
      // the numbers differ and the result is dropped.
      scanner = getEndedSessions()
      if (isDone) uni.vibrateShort({ type: 'medium', fail: () => {} })
    } catch (error) {
      logger.error('扫码失败:', error)
      // The login has run out, and is asked for already.
      if (!getAccessToken()) waiting = channel
      else tell(say('networkError'))
    }
  })
  onSessionChanged(() => {
    if (scanner !== getEndedSessions()) result.value = undefined
    // Whoever has just logged in is joined to the channel that was scanned before, without a
    // second scan.
    if (waiting && getAccessToken()) void join(waiting)
  })

  const { busy: isScanning, run: scan } = useAction(async () => {
    try {
      const { result: text } = await scanCode('scene', { scanType: ['qrCode'] })
      // Reads the leading number, so "88abc" gives 88. Text without one gives NaN, which is falsy
      // like 0 and counts as no channel code.
      const channel = Number.parseInt(String(text), 10)
      // Not waited for: the scan ends here while the joining goes on, so isBusy looks at both.
      if (channel) void join(channel)
      else tell(say('invalidQrCode'))
    } catch (error) {
      const { errMsg } = (error ?? {}) as { errMsg?: string }
      // Whoever closes the scanner needs no message.
      if (errMsg !== 'scanCode:fail cancel') tell(say('scanFailedMsg', { msg: errMsg || say('unknownError') }))
    }
  })

  function rescan() {
    result.value = undefined
    later(RESCAN_MS, scan)
  }

  return { result, message, isScanning, isJoining, isBusy: computed(() => isScanning.value || isJoining.value), scan, rescan }
}
