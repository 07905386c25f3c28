/** A round as the table shows and names it. */
import { cardName } from '@/components/game/cards/card-name'
import type { CardRival, TableCard } from '@/components/game/cards/types'
import { parsePlayingCard } from '@/game-kit/rules/cards'
import { textsOf } from '@/utils/i18n'
import { joined } from '@/utils/tables'
import type { Play } from './plays'
import type { PaodekuaiRound } from './round'
import './texts'

const say = textsOf('paodekuaiPage')
const FACES = ['', 'clover', 'moon_crescent']

export const tableCard = (card: string): TableCard => ({ id: card, ...parsePlayingCard(card) })
export const sayCards = (cards: readonly string[]): string => cards.map((card) => cardName(tableCard(card))).join(' ')

/** "triple_one" is called `comboTripleOne`. */
export const sayPlay = ({ type }: Play): string => say(`combo${joined(type)}`)

/** The next to play sits on the right. */
export const seatName = (seat: number): string => say((['seatYou', 'seatNext', 'seatPrev'] as const)[seat]!)

/** Of whoever is to act, or has the play on the table, nothing need be said. */
function didLast({ rows, top, turn }: PaodekuaiRound, seat: number): string {
  const last = rows.filter((row) => row.seat === seat).at(-1)
  if (!last || turn === seat || top?.seat === seat) return ''
  return last.cards.length ? sayCards(last.cards) : say('passed')
}

export const rivalsIn = (round: PaodekuaiRound): CardRival[] =>
  [2, 1].map((seat) => ({
    id: seat,
    name: seatName(seat),
    icon: FACES[seat],
    left: round.hands[seat]!.length,
    did: didLast(round, seat),
    lit: round.winner === undefined && round.turn === seat,
  }))

export const beatIn = ({ top, turn }: PaodekuaiRound) =>
  top
    ? { words: say('tablePlayFmt', { name: seatName(top.seat), combo: sayPlay(top.play) }), cards: top.play.cards.map(tableCard) }
    : { words: turn ? say('leadFmt', { name: seatName(turn) }) : say('tableEmpty') }
