/** One vote with its candidates. Until it has come, an example stands in its place, which nobody can vote in. */
import { computed, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import { communityApi, type VoteOption, type VoteRecord } from '@/api/modules/community'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { figureIn, idOf, numberOf, rowsOf, textOf, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { resolveImageUrl } from '@/utils/server-address'

const say = textsOf('voteDetailPage')
const EXAMPLE = [
  [128, 42],
  [95, 31],
  [52, 17],
  [30, 10],
]
const example = (): Partial<VoteRecord> & { options: VoteOption[] } => ({
  title: say('sampleTitle'),
  description: say('sampleNote'),
  remainTime: say('sampleTime'),
  options: say('sampleNames')
    .split('、')
    .map((name, i) => ({ id: i + 1, name, votes: EXAMPLE[i]![0]!, percent: EXAMPLE[i]![1]! })),
})

const optionOf = (option: Foreign<VoteOption>): VoteOption => ({
  id: idOf(option.id),
  name: textOf(option.name),
  image: resolveImageUrl(option.image),
  votes: numberOf(option.votes),
  percent: figureIn(option, 'percent'),
  voted: !!option.voted,
})
const votesIn = (options: VoteOption[]) => options.reduce((sum, { votes }) => sum + votes, 0)
function withShares(options: VoteOption[]): VoteOption[] {
  const total = votesIn(options)
  return options.map((option) => ({ ...option, percent: total ? Math.round((100 * option.votes) / total) : 0 }))
}

const pollIn = (answer: unknown): VoteRecord | undefined => {
  const poll = bodyOf<VoteRecord>(answer as VoteRecord)
  if (!poll.id && !poll.options) return undefined
  const options = rowsOf(poll.options).map(optionOf)
  return { ...poll, options: options.some(({ percent }) => percent === undefined) ? withShares(options) : options } as VoteRecord
}

/** For an answer that only says that the vote counts. */
function withVote(poll: VoteRecord, chosen: VoteOption['id']): VoteRecord {
  const options = poll.options.map((option) => (option.id === chosen ? { ...option, voted: true, votes: option.votes + 1 } : option))
  return { ...poll, options: withShares(options) }
}

export function useVote() {
  const problem = ref('')
  /** Nobody runs a vote now, so that only the example is left. */
  const isNone = ref(false)
  const { record, state, open, reload } = useRecord<VoteRecord, [string]>(
    async (wantedId): Promise<VoteRecord | undefined> => {
      // Read again, the first of the list may be another one by then.
      const id = wantedId || record.value?.id || extractList<VoteRecord>(await communityApi.getVotes({ page: 1, page_size: 1 }))[0]?.id
      isNone.value = !id
      return id ? pollIn(await orMissing(communityApi.getVoteDetail(id), REFUSED.notThere)) : undefined
    },
    { keeps: true },
  )
  const shown = computed(() => record.value ?? example())

  const { run: vote } = useAction(async (option: VoteOption) => {
    if (option.voted) return
    const poll = record.value
    if (!poll?.id) {
      problem.value = say('voteFailedRetry')
      return
    }
    if (!getAccessToken()) return void openLogin()
    try {
      const latest = pollIn(await communityApi.submitVote(poll.id, { option_id: option.id }))
      record.value = latest?.options.length ? latest : withVote(poll, option.id)
      problem.value = ''
      showToast(say('voteSuccessToast'), { done: true })
    } catch (error) {
      problem.value = reasonOr(error, say('voteFailedRetry'))
    }
  })

  return {
    state,
    open,
    reload,
    shown,
    isNone,
    isReal: computed(() => !!record.value),
    isOver: computed(() => record.value?.status === 0),
    /** Nothing is chosen yet. */
    canVote: computed(() => record.value?.status !== 0 && !shown.value.options.some(({ voted }) => voted)),
    total: computed(() => votesIn(shown.value.options)),
    problem,
    vote,
  }
}
