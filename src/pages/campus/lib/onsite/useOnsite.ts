/** Handing out samples at a stall: who has the pass phrase of the event joins it, and checks one code after the other. */
import { ref, shallowRef, watch } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { extractList } from '@/api/helpers'
import { campusOnsiteApi, type OnsiteEvent, type OnsitePickup } from '@/api/modules/campus-onsite'
import { useAction } from '@/composables/useAction'
import { scrambleToken, unscrambleToken } from '@/utils/auth'
import { textsOf } from '@/utils/i18n'
import { CAMPUS_ONSITE_TOKEN_KEY } from '@/subjects/members/member-keys'
import { failureText } from '@/utils/platform'
import { isRefusal, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { codeIn, scanCode } from '@/utils/scan-code'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

const say = textsOf('campusOnsite')
const normalized = (phrase: unknown) =>
  String(phrase ?? '')
    .trim()
    .toUpperCase()

/** The server has looked at the phrase and won't have it. After too many wrong ones it only wants a pause. */
const isTurnedAway = (error: unknown) => isRefusal(error) && !isRefused(error, REFUSED.notClaimable)

export function useOnsite() {
  const phrase = ref('')
  /** The one that the server has taken. */
  const accepted = ref('')
  const event = shallowRef<OnsiteEvent>()
  /** Unknown until it has been read. */
  const recent = shallowRef<OnsitePickup[]>()
  const isRecentLost = ref(false)
  const code = ref('')
  const joinError = ref('')
  const result = ref('')
  const isGood = ref(false)

  function forget(): void {
    event.value = undefined
    accepted.value = code.value = ''
    recent.value = undefined
    tell('')
    removeStorageSafe(CAMPUS_ONSITE_TOKEN_KEY)
  }

  /** Once more after each code, for the new counts: what fails then is not told, or it would be taken for the code's. */
  const { busy: joining, run: join } = useAction(async () => {
    const wantedPhrase = normalized(phrase.value)
    joinError.value = wantedPhrase ? '' : say('needPhrase')
    if (!wantedPhrase) return
    try {
      event.value = (await campusOnsiteApi.logIn(wantedPhrase)) ?? {}
      accepted.value = phrase.value = wantedPhrase
      writeStorageSafe(CAMPUS_ONSITE_TOKEN_KEY, scrambleToken(wantedPhrase))
      void readRecent()
    } catch (error) {
      // A lost connection sends nobody away.
      if (isTurnedAway(error)) forget()
      if (!event.value) joinError.value = reasonOr(error, say('badPhrase'))
    }
  })

  async function readRecent(): Promise<void> {
    if (!accepted.value) return
    const token = accepted.value
    const answer = await campusOnsiteApi.getRecent(token).then(extractList<OnsitePickup>, () => undefined)
    if (token !== accepted.value) return
    isRecentLost.value = !answer
    if (answer) recent.value = answer
  }
  const { busy: refreshing, run: refresh } = useAction(readRecent)

  function tell(words: string, good = false): void {
    result.value = words
    isGood.value = good
  }

  // What was said of the last code must not be taken for the next one.
  watch(code, (typed) => typed && tell(''), { flush: 'sync' })

  let once = requestKeys()
  const { busy: verifying, run: send } = useAction(async (digits: string) => {
    tell('')
    try {
      const { note } = (await campusOnsiteApi.verify(once({ token: accepted.value, code: digits }))) ?? {}
      once = requestKeys()
      tell(note || say('done'), true)
      code.value = ''
    } catch (error) {
      return tell(reasonOr(error, say('failed')))
    }
    // Counts that were on their way don't know of this one.
    const isOld = joining.value
    void join().then(() => void (isOld && accepted.value && join()))
  })

  function verify(): Promise<void> | void {
    const digits = code.value.replace(/\D/g, '')
    return digits.length === 6 ? send(digits) : tell(say('sixDigits'))
  }

  const { busy: scanning, run: scan } = useAction(async () => {
    try {
      const { result: scanned } = await scanCode('guest', { scanType: ['qrCode', 'barCode'] })
      code.value = codeIn(scanned)
    } catch (error) {
      if (!failureText(error).includes('cancel')) tell(say('scanFailed'))
      return
    }
    void verify()
  })

  function open({ token }: { token?: string }): Promise<void> | void {
    phrase.value = normalized(token || unscrambleToken(String(readStorageSafe(CAMPUS_ONSITE_TOKEN_KEY, '')), CAMPUS_ONSITE_TOKEN_KEY))
    if (phrase.value) return join()
  }

  function leave(): void {
    forget()
    phrase.value = ''
  }

  return {
    phrase,
    event,
    recent,
    isRecentLost,
    code,
    joinError,
    result,
    isGood,
    joining,
    verifying,
    scanning,
    refreshing,
    open,
    join,
    verify,
    scan,
    refresh,
    leave,
  }
}
