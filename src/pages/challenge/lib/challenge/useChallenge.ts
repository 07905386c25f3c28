/** One challenge: how the member stands, what the button at the foot does, and signing up. */
import { onShow } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { SIGNUP } from '@/api/codes/challenge'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import { challengeApi, type ChallengeRank, type ChallengeRecord } from '@/api/modules/challenge'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { parseServerTime, serverNow } from '@/utils/server-time'
import { keptSummary } from '../complete/summary'
import { challengeOf, signupOf } from './records'
import './texts'

export const sayOfChallenge = textsOf('challenge')
const say = sayOfChallenge

/** None until the member has signed up, and where nobody had to look at it. */
export const auditOf = ({ mine }: ChallengeRecord): number | undefined => signupOf(mine?.audit_status)

/** What the one button says, and what a tap on it does; nothing where it only says why. */
export function footOf(challenge: ChallengeRecord): { words: string; act?: 'join' | 'ride' } {
  const { mine, need_audit, closed_reason, end_time } = challenge
  const isOver = !!closed_reason && (parseServerTime(end_time) ?? Infinity) <= serverNow()
  const status = auditOf(challenge)
  if (isOver) return { words: closed_reason }
  if (!mine || status === SIGNUP.refused) return { words: say(mine ? 'applyAgain' : need_audit ? 'apply' : 'signUp'), act: 'join' }
  if (status === SIGNUP.waiting) return { words: say('isWaiting') }
  return closed_reason ? { words: closed_reason } : { words: say('ride'), act: 'ride' }
}

export const rewardOf = ({ reward_config }: ChallengeRecord): string => {
  const { integral, coupon_id, badge } = reward_config ?? {}
  return [numberOf(integral) > 0 && say('eggs', { n: numberOf(integral) }), coupon_id && say('coupon'), badge].filter(Boolean).join(' · ')
}

export function useChallenge() {
  /** There was an answer, and nothing in it. */
  const isBlank = ref(false)
  const loadChallengeDetail = (id: string) =>
    orMissing(
      challengeApi.getChallenge(id).then((answer) => {
        const found = challengeOf(bodyOf(answer))
        isBlank.value = !found.id && !found.challenge_name
        return found.id ? found : undefined
      }),
    )
  const detail = useRecord(loadChallengeDetail)
  const ranking = useRecord(async (id: string) => extractList<ChallengeRank>(await challengeApi.getChallengeRanking(id)))
  const challenge = detail.record
  /** Of which a film can be made; the phone knows one that the server doesn't name. */
  const lastTrack = computed(() => {
    const keptRun = keptSummary()
    return challenge.value?.mine?.track_id || (keptRun && keptRun.challenge_id === challenge.value?.id ? keptRun.track_id : 0)
  })

  function open(id = '') {
    if (!Number(id)) {
      detail.state.value = 'missing'
      return
    }
    void detail.open(id)
    void ranking.open(id)
  }
  const reload = () => Promise.all([detail.reload(), ranking.reload()])
  // Whoever waits for an answer comes back to look for it, and so does who found nothing.
  onShow(() => {
    const isWaiting = challenge.value ? auditOf(challenge.value) === SIGNUP.waiting : detail.state.value === 'missing'
    if (isWaiting) void detail.reload()
  })

  const foot = computed(() => challenge.value && footOf(challenge.value))
  const { busy, run: act } = useAction(takePart, { unsaid: 'challenge.notJoined', afterwards: reload })
  async function takePart() {
    const { id, challenge_name } = challenge.value!
    if (foot.value?.act === 'ride')
      return openPage(pageUrl('/pages/challenge/record', { challenge_id: id, sport_type: 'ride', challenge_name }))
    if (foot.value?.act !== 'join') return
    if (!getAccessToken()) return openLogin()
    const { audit_status, message } = bodyOf(await challengeApi.joinChallenge(id))
    const isWaiting = signupOf(audit_status) === SIGNUP.waiting
    detail.record.value = challengeOf({ ...challenge.value!, mine: { audit_status } } as Foreign<ChallengeRecord>)
    showToast(message || say(isWaiting ? 'applied' : 'joined'), { done: !isWaiting })
  }

  return { challenge, state: detail.state, isBlank, lastTrack, ranking, open, reload, foot, busy, act }
}
