/** Doudizhu against two members, as its rules and its table know it. */
import type { DoudizhuTable } from '@/api/modules/game-room'
import { cardsIn, faceOf } from '@/components/game/cards/room/read-table'
import type { CardRoomGame } from '@/components/game/cards/room/types'
import { parsePlayingCard } from '@/game-kit/rules/cards'
import { bestComboOf, classifyCombo, DECK, type ComboType } from '@/game-kit/rules/doudizhu/combos'
import { checkPlayerPlay, comboToBeat, createEndgameRun, sameSide, type DoudizhuRun, type RunAction } from '@/game-kit/rules/doudizhu/round'
import { textsOf } from '@/utils/i18n'
import { listBeats } from './moves'
import { beatIn, rivalsIn, roleIn } from './table'
import { sayCombo, seatName, tableCard } from './words'
import './texts'

const say = textsOf('doudizhuPage')

/** Servers write a ten of spades as "ST", "S10" or "spade-10", and some count the ranks above it on: 15 is the 2, 17 the big joker. */
function spell(card: string): string {
  // Cards already in the deck's own spelling return at once; the rest are taken apart. Without
  // digits at the end the order is NaN, which fails each comparison below, so the letters decide.
  const face = faceOf(card)
  if (DECK.includes(face)) return face
  const order = Number(/\d+$/.exec(face)?.[0])
  const { suit, rank, joker = /(^|\W)[br]j$/i.test(face) && (/rj$/i.test(face) ? 'big' : 'small') } = parsePlayingCard(face)
  // Orders above 15 are jokers: 17 gives "rj", 16 gives "bj" unless the card was read as the big
  // one.
  if (order > 15 || joker) return order === 17 || joker === 'big' ? 'rj' : 'bj'
  // When no rank was parsed, the order picks it: 11 is J, 14 is A, and 15 reaches index 4, the 2.
  // So a spade of order 15 becomes "S2".
  return suit.charAt(0).toUpperCase() + (rank === '10' ? 'T' : rank || 'JQKA2'.charAt(order - 11))
}

export const DOUDIZHU_ROOM: CardRoomGame<DoudizhuTable, DoudizhuRun> = {
  code: 'doudizhu',
  name: () => say('game'),
  seats: 3,
  seatName,
  spell,
  read({ my_hand, bottom, landlord = -1, completed, winning_side }, { at, counts, turn, top, history }) {
    // Seat 0 is the member and holds real cards. For a rival only the number is known, so a count
    // of 17 becomes 17 empty texts, good for their length alone.
    const hands = counts.map((count, seat) => (seat ? Array<string>(count).fill('') : my_hand))
    // The same cards may read as more than one combo. The type that the table names wins, else the
    // first reading.
    const readings = top ? classifyCombo(top.cards) : []
    const combo = readings.find(({ type }) => type === top!.type) ?? readings[0]
    const crown = at(Number(landlord))
    return {
      ...createEndgameRun({ id: 0, seed: 0, landlord: crown, hands }),
      mode: 'full',
      phase: completed ? 'over' : 'playing',
      turn,
      bottom: cardsIn(bottom, spell),
      bottomRevealed: true,
      lastPlay: combo && { seat: top!.seat, cards: top!.cards, combo },
      actions: history.map(({ seat, cards, type }): RunAction =>
        cards.length ? { seat, type: 'play', cards, combo_type: type as ComboType, size: cards.length } : { seat, type: 'pass' },
      ),
      // Farmers win together, whichever of them is out.
      winnerSeat: winning_side === 'landlord' ? crown : winning_side ? (crown + 1) % 3 : -1,
    }
  },
  look: (run, nameOf) => ({
    hand: run.hands[0]!.map(tableCard),
    rivals: rivalsIn(run),
    beat: beatIn(run, nameOf),
    role: roleIn(run, 0),
    crowned: run.landlord === 0,
  }),
  knowsAll: true,
  judge(run, cards) {
    const combo = bestComboOf(cards)
    return combo && { name: sayCombo(combo.type), isHigher: checkPlayerPlay(run, cards).ok }
  },
  isStuck: (run) => !listBeats(run.hands[0]!, comboToBeat(run, 0)!).length,
  isPartner: (run, seat) => sameSide(run, 0, seat),
  outcomeAt({ winning_side: side, landlord, my_seat_index: mySeat }) {
    // Both seats here are the table's own numbers, not yet turned towards the member. With the
    // landlord at 2, the member at 0 and the farmers winning, both comparisons are false, hence
    // equal: a win.
    return side ? ((side === 'landlord') === (Number(landlord) === mySeat) ? 'win' : 'lose') : undefined
  },
  tell(run, _, result) {
    // Only the winner's role is told, so the seat after the landlord can stand for both farmers:
    // landlord 2 gives (2 + 1) % 3 = 0.
    const winner = result === 'landlord_win' ? run.landlord : result === 'farmers_win' ? (run.landlord + 1) % 3 : run.winnerSeat
    return winner < 0 ? undefined : say('outFirst', { side: roleIn(run, winner) })
  },
}
