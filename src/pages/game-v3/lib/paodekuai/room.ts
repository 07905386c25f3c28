/** Paodekuai against two members, as its rules and its table know it. */
import type { PaodekuaiTable } from '@/api/modules/game-room'
import { beatIn, rivalsIn, sayPlay, tableHand } from '@/components/game/cards/practice/words'
import { faceOf } from '@/components/game/cards/room/read-table'
import type { CardRoomGame } from '@/components/game/cards/room/types'
import { parsePlayingCard } from '@/game-kit/rules/cards'
import { DEALS } from '@/game-kit/rules/practice/deals'
import { PAODEKUAI } from '@/game-kit/rules/practice/games'
import { beats, listPlays, readPlay, sortCards, type PracticeCard } from '@/game-kit/rules/practice/plays'
import type { PracticeRound } from '@/game-kit/rules/practice/round'
import { t, textsOf } from '@/utils/i18n'
import './texts'

const say = textsOf('paodekuaiPracticePage')
const { sizes } = PAODEKUAI
const SEATS = ['you', 'right', 'left'] as const

/** Each deal shares out the whole pack. */
const PACK = DEALS.paodekuai.easy.flat()
const RANKS: Record<string, number> = { 10: 10, J: 11, Q: 12, K: 13, A: 14, 2: 15 }

/** Servers write an ace of spades in several ways: "S14", "SA", "spade-A". */
function cardOf(id: string): PracticeCard {
  const face = faceOf(id)
  const { suit, rank } = parsePlayingCard(face)
  return { id, suit, rank: RANKS[rank] ?? Number(/\d+$/.exec(face)?.[0]) }
}
const cardsOf = (ids: string[]): PracticeCard[] => sortCards(ids.map(cardOf).filter(({ rank }) => rank))

export const PAODEKUAI_ROOM: CardRoomGame<PaodekuaiTable, PracticeRound> = {
  code: 'paodekuai',
  name: () => say('game'),
  seats: 3,
  seatName: (seat) => t(`practiceCards.${SEATS[seat]!}`),
  read({ my_hand, winner_seat = -1 }, { at, counts, turn, top, history }) {
    const winner = winner_seat < 0 ? undefined : at(winner_seat)
    const play = top && readPlay(cardsOf(top.cards), sizes)
    return {
      hands: counts.map((count, seat) => (seat ? PACK.slice(0, count) : cardsOf(my_hand))),
      turn,
      top: play && { seat: top.seat, play },
      passes: 0,
      history: history.map(({ seat, cards }) => ({ seat, play: readPlay(cardsOf(cards), sizes) })),
      out: winner === undefined ? [] : [winner],
      winner,
    }
  },
  look: (round, nameOf) => ({ hand: tableHand(round.hands[0]!), rivals: rivalsIn(round), beat: beatIn(round, nameOf) }),
  judge({ top }, cards) {
    const play = readPlay(cardsOf(cards), sizes)
    return play && { name: sayPlay(play), isHigher: beats(play, top?.play) }
  },
  isStuck: ({ hands, top }) => !listPlays(hands[0]!, sizes, top?.play).length,
  outcomeAt({ winner_seat: winner = -1, my_seat_index: mySeat }) {
    return winner < 0 ? undefined : winner === mySeat ? 'win' : 'lose'
  },
  tell: ({ winner }, nameOf) => (winner === undefined ? undefined : say('outFirst', { name: nameOf(winner) })),
}
