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
  const keptForm = useKeptForm()
  // The key holds the claim's id, so what is typed about one claim isn't begun under another.
  // `reactive` unwraps the two refs, so whatever is written to the form object lands in `rating`
  // and `words` themselves. The watch isn't immediate: nothing begins until `id` first changes.
  watch(id, (claimId) => keptForm.begin(`claim_${claimId}`, reactive({ rating, words }), { rating: 5, words: '' }))

  const { busy, run: send } = useAction(sendFeedback, { unsaid: 'campusClaim.notSent', reread: reload })
  async function sendFeedback() {
    const content = words.value.trim()
    if (!content) return showToast(say('needWords'))
    // Both are read before the request, as either may change while it is under way. The id tells
    // on return whether the same claim is still shown, and the stars stand in if the answer has no
    // usable rating.
    const [wantedId, stars] = [id.value, rating.value]
    const savedFeedback = bodyOf(await campusClaimApi.sendFeedback(wantedId, { rating: stars, content }))
    // The feedback was sent, but another claim is open by now, or none: its record and its kept
    // form must stay as they are.
    if (id.value !== wantedId || !claim.value) return
    keptForm.forget()
    const feedback = { rating: numberOf(savedFeedback.rating, stars), reward_points: numberOf(savedFeedback.reward_points), content }
    claim.value = { ...claim.value, can_feedback: false, feedback }
    showToast(say('sent'), { done: true })
  }

  return { channel, claim, state, enter, reload, rating, words, busy, send }
}
