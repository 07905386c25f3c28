/** The polls of one tab, and answering them. */
import { ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { communityApi, type VoteRecord } from '@/api/modules/community'
import type { Id } from '@/api/types'
import { currentMember } from '@/components/community/member'
import { useListPage } from '@/composables/useListPage'
import { useRowAction } from '@/composables/useRowAction'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { voteCard, withVote, type VoteCard } from './poll'

export const TABS = ['hot', 'new', 'joined', 'ended'] as const
export type Tab = (typeof TABS)[number]

const PAGE_SIZE = 10
const BELONGS: Record<Tab, (card: VoteCard) => boolean> = {
  hot: ({ isOpen }) => isOpen,
  new: ({ isOpen }) => isOpen,
  // Only the server knows what a member has answered: a list need not say it again.
  joined: () => true,
  ended: ({ isOpen }) => !isOpen,
}

export function usePolls() {
  const tab = ref<Tab>('hot')
  /** The options chosen here: a list that is read anew need not say them. */
  const choices = new Map<string, Id>()
  const keyOf = (id: number) => `${currentMember()} ${id}`
  const withChoice = (record: VoteRecord) => ({ ...record, my_option_id: record.my_option_id || choices.get(keyOf(record.id)) })
  /** Of a page that belongs to another tab as a whole nothing would show: the list reads on by itself. */
  const { items: cards, ...list } = useListPage<VoteCard>((page) => communityApi.getVotes({ page, pageSize: PAGE_SIZE, tab: tab.value }), {
    read: (answer) =>
      extractList<VoteRecord>(answer)
        .map((record) => voteCard(withChoice(record), tab.value === 'joined'))
        .filter(BELONGS[tab.value]),
  })

  async function choose(next: Tab): Promise<void> {
    if (next === tab.value) return
    tab.value = next
    await list.reset()
  }

  const mark = (id: number, choice: number, latest?: Partial<VoteRecord>) => {
    cards.value = cards.value.map((card) => (card.id === id ? withVote(card, choice, latest) : card))
  }

  /** Others vote meanwhile. The vote counts, whether these figures come or not. */
  async function readAgain(id: number, choice: number): Promise<void> {
    const latest = await communityApi.getVoteDetail(id).catch(() => undefined)
    if (latest) mark(id, choice, bodyOf(latest))
  }

  const { run } = useRowAction(async ({ id, options, isAnswered, reward, place }: VoteCard & { place: number }) => {
    if (isAnswered) return
    if (!getAccessToken()) return void openLogin()
    let answer: VoteRecord | null
    try {
      answer = await communityApi.submitVote(id, { option_id: options[place]!.id })
    } catch (error) {
      // The vote may count all the same.
      void list.reload()
      return showToast(reasonOr(error, t('votePage.voteFailed')))
    }
    choices.set(keyOf(id), options[place]!.id)
    mark(id, place, bodyOf(answer))
    showToast(reward ? t('votePage.voteSuccess', { n: reward }) : t('votePage.voted'), { done: true })
    void readAgain(id, place)
  })

  const vote = (card: VoteCard, place: number) => run({ ...card, place })

  return { ...list, tab, cards, choose, vote }
}
