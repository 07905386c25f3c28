/** What a round of guandan is worth, by the places in which the member's side went out. */
import { placesOf, teamOf, type GuandanRound } from '@/game-kit/rules/guandan/round'

const TIERS = [
  { id: 'double_down', places: '1,2', name: 'tierDoubleDown', score: 1000 },
  { id: 'first_third', places: '1,3', name: 'tierFirstThird', score: 700 },
  { id: 'second_third', places: '2,3', name: 'tierSecondThird', score: 500 },
] as const
const LOST_SCORE = 120
const MOST_SCORE = 2000
const MOST_EACH_PLAY = 200

export const tierOf = (round: GuandanRound) =>
  round.winnerTeam === undefined ? undefined : TIERS.find(({ places }) => places === placesOf(round, round.winnerTeam!).join())

export function summarizeRound(round: GuandanRound) {
  const { hands, plays, winnerTeam } = round
  const won = winnerTeam === 0
  const tier = tierOf(round)
  const countOf = (...types: string[]) => plays.filter(({ play }) => types.includes(play.type)).length
  const bombs = countOf('bomb', 'joker_bomb')
  const flushes = countOf('straight_flush')
  const laidBy = (team: number) => plays.reduce((sum, { seat, play }) => sum + (teamOf(seat) === team ? play.cards.length : 0), 0)
  const laid = [laidBy(0), laidBy(1)]

  const base = won ? (tier?.score ?? 0) : LOST_SCORE - 4 * (hands[0]!.length + hands[2]!.length)
  const raw = base + 2 * laid[0]! + 40 * bombs + 60 * flushes
  return {
    won,
    tier,
    score: Math.max(0, Math.min(raw, MOST_SCORE, MOST_EACH_PLAY * Math.max(1, plays.length))),
    bombs,
    flushes,
    laid,
  }
}

/** What the server is told of a round that was dealt. */
export function settlementOf(round: GuandanRound, seconds: number) {
  const { won, tier, score, bombs, flushes, laid } = summarizeRound(round)
  return {
    score,
    result: won ? 'win' : 'lose',
    event_count: round.plays.length,
    duration_seconds: seconds,
    mode: 'pve',
    level_rank: round.levelRank,
    difficulty: round.difficulty,
    tier: tier?.id ?? '',
    play_count: round.plays.length,
    pass_count: round.passCount,
    bombs,
    straight_flushes: flushes,
    team_cards_played: laid,
    finish_order: round.finishOrder,
    wager: 0,
    player_settlement: false,
    cash_settlement: false,
  }
}
