/** A poll as its card shows it. */
import type { VoteRecord } from '@/api/modules/community'
import type { Id } from '@/api/types'
import { figureIn, numberOf } from '@/utils/fields'
import { sayAgo } from '@/utils/say-time'

export interface VoteCard {
  id: number
  title: string
  desc: string
  /** "03-14" */
  time: string
  isOpen: boolean
  options: { id: Id; text: string; votes: number; percent: number }[]
  totalVotes: number
  /** Not every server counts them. */
  comments?: number
  /** Gold eggs that an answer brings or has brought. */
  reward: number
  /** The place of the option that this member chose, -1 while that is unknown. */
  choice: number
  isAnswered: boolean
}

const optionsOf = (options: Partial<VoteRecord>['options'], total: number): VoteCard['options'] =>
  (options ?? []).map(({ id, name, votes }) => ({
    id,
    text: name || '',
    votes: numberOf(votes),
    percent: total ? Math.round((numberOf(votes) / total) * 100) : 0,
  }))

/** A list of what the member has answered need not say how. */
export function voteCard(record: Partial<VoteRecord> & { id: number }, isAnswered = false): VoteCard {
  const totalVotes = numberOf(record.total_votes)
  const options = optionsOf(record.options, totalVotes)
  const isOpen = Number(record.status) === 1
  const choice = options.findIndex(({ id }) => id === record.my_option_id)
  return {
    id: record.id,
    title: record.title || '',
    desc: record.desc || '',
    time: sayAgo(record.created_at),
    isOpen,
    options,
    totalVotes,
    comments: figureIn(record, 'comment_count'),
    reward: isOpen || choice >= 0 ? numberOf(record.reward) : 0,
    choice,
    isAnswered: isAnswered || choice >= 0,
  }
}

/** The newest figures on a card that has been answered. What an answer of the server leaves out stays as it was. */
export function withVote(card: VoteCard, choice: number, latest: Partial<VoteRecord> | null | undefined): VoteCard {
  const totalVotes = numberOf(latest?.total_votes) || card.totalVotes
  return {
    ...card,
    choice,
    isAnswered: true,
    totalVotes,
    options: latest?.options?.length ? optionsOf(latest.options, totalVotes) : card.options,
  }
}
