/** The boards of the games: which there are, and how their answers are read. */
import { extractList } from '@/api/helpers'
import type { GameRankRow, GameBoard } from '@/api/modules/game'
import {
  countOf,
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
import { getGameMeta } from '@/game-kit/catalogue'
import { GAMES_BY_CHANCE } from '@/game-kit/catalogue/by-chance'
import { t, type TextKey } from '@/utils/i18n'

export type RankingPeriod = 'all' | 'friends' | 'weekly'

export const RANKING_TABS: { id: RankingPeriod; label: TextKey }[] = [
  { id: 'all', label: 'gameRankingPage.tabAll' },
  { id: 'friends', label: 'gameRankingPage.tabFriends' },
  { id: 'weekly', label: 'gameRankingPage.tabWeekly' },
]

const ALL_GAMES = { id: '', label: 'gameRankingPage.allGames' } as const
/** The boards have names of their own for games; the code is named where it is not the same with other dashes. */
export const RANKING_GAMES: { id: string; label: TextKey; code?: string }[] = [
  ALL_GAMES,
  { id: 'lucky-wheel', label: 'gameRankingPage.luckyWheel' },
  { id: 'jiugongge', label: 'gameRankingPage.jiugongge' },
  { id: 'scratch', label: 'gameRankingPage.scratch', code: 'guaguale' },
  { id: 'slot', label: 'gameRankingPage.slot', code: 'slot_machine' },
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
  { id: 'hidden-object', label: 'gameRankingPage.hiddenObject', code: 'brand_treasure' },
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

/** What a point is in the game of a board: a hit at luck is worth its eggs, and readings are only counted. */
export function pointsHint(id: string): string {
  const { code = id.replaceAll('-', '_') } = RANKING_GAMES.find((game) => game.id === id) ?? {}
  if (!code) return t('gameRankingPage.allGamesHint')
  if (!GAMES_BY_CHANCE.has(code)) return ''
  return t(`gameRankingPage.${getGameMeta(code)?.category === 'fortune' ? 'readingsHint' : 'luckHint'}`)
}

export interface RankingEntry {
  user_id: number
  nickname: string
  avatar: string
  score: number
  is_me: boolean
}

export interface RankingBoard {
  entries: RankingEntry[]
  /** Friends, or without any the members who play about as well. */
  mode: string
  /** A rank of 0 is none yet; `gap` is what is missing to rise. */
  mine?: { rank: number; score: number; gap: number }
  /** Eggs of the first places, by period and rank. */
  rewards: PlainRecord
}

const entryOf = (row: Foreign<GameRankRow>): RankingEntry => ({
  user_id: countOf(row.user_id, row.id),
  nickname: textIn(row, 'nickname', 'name'),
  avatar: textIn(row, 'avatar', 'avatar_url', 'portrait', 'headimgurl'),
  score: numberOf(presentIn(row, 'score', 'best_score', 'total_score', 'high_score')),
  is_me: !!row.is_me,
})

export function readBoard(answer: unknown): RankingBoard {
  const body: Foreign<GameBoard> = isPlainObject(answer) ? answer : {}
  const rank = presentIn(body, 'my_rank', 'myRank')
  return {
    entries: rowsOf(extractList(answer)).map(entryOf),
    mode: textIn(body, 'mode') || 'friends',
    ...(rank !== undefined && {
      mine: {
        rank: numberOf(isPlainObject(rank) ? rank.rank : rank),
        score: numberIn(body, 'my_score', 'myScore'),
        gap: numberIn(body, 'gap'),
      },
    }),
    rewards: recordOf(body.rewards),
  }
}

/** Eggs for a place of the podium; 0 for all others. */
export const prizeOf = (rewards: PlainRecord, period: RankingPeriod, rank: number): number =>
  rank >= 1 && rank <= 3 ? numberOf(recordOf(rewards[period])[rank]) : 0
