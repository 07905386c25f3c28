/** A round of guandan as the table shows it. */
import type { GuandanRound } from '@/game-kit/rules/guandan/round'
import { textsOf } from '@/utils/i18n'
import type { CardRival } from '../types'
import { sayPlay, seatName, tableCard } from './words'
import './texts'

const say = textsOf('guandanCards')
const FACES = ['', 'zodiac_tiger', 'zodiac_rabbit', 'fox']

function didLast({ trick, finishOrder }: GuandanRound, seat: number): string {
  const place = finishOrder.indexOf(seat)
  if (place >= 0) return say('placeFmt', { n: place + 1 })
  return trick.passed.includes(seat) ? say('passed') : ''
}

export const rivalsIn = (round: GuandanRound): CardRival[] =>
  [3, 2, 1].map((seat) => ({
    id: seat,
    name: seatName(seat),
    icon: FACES[seat],
    left: round.hands[seat]!.length,
    role: seat === 2 ? say('partner') : '',
    did: didLast(round, seat),
    lit: round.phase === 'playing' && round.turn === seat,
  }))

export function beatIn({ trick: { top }, turn, levelRank }: GuandanRound, nameOf = seatName) {
  if (!top) return { words: turn ? say('leadFmt', { name: nameOf(turn) }) : say('tableEmpty') }
  return {
    words: say('tablePlayFmt', { name: nameOf(top.seat), play: sayPlay(top.play) }),
    cards: top.play.cards.map((card) => tableCard(card, levelRank)),
  }
}
