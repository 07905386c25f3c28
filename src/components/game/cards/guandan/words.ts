/** Guandan cards, plays and seats as the table shows and names them. */
import { makeJokerCard, parsePlayingCard } from '@/game-kit/rules/cards'
import { isWild, RANKS, type GuandanCard, type LevelRank } from '@/game-kit/rules/guandan/cards'
import type { GuandanPlay } from '@/game-kit/rules/guandan/plays'
import { textsOf } from '@/utils/i18n'
import { joined } from '@/utils/tables'
import { cardName } from '../card-name'
import type { TableCard } from '../types'
import './texts'

const say = textsOf('guandanCards')

const faceOf = ({ suit, rank }: GuandanCard) =>
  suit === 'X' ? makeJokerCard(rank === 'RJ' ? 'big' : 'small') : parsePlayingCard(suit + rank)
export const tableCard = (card: GuandanCard, level: LevelRank): TableCard => ({
  id: card.id,
  ...faceOf(card),
  wild: isWild(card, level),
  level: card.rank === level,
})

/** "对子 K", "顺子 3-7": wild cards hide what a play stands for. */
export function sayPlay({ type, topRank, rank, chain, cards }: GuandanPlay): string {
  if (type === 'joker_bomb') return say('typeJokerBomb')
  const joker = cards.find(({ rank: cardRank }) => cardRank === topRank && cardRank.endsWith('J') && cardRank.length > 1)
  const ranks = type.startsWith('straight') ? 5 : chain
  const lowest = ranks && `${RANKS[rank - ranks - 1] ?? 'A'}-`
  return `${say(`type${joined(type)}`)} ${joker ? cardName(faceOf(joker)) : `${lowest || ''}${topRank}`}`
}

/** The next to play sits on the right. */
export const seatName = (seat: number): string => say((['seatYou', 'seatRight', 'seatPartner', 'seatLeft'] as const)[seat]!)
