/** The boards of the games: which there are, and how their answers are read. */
import { extractList } from '@/api/helpers'
import type { GameBoard } from '@/api/modules/game'
import { rankedPlayer, type RankedPlayer } from '@/game-kit/ranked-player'
import {
  figureIn,
  isPlainObject,
  numberIn,
  numberOf,
  presentIn,
  recordOf,
  rowsOf,
  textIn,
  type PlainRecord,
  type Foreign,
} from '@/utils/fields'
import type { TextKey } from '@/utils/i18n'

export type RankingPeriod = 'all' | 'friends' | 'weekly'

export const RANKING_TABS: { id: RankingPeriod; label: TextKey }[] = [
  { id: 'all', label: 'gameRankingPage.tabAll' },
  { id: 'friends', label: 'gameRankingPage.tabFriends' },
  { id: 'weekly', label: 'gameRankingPage.tabWeekly' },
]

const ALL_GAMES = { id: '', label: 'gameRankingPage.allGames' } as const
/** The boards have names of their own for games. */
export const RANKING_GAMES: { id: string; label: TextKey }[] = [
  ALL_GAMES,
  { id: 'lucky-wheel', label: 'gameRankingPage.luckyWheel' },
  { id: 'jiugongge', label: 'gameRankingPage.jiugongge' },
  { id: 'scratch', label: 'gameRankingPage.scratch' },
  { id: 'slot', label: 'gameRankingPage.slot' },
  { id: 'blind-box', label: 'gameRankingPage.blindBox' },
  { id: 'redpacket-rain', label: 'gameRankingPage.redpacketRain' },
  { id: 'brick-breaker', label: 'gameRankingPage.brickBreaker' },
  { id: 'basketball', label: 'gameRankingPage.basketball' },
  { id: 'yuxiang-relay', label: 'gameRankingPage.yuxiangRelay' },
  { id: 'precision-throw', label: 'gameRankingPage.precisionThrow' },
  { id: 'runner', label: 'gameRankingPage.runner' },
  { id: 'shooting', label: 'gameRankingPage.shooting' },
  { id: 'fruit-ninja', label: 'gameRankingPage.fruitNinja' },
  { id: 'card-flip', label: 'gameRankingPage.cardFlip' },
  { id: 'quiz', label: 'gameRankingPage.quiz' },
  { id: 'link-game', label: 'gameRankingPage.linkGame' },
  { id: 'puzzle', label: 'gameRankingPage.puzzle' },
  { id: 'spot-diff', label: 'gameRankingPage.spotDiff' },
  { id: 'match3', label: 'gameRankingPage.match3' },
  { id: 'hidden-object', label: 'gameRankingPage.hiddenObject' },
  { id: 'pk-link-game', label: 'gameRankingPage.pkLinkGame' },
  { id: 'team-match3', label: 'gameRankingPage.teamMatch3' },
  { id: 'tower-climb', label: 'gameRankingPage.towerClimb' },
  { id: 'tower-defense', label: 'gameRankingPage.towerDefense' },
  { id: 'daily-tarot', label: 'gameRankingPage.dailyTarot' },
  { id: 'zodiac-tarot', label: 'gameRankingPage.zodiacTarot' },
  { id: 'fortune-box', label: 'gameRankingPage.fortuneBox' },
  { id: 'daily-sign', label: 'gameRankingPage.dailySign' },
  { id: 'compatibility', label: 'gameRankingPage.compatibility' },
  { id: 'bazi', label: 'gameRankingPage.bazi' },
]

export interface RankingBoard {
  entries: RankedPlayer[]
  /** Friends, or without any the members who play about as well. */
  mode: string
  /** A rank of 0 is none yet; `gap` is what is missing to rise. */
  mine?: { rank: number; score?: number; gap: number }
  /** Eggs of the first places, by period and rank. */
  rewards: PlainRecord
  /** What a point is here, and when the eggs come, where the server says so. */
  pointsText: string
  rewardsText: string
}

export function readBoard(answer: unknown): RankingBoard {
  const body: Foreign<GameBoard> = isPlainObject(answer) ? answer : {}
  const rank = presentIn(body, 'my_rank', 'myRank')
  return {
    entries: rowsOf(extractList(answer)).map(rankedPlayer),
    mode: textIn(body, 'mode') || 'friends',
    ...(rank !== undefined && {
      mine: {
        rank: numberOf(isPlainObject(rank) ? rank.rank : rank),
        score: figureIn(body, 'my_score', 'myScore'),
        gap: numberIn(body, 'gap'),
      },
    }),
    rewards: recordOf(body.rewards),
    pointsText: textIn(body, 'points_text'),
    rewardsText: textIn(body, 'rewards_text'),
  }
}

/** Eggs for a place of the podium; 0 for all others. */
export const prizeOf = (rewards: PlainRecord, period: RankingPeriod, rank: number): number =>
  rank >= 1 && rank <= 3 ? numberOf(recordOf(rewards[period])[rank]) : 0
