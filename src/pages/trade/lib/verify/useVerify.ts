/** Using up one code. Nothing brings it back, so the page asks first, however it was opened. */
import { computed, ref, shallowRef } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { bodyOf } from '@/api/helpers'
import { couponApi } from '@/api/modules/coupon'
import { useAction } from '@/composables/useAction'
import { readPosition } from '@/stores/city/footprint'
import { t } from '@/utils/i18n'
import { isAlreadyTold, isRefusal, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { within } from '@/utils/within'
import { toUsedCode } from './answers'

const PLACE_MS = 2000

/** The server looked at the code and said no. Otherwise nobody knows, and the same request may be sent again. */
const isFinal = (error: unknown) => isRefusal(error) && !isAlreadyTold(error) && !isRefused(error, REFUSED.tooFast)

/** It shows which shop the member is a guest of. Nobody waits long for it, or is asked. */
async function placeNow() {
  const place = await within(PLACE_MS, readPosition())
  return place && { latitude: place.latitude, longitude: place.longitude }
}

export function useVerify() {
  const code = ref('')
  const used = shallowRef<ReturnType<typeof toUsedCode>>()
  /** Why it was refused. */
  const refusal = ref('')
  const hasNoAnswer = ref(false)
  const once = requestKeys()

  const step = computed(() => (used.value ? 'done' : refusal.value ? 'refused' : 'ask'))

  function open(givenCode = ''): void {
    code.value = givenCode.trim()
    if (!code.value) refusal.value = t('verifyResultPage.invalidOrExpired')
  }

  const { busy, run: verify } = useAction(async () => {
    hasNoAnswer.value = false
    try {
      const answer = toUsedCode(bodyOf(await couponApi.verifyCoupon({ ...once({ code: code.value }), ...(await placeNow()) })))
      if (answer.success) used.value = answer
      else refusal.value = answer.message || t('verifyResultPage.invalidOrExpired')
    } catch (error) {
      if (isFinal(error)) refusal.value = reasonOr(error, t('verifyResultPage.invalidOrExpired'))
      else hasNoAnswer.value = true
    }
  })

  return { code, used, refusal, hasNoAnswer, step, busy, open, verify }
}
