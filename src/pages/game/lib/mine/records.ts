/** How the member's rounds are read: servers name one thing in several ways. */
import type { GameRecord } from '@/api/modules/game'
import { countIn, presentIn, textIn, type Foreign } from '@/utils/fields'
import { normalizeGameCode } from '@/game-kit/codes'
import { t } from '@/utils/i18n'
import { sayMoment } from '@/utils/say-time'

export interface GameRecordRow {
  id: unknown
  name: string
  gameCode: string
  /** Sent by the server, for a game that the app does not know. */
  iconUrl: string
  category: string
  /** A colour or gradient of the server's, behind the picture. */
  ground: string
  type: 'gain' | 'consume' | 'none'
  points: number
  time: string
}

const PICTURE = /^(?:https?:)?\/\/|^\/(?:pages|static)\//i

export function normaliseGameRecord(record: Foreign<GameRecord>): GameRecordRow {
  const gain = Math.abs(countIn(record, 'reward_points', 'reward', 'reward_integral'))
  const cost = Math.abs(countIn(record, 'cost_points', 'entry_cost', 'cost_integral'))
  const icon = textIn(record, 'icon')
  return {
    id: presentIn(record, 'id', 'record_id'),
    name: textIn(record, 'game_name', 'name'),
    gameCode: normalizeGameCode(textIn(record, 'game_type', 'game_id')),
    iconUrl: PICTURE.test(icon) ? icon : '',
    category: textIn(record, 'category'),
    ground: textIn(record, 'icon_bg'),
    type: gain ? 'gain' : cost ? 'consume' : 'none',
    points: gain || cost,
    time: sayMoment(textIn(record, 'time', 'played_at', 'created_at')) || t('gameRecordsPage.justNow'),
  }
}
