/** One thing that the student has claimed, and what they say about it. */
import { reactive, ref, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { campusClaimApi, type CampusClaim } from '@/api/modules/campus-claims'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { campusClaimOf } from '@/subjects/campus/records'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { useChannelRecord } from '../channel/useChannelRecord'

const say = textsOf('campusClaim')

export function useClaim() {
  const {
    channel,
    id,
    record: claim,
    state,
    enter,
    reload,
  } = useChannelRecord<CampusClaim>(campusClaimApi.getClaim, { tellsChannel: true, as: campusClaimOf<CampusClaim> })
  const rating = ref(5)
  const words = ref('')
  const kept = useKeptForm()
  watch(id, (claimId) => kept.begin(`claim_${claimId}`, reactive({ rating, words }), { rating: 5, words: '' }))

  const { busy, run: send } = useAction(sendFeedback, { unsaid: 'campusClaim.notSent' })
  async function sendFeedback() {
    const content = words.value.trim()
    if (!content) return showToast(say('needWords'))
    const [wanted, stars] = [id.value, rating.value]
    const given = bodyOf(await campusClaimApi.sendFeedback(wanted, { rating: stars, content }))
    if (id.value !== wanted || !claim.value) return
    kept.forget()
    const feedback = { rating: numberOf(given.rating, stars), reward_points: numberOf(given.reward_points), content }
    claim.value = { ...claim.value, can_feedback: false, feedback }
    showToast(say('sent'), { done: true })
  }

  return { channel, claim, state, enter, reload, rating, words, busy, send }
}
