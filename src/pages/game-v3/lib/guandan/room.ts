/** Guandan in a room: two packs, wild cards, and a partner across, as its rules and its table know it. */
import type { GuandanTable } from '@/api/modules/game-room'
import { beatIn, rivalsIn } from '@/components/game/cards/guandan/table'
import { sayPlay, tableCard } from '@/components/game/cards/guandan/words'
import type { CardRoomGame } from '@/components/game/cards/room/types'
import { PACKS, type GuandanCard, type LevelRank } from '@/game-kit/rules/guandan/cards'
import { checkPlay, classifyPlay, listPlays } from '@/game-kit/rules/guandan/plays'
import { createRound, teamOf, type GuandanRound } from '@/game-kit/rules/guandan/round'
import { textsOf } from '@/utils/i18n'
import './texts'

const say = textsOf('guandanPracticePage')

const cardsOf = (ids: string[]): GuandanCard[] => PACKS.filter(({ id }) => ids.includes(id))

export const GUANDAN_ROOM: CardRoomGame<GuandanTable, GuandanRound> = {
  code: 'guandan',
  name: () => say('game'),
  seats: 4,
  read({ my_hand, level_rank, completed, winning_team, my_team, finished_order }, { at, counts, turn, top, passed }) {
    const levelRank = level_rank as LevelRank
    const play = top && classifyPlay(cardsOf(top.cards), levelRank)
    return {
      ...createRound({ levelRank, hands: counts.map((count, seat) => (seat ? PACKS.slice(0, count) : cardsOf(my_hand))) }),
      phase: completed ? 'over' : 'playing',
      turn,
      trick: { top: play && { seat: top.seat, play }, passed },
      finishOrder: finished_order.map(at),
      // The member's own side is the first, as on this phone.
      winnerTeam: winning_team === null ? undefined : Number(winning_team !== my_team),
    }
  },
  look: (round, nameOf) => ({
    hand: round.hands[0]!.map((card) => tableCard(card, round.levelRank)),
    rivals: rivalsIn(round),
    beat: beatIn(round, nameOf),
  }),
  judge({ trick: { top }, levelRank }, cards) {
    const { play, reason } = checkPlay(cardsOf(cards), top?.play, levelRank)
    return play && { name: sayPlay(play), isHigher: !reason }
  },
  isStuck: ({ hands, trick: { top }, levelRank }) => !listPlays(hands[0]!, top?.play, levelRank).length,
  isPartner: (_, seat) => teamOf(seat) === 0,
  tell: ({ winnerTeam }, won) => say(winnerTeam === undefined ? 'tooLong' : won ? 'won' : 'lostOnline'),
  figures: ({ levelRank }) => [{ label: say('level'), value: levelRank }],
}
