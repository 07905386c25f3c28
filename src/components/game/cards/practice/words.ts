/** Cards, plays and seats of a practice round, as the table shows and names them. */
import { CARD_RANKS, makeJokerCard } from '@/game-kit/rules/cards'
import { isBomb, type PracticeCard, type PracticePlay } from '@/game-kit/rules/practice/plays'
import type { PracticeRound } from '@/game-kit/rules/practice/round'
import { textsOf } from '@/utils/i18n'
import { cardName } from '../card-name'
import type { CardRival, TableCard } from '../types'
import './texts'

const say = textsOf('practiceCards')
const FACES = { right: 'panda', partner: 'zodiac_rabbit', left: 'fox' }

/** Above the king come the ace and the 2. */
const rankName = (rank: number) => CARD_RANKS[(rank - 1) % 13]!
export const tableCard = ({ id, rank, suit }: PracticeCard): TableCard => ({
  id,
  ...(suit ? { suit, rank: rankName(rank) } : makeJokerCard(rank === 17 ? 'big' : 'small')),
})
/** From the highest, as one holds them. */
export const tableHand = (cards: readonly PracticeCard[]): TableCard[] => cards.map(tableCard).reverse()

/** "对子 K", "顺子 3-7". */
export function sayPlay({ type, key, cards }: PracticePlay): string {
  const [first, last] = [cards[0]!, cards.at(-1)!]
  if (isBomb({ type, key, cards }) && !first.suit) return say(type)
  const isRun = type.endsWith('straight') || type === 'airplane'
  const rank = key < 16 ? rankName(key) : cardName(tableCard(last))
  return `${say(type)} ${rank}${isRun ? `-${rankName(last.rank)}` : ''}`
}

/** The next to play sits on the right. */
const placeOf = (seat: number, { hands }: PracticeRound) =>
  seat === 0 ? 'you' : seat === 1 ? 'right' : seat === hands.length - 1 ? 'left' : 'partner'
export const seatName = (seat: number, round: PracticeRound): string => say(placeOf(seat, round))

/** That a seat has passed, or what it laid last. Of whoever has the play on the table, nothing need be said. */
function didLast({ out, history, turn, top }: PracticeRound, seat: number): string {
  const place = out.indexOf(seat)
  if (place >= 0) return say('placeFmt', { n: place + 1 })
  const ownActions = history.filter((action) => action.seat === seat)
  if (top?.seat === seat) return ''
  if (turn !== seat && ownActions.length && !ownActions.at(-1)!.play) return say('passed')
  const last = ownActions.filter(({ play }) => play).at(-1)?.play
  return last ? say('lastPlay', { play: sayPlay(last) }) : say('noPlayYet')
}

export const rivalsIn = (round: PracticeRound, roles: readonly string[] = []): CardRival[] =>
  round.hands
    .map((hand, seat) => ({
      id: seat,
      name: seatName(seat, round),
      icon: FACES[placeOf(seat, round) as keyof typeof FACES],
      left: hand.length,
      role: roles[seat],
      did: didLast(round, seat),
      lit: round.winner === undefined && round.turn === seat,
    }))
    .slice(1)
    .reverse()

export function beatIn(round: PracticeRound, nameOf = (seat: number) => seatName(seat, round)) {
  const { top } = round
  if (!top) return { words: say('tableEmpty') }
  return { words: say('laid', { name: nameOf(top.seat), play: sayPlay(top.play) }), cards: top.play.cards.map(tableCard) }
}
