/** One vote with its candidates. Until it has come, an example stands in its place, which nobody can vote in. */
import { computed, ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { communityApi, type VoteOption, type VoteRecord } from '@/api/modules/community'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import type { ApiRequestError } from '@/utils/request/errors'

const EXAMPLE = [
  [128, 42],
  [95, 31],
  [52, 17],
  [30, 10],
]
const example = (): Partial<VoteRecord> & { options: VoteOption[] } => ({
  title: t('voteDetailPage.sampleTitle'),
  description: t('voteDetailPage.sampleNote'),
  remainTime: t('voteDetailPage.sampleTime'),
  options: t('voteDetailPage.sampleNames')
    .split('、')
    .map((name, i) => ({ id: i + 1, name, votes: EXAMPLE[i]![0]!, percent: EXAMPLE[i]![1]! })),
})

export function useVote() {
  const problem = ref('')
  const { record, state, open, reload } = useRecord(async (wanted: string) => {
    const id = wanted || extractList<VoteRecord>(await communityApi.getVotes({ page: 1, page_size: 1 }))[0]?.id
    if (!id) return undefined
    return communityApi.getVoteDetail(id).then(
      (answer) => bodyOf<VoteRecord>(answer) as VoteRecord,
      (error: ApiRequestError) => (Number(error.bizCode) === 404 ? undefined : Promise.reject(error)),
    )
  })
  const shown = computed(() => record.value ?? example())

  const { run: vote } = useAction(async (option: VoteOption) => {
    if (option.voted) return
    const id = record.value?.id
    if (!id) {
      problem.value = t('voteDetailPage.voteFailedRetry')
      return
    }
    if (!getAccessToken()) return void openLogin()
    try {
      record.value = bodyOf<VoteRecord>(await communityApi.submitVote(id, { option_id: option.id })) as VoteRecord
      problem.value = ''
      showToast(t('voteDetailPage.voteSuccessToast'), { done: true })
    } catch (error) {
      problem.value = reasonOr(error, t('voteDetailPage.voteFailedRetry'))
    }
  })

  return {
    state,
    open,
    reload,
    shown,
    isReal: computed(() => !!record.value),
    isOver: computed(() => record.value?.status === 0),
    /** Nothing is chosen yet. */
    canVote: computed(() => record.value?.status !== 0 && !shown.value.options.some(({ voted }) => voted)),
    total: computed(() => shown.value.options.reduce((sum, { votes }) => sum + votes, 0)),
    problem,
    vote,
  }
}
