/** Sends a code by SMS, at most one a minute: if (await send(form.phone)) showToast(t('bindPhonePage.codeSent')) */
import { computed, ref } from 'vue'
import { authApi } from '@/api/modules/auth'
import type { TextKey } from '@/utils/i18n'
import { serverNow } from '@/utils/server-time'
import { useAction } from './useAction'
import { useCountdown } from './useCountdown'

const PAUSE_MS = 60_000

/** `request` asks for a code that counts elsewhere than at a login; `unsaid` as in `useAction`. */
export function useSmsCode(
  request: (phone: string) => Promise<unknown> = (phone) => authApi.sendSmsCode({ phone }),
  { unsaid }: { unsaid?: TextKey } = {},
) {
  const nextAt = ref<number>()
  const { msLeft } = useCountdown(() => nextAt.value)
  /** Until the next code can be sent. */
  const secondsLeft = computed(() => Math.ceil(msLeft.value / 1000))

  const { busy: isSending, run: send } = useAction(
    async (phone: string) => {
      if (secondsLeft.value) return false
      await request(phone)
      nextAt.value = serverNow() + PAUSE_MS
      return true
    },
    { unsaid },
  )

  return { secondsLeft, isSending, send }
}
