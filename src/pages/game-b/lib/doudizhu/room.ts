/** Doudizhu against two members, as its rules and its table know it. */
import type { DoudizhuTable } from '@/api/modules/game-room'
import type { CardRoomGame } from '@/components/game/cards/room/types'
import { bestComboOf, classifyCombo, type ComboType } from '@/game-kit/rules/doudizhu/combos'
import { checkPlayerPlay, comboToBeat, createEndgameRun, sameSide, type DoudizhuRun, type RunAction } from '@/game-kit/rules/doudizhu/round'
import { textsOf } from '@/utils/i18n'
import { listBeats } from './moves'
import { beatIn, rivalsIn, roleIn } from './table'
import { sayCombo, tableCard } from './words'
import './texts'

const say = textsOf('doudizhuPage')

export const DOUDIZHU_ROOM: CardRoomGame<DoudizhuTable, DoudizhuRun> = {
  code: 'doudizhu',
  name: () => say('title'),
  seats: 3,
  read({ my_hand, bottom, landlord, completed }, { at, counts, turn, top, history }) {
    const hands = counts.map((count, seat) => (seat ? Array<string>(count).fill('') : my_hand))
    const combo = top && classifyCombo(top.cards).find(({ type }) => type === top.type)
    return {
      ...createEndgameRun({ id: 0, seed: 0, landlord: at(landlord), hands }),
      mode: 'full',
      phase: completed ? 'over' : 'playing',
      turn,
      bottom,
      bottomRevealed: true,
      lastPlay: combo && { seat: top.seat, cards: top.cards, combo },
      actions: history.map(({ seat, cards, type }): RunAction =>
        cards.length ? { seat, type: 'play', cards, combo_type: type as ComboType, size: cards.length } : { seat, type: 'pass' },
      ),
      winnerSeat: counts.indexOf(0),
    }
  },
  look: (run, nameOf) => ({
    hand: run.hands[0]!.map(tableCard),
    rivals: rivalsIn(run),
    beat: beatIn(run, nameOf),
    role: roleIn(run, 0),
    crowned: run.landlord === 0,
  }),
  judge(run, cards) {
    const combo = bestComboOf(cards)
    return combo && { name: sayCombo(combo.type), isHigher: checkPlayerPlay(run, cards).ok }
  },
  isStuck: (run) => !listBeats(run.hands[0]!, comboToBeat(run, 0)!).length,
  isPartner: (run, seat) => sameSide(run, 0, seat),
  tell: (run) => say('outFirst', { side: roleIn(run, run.winnerSeat) }),
}
