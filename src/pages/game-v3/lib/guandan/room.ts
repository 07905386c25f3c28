/** Guandan in a room: two packs, wild cards, and a partner across, as its rules and its table know it. */
import type { GuandanTable } from '@/api/modules/game-room'
import { beatIn, rivalsIn } from '@/components/game/cards/guandan/table'
import { sayPlay, seatName, tableCard } from '@/components/game/cards/guandan/words'
import type { CardRoomGame } from '@/components/game/cards/room/types'
import { PACKS, RANKS, type GuandanCard } from '@/game-kit/rules/guandan/cards'
import { checkPlay, classifyPlay, listPlays } from '@/game-kit/rules/guandan/plays'
import { createRound, teamOf, type GuandanRound } from '@/game-kit/rules/guandan/round'
import { presentIn, textOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import './texts'

const say = textsOf('guandanPracticePage')

type Sides = Pick<GuandanTable, 'winning_team' | 'my_team' | 'my_seat_index'>
/** Who sits across is on the same side. */
const teamIn = ({ my_team, my_seat_index }: Sides): number => (my_team >= 0 ? Number(my_team) : teamOf(my_seat_index))
/**
 * Team 0 can win too, so the test is whether a team is given, not whether the number is truthy.
 */
const winnerOf = ({ winning_team: team }: Sides) => (presentIn({ team }, 'team') === undefined ? undefined : Number(team))

/** "S-10#1", or without the number of its pack. */
function cardOf(id: string): GuandanCard {
  // "S-10#1" gives suit "S" and rank "10"; a bare "4" gives no suit and rank "4". Both parts may
  // be empty, so the pattern fits any string and `exec` does not return null.
  const [, suit, rank] = /^(?:([^-]*)-)?([^#]*)/.exec(id)!
  // Jokers get suit X however they are written. The id keeps the whole text, and `deck` is 0 for
  // every card, so only the id can tell twins apart.
  return { id, suit: rank === 'BJ' || rank === 'RJ' ? 'X' : (suit ?? ''), rank, deck: 0 } as GuandanCard
}
const cardsOf = (ids: string[]): GuandanCard[] => ids.map(cardOf)

export const GUANDAN_ROOM: CardRoomGame<GuandanTable, GuandanRound> = {
  code: 'guandan',
  // A function, so the text is looked up when it is asked for and not when the module loads.
  name: () => say('game'),
  seats: 4,
  seatName,
  // Turns the server's table into a round seen from the member's seat, which becomes seat 0. For
  // the other seats only the number of cards is known: their hands are filled with the first cards
  // of the packs and must not be read as real ones.
  read({ my_hand, level_rank, completed, finished_order = [], ...table }, { at, counts, turn, top, passed }) {
    // A level that is no known rank falls back to 2.
    const levelRank = RANKS.find((rank) => rank === textOf(level_rank)) ?? '2'
    const winner = winnerOf(table)
    // Undefined on an empty trick, and also when the cards make no known play; the trick then has
    // no top.
    const play = top && classifyPlay(cardsOf(top.cards), levelRank)
    // The fresh round is spread first so that the fields after it replace its starting values.
    return {
      ...createRound({ levelRank, hands: counts.map((count, seat) => (seat ? PACKS.slice(0, count) : cardsOf(my_hand))) }),
      phase: completed ? 'over' : 'playing',
      turn,
      trick: { top: play && { seat: top.seat, play }, passed },
      finishOrder: finished_order.map(at),
      // The member's own side is the first, as on this phone.
      winnerTeam: winner === undefined ? undefined : Number(winner !== teamIn(table)),
    }
  },
  look: (round, nameOf) => ({
    hand: round.hands[0]!.map((card) => tableCard(card, round.levelRank)),
    rivals: rivalsIn(round),
    beat: beatIn(round, nameOf),
  }),
  // Cards that form no play give undefined. A play that comes back with a reason is still named,
  // but does not count as higher.
  judge({ trick: { top }, levelRank }, cards) {
    const { play, reason } = checkPlay(cardsOf(cards), top?.play, levelRank)
    return play && { name: sayPlay(play), isHigher: !reason }
  },
  // Stuck means that the member's hand holds no play that can be laid on the top one.
  isStuck: ({ hands, trick: { top }, levelRank }) => !listPlays(hands[0]!, top?.play, levelRank).length,
  isPartner: (_, seat) => teamOf(seat) === 0,
  // Works on the raw table, so the winner is compared with the member's team in the server's own
  // numbering.
  outcomeAt(table) {
    const winner = winnerOf(table)
    return winner === undefined ? undefined : winner === teamIn(table) ? 'win' : 'lose'
  },
  // 0 is the member's own side, so the check for undefined has to come before the test of the
  // number.
  tell: ({ winnerTeam }) => (winnerTeam === undefined ? undefined : say(winnerTeam ? 'lostOnline' : 'won')),
  figures: ({ levelRank }) => [{ label: say('level'), value: levelRank }],
}
