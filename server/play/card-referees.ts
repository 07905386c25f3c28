/** Doudizhu, guandan and paodekuai in rooms, judged by the same rules as on the phones. */
import type { CardAction, DoudizhuTable, GuandanTable, PaodekuaiTable } from '@/api/modules/game-room'
import { DECK } from '@/game-kit/rules/doudizhu/combos'
import { applyPass, applyPlay, createEndgameRun, sameSide, type DoudizhuRun } from '@/game-kit/rules/doudizhu/round'
import { PACKS } from '@/game-kit/rules/guandan/cards'
import * as guandan from '@/game-kit/rules/guandan/round'
import { dealPaodekuai } from '@/game-kit/rules/practice/deals'
import { PAODEKUAI } from '@/game-kit/rules/practice/games'
import { dealRound, layCards, passTurn, type PracticeRound } from '@/game-kit/rules/practice/round'
import { shuffleList } from '@/game-kit/rules/random'
import { chance, defineCardGame, drawSeat } from './card-rooms'

const idsOf = (cards: readonly { id: string }[]) => cards.map(({ id }) => id)

const THREE = [0, 1, 2]

/** The landlord is drawn by lot, and takes the last three cards. */
function dealDoudizhu(): DoudizhuRun {
  const pack = shuffleList(DECK, chance)
  const bottom = pack.slice(51)
  const landlord = drawSeat(3)
  const hands = THREE.map((seat) => [...pack.slice(seat * 17, seat * 17 + 17), ...(seat === landlord ? bottom : [])])
  return { ...createEndgameRun({ id: 0, landlord, seed: 0, hands }), mode: 'full', bottom, bottomRevealed: true }
}
const winningSide = ({ winnerSeat, landlord }: DoudizhuRun) => (winnerSeat === landlord ? 'landlord' : 'farmers')

defineCardGame<DoudizhuRun>('doudizhu', {
  seats: 3,
  deal: dealDoudizhu,
  handsOf: ({ hands }) => hands,
  turnOf: ({ turn }) => turn,
  topOf: ({ lastPlay }) => lastPlay && { seat: lastPlay.seat, cards: lastPlay.cards, type: lastPlay.combo.type },
  step(run, seat, cards) {
    const { ok, run: next } = cards.length ? applyPlay(run, seat, cards) : applyPass(run, seat)
    return ok ? next : undefined
  },
  outcome(run) {
    if (run.phase !== 'over') return undefined
    return { result: `${winningSide(run)}_win`, winners: THREE.filter((seat) => sameSide(run, seat, run.winnerSeat)) }
  },
  rivalsOf: (run, seat) => THREE.filter((other) => !sameSide(run, seat, other)),
  open: (run): Partial<DoudizhuTable> => ({
    bottom: run.bottom,
    landlord: run.landlord,
    winning_side: run.phase === 'over' ? winningSide(run) : '',
  }),
})

defineCardGame<guandan.GuandanRound>('guandan', {
  seats: 4,
  deal() {
    const pack = shuffleList(PACKS, chance)
    return guandan.createRound({ hands: [0, 1, 2, 3].map((seat) => pack.slice(seat * 27, seat * 27 + 27)), starter: drawSeat(4) })
  },
  handsOf: ({ hands }) => hands.map(idsOf),
  turnOf: ({ turn }) => turn,
  topOf: ({ trick: { top } }) => top && { seat: top.seat, cards: idsOf(top.play.cards), type: top.play.type },
  step(round, seat, cards) {
    const chosen = round.hands[seat]!.filter(({ id }) => cards.includes(id))
    const { reason, round: next } = cards.length ? guandan.layCards(round, seat, chosen) : guandan.passTurn(round, seat)
    return reason ? undefined : next
  },
  outcome({ phase, winnerTeam }) {
    if (phase !== 'over') return undefined
    // Nobody has won a round that took too long.
    if (winnerTeam === undefined) return { result: 'draw', winners: [] }
    return { result: 'team_win', winners: [winnerTeam, guandan.partnerOf(winnerTeam)] }
  },
  rivalsOf: (_, seat) => guandan.rivalsOf(seat),
  teamOf: guandan.teamOf,
  open: ({ levelRank, winnerTeam, finishOrder }, seat): Partial<GuandanTable> => ({
    level_rank: levelRank,
    my_team: guandan.teamOf(seat),
    partner_seat: guandan.partnerOf(seat),
    winning_team: winnerTeam ?? null,
    finished_order: finishOrder,
  }),
})

defineCardGame<PracticeRound>('paodekuai', {
  seats: 3,
  deal: () => ({ ...dealRound(dealPaodekuai(chance)), turn: drawSeat(3) }),
  handsOf: ({ hands }) => hands.map((hand) => idsOf(hand).reverse()),
  turnOf: ({ turn }) => turn,
  topOf: ({ top }): CardAction | undefined => top && { seat: top.seat, cards: idsOf(top.play.cards), type: top.play.type },
  step(round, seat, cards) {
    const { reason, round: next } = cards.length ? layCards(PAODEKUAI, round, seat, cards) : passTurn(round, seat)
    return reason ? undefined : next
  },
  outcome: ({ winner }) => (winner === undefined ? undefined : { result: 'out', winners: [winner] }),
  /** Whoever holds the fewest cards. */
  rivalsOf({ hands }, seat) {
    const others = THREE.filter((other) => other !== seat)
    const fewest = Math.min(...others.map((other) => hands[other]!.length))
    return others.filter((other) => hands[other]!.length === fewest)
  },
  open: ({ winner }): Partial<PaodekuaiTable> => ({ winner_seat: winner ?? -1 }),
})
