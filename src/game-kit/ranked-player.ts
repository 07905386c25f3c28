/** A place on a board of the games, whatever names the server uses. */
import type { GameRankRow } from '@/api/modules/game'
import { countOf, numberOf, presentIn, textIn, type Foreign } from '@/utils/fields'

export interface RankedPlayer {
  user_id: number
  nickname: string
  avatar: string
  score: number
  is_me: boolean
}

export const rankedPlayer = (row: Foreign<GameRankRow>): RankedPlayer => ({
  user_id: countOf(row.user_id, row.id),
  nickname: textIn(row, 'nickname', 'name'),
  avatar: textIn(row, 'avatar', 'avatar_url', 'portrait', 'headimgurl'),
  score: numberOf(presentIn(row, 'score', 'best_score', 'total_score', 'high_score', 'points')),
  is_me: !!row.is_me,
})
