/** One thing that the student has claimed, and what they say about it. */
import { ref } from 'vue'
import { campusClaimApi, type CampusClaim } from '@/api/modules/campus-claims'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { useChannelRecord } from '../channel/useChannelRecord'

const say = textsOf('campusClaim')

export function useClaim() {
  const { channel, record: claim, state, enter, reload } = useChannelRecord<CampusClaim>(campusClaimApi.getClaim, { tellsChannel: true })
  const rating = ref(5)
  const words = ref('')

  const { busy, run: send } = useAction(async () => {
    const content = words.value.trim()
    if (!content) return showToast(say('needWords'))
    const { claim_id } = claim.value!
    const given = await campusClaimApi.sendFeedback(claim_id, { rating: rating.value, content })
    if (claim.value?.claim_id !== claim_id) return
    claim.value = { ...claim.value, can_feedback: false, feedback: { ...given, content } }
    showToast(say('sent'), { done: true })
  })

  return { channel, claim, state, enter, reload, rating, words, busy, send }
}
