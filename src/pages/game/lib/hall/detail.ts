/** What is known of one game, from the hall, the server and the catalogue together. */
import type { TextKey } from '@/utils/i18n'
import { extractList } from '@/api/helpers'
import type { GamePrize, GameEntry, GameRecord } from '@/api/modules/game'
import {
  countIn,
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
import { getGameMeta } from '@/game-kit/catalogue'
import type { MascotIcon } from '@/game-kit/icons'
import type { GameDetailSnapshot } from './open'

export interface GameDetailInfo {
  name: string
  code: string
  /** Where the server says that it is played. */
  path?: string
  content: string
  rules: string[]
  /** Nothing while only the hall has told of the game: what it pays is not known yet. */
  prizePool?: Foreign<GamePrize>[]
  emoji: string
  image: string
  coverWide: string
  category: string
  /** Nothing while nobody has said what a round costs: it need not be free. */
  cost?: number
  daily_free_times: number
  /** Of these, the ones left today, where the server says so. */
  free_left?: number
  daily_limit: number
  max_reward_per_round: number
  daily_reward_limit: number
  todayPoints?: number
  maxReward: number
}

const textsIn = (value: unknown): string[] => (Array.isArray(value) ? value.map((text) => String(text ?? '').trim()).filter(Boolean) : [])

export const infoOfSnapshot = (game: GameDetailSnapshot['game']): GameDetailInfo => ({
  name: game.name,
  code: game.code,
  content: '',
  rules: [],
  emoji: '',
  image: game.cover,
  coverWide: game.cover,
  category: game.category,
  cost: game.pointsCost || undefined,
  daily_free_times: 0,
  daily_limit: 0,
  max_reward_per_round: 0,
  daily_reward_limit: 0,
  maxReward: 0,
})

/** The pro game is played by the settings of the plain one, unless it has its own, and the relay has two codes. */
const LISTED_AS = new Map([
  ['basketball_pro', 'basketball'],
  ['reunion_relay', 'yuxiang_relay'],
])
export const listedAs = (code: string): string => LISTED_AS.get(code) ?? code

function entryOf(answer: unknown, code: string): Foreign<GameEntry> | undefined {
  const entries: Foreign<GameEntry>[] = rowsOf(extractList(answer))
  const find = (wantedType: string) => entries.find((entry) => textIn(entry, 'game_type', 'code', 'id') === wantedType)
  const ownEntry = find(code)
  if (ownEntry || listedAs(code) === code) return ownEntry
  const plain = find(listedAs(code))
  const meta = getGameMeta(code)
  return plain && meta
    ? { ...plain, name: meta.name, code, game_type: code, cover: meta.cover, cover_wide: meta.coverWide, category: meta.category }
    : plain
}

const isAddress = (text: string) => /^(?:https?:\/)?\//i.test(text)

/** Nothing for a game that neither the server nor the app knows. */
export function gameDetailOf(answer: unknown, code: string): GameDetailInfo | undefined {
  const meta = getGameMeta(code)
  const entry = entryOf(answer, code)
  if (!entry && !meta) return undefined
  const record: Foreign<GameEntry> = entry ?? {}
  const icon = textIn(record, 'icon', 'icon_url')
  const cost = presentIn(record, 'cost_points', 'points_cost', 'cost')
  return {
    name: textIn(record, 'name', 'title', 'display_name') || (meta?.name ?? ''),
    code,
    path: textIn(record, 'path'),
    content: textIn(record, 'content', 'detail_content'),
    rules: textsIn(record.rules),
    prizePool: rowsOf(record.prize_pool),
    emoji: textIn(record, 'emoji') || (isAddress(icon) ? '' : icon),
    image: textIn(record, 'cover', 'cover_image', 'image', 'banner_image') || (isAddress(icon) ? icon : '') || (meta?.cover ?? ''),
    coverWide: textIn(record, 'cover_wide') || (meta?.coverWide ?? ''),
    category: textIn(record, 'category') || (meta?.category ?? ''),
    cost: cost === undefined ? undefined : numberOf(cost),
    daily_free_times: numberIn(record, 'daily_free_times'),
    free_left: record.free_left === undefined ? undefined : numberOf(record.free_left),
    daily_limit: countIn(record, 'configured_daily_limit', 'daily_limit'),
    max_reward_per_round: numberIn(record, 'max_reward_per_round'),
    daily_reward_limit: numberIn(record, 'daily_reward_limit'),
    todayPoints: figureIn(record, 'today_points', 'todayPoints'),
    maxReward: numberIn(record, 'max_reward', 'maxReward', 'max_reward_per_round'),
  }
}

interface PrizeLook {
  icon: MascotIcon
  label: TextKey
}
export const PRIZE_TYPE_LOOK: Record<GamePrize['type'], PrizeLook> = {
  integral: { icon: 'coin_bag', label: 'gameDetailPage.prizeIntegral' },
  coupon: { icon: 'ticket', label: 'gameDetailPage.prizeCoupon' },
  physical: { icon: 'gift', label: 'gameDetailPage.prizePhysical' },
  free_try: { icon: 'refresh', label: 'gameDetailPage.prizeFreeTry' },
  thanks: { icon: 'handshake', label: 'gameDetailPage.prizeThanks' },
}
const looks = new Map<string, PrizeLook>(Object.entries(PRIZE_TYPE_LOOK))
const OTHER_PRIZE: PrizeLook = { icon: 'gift', label: 'gameDetailPage.prizeOther' }

const MOST_PRIZES = 6

/** Then the sum beside its symbol says the same. */
const NAMES_A_SUM = /^[\d,]+ *枚?(?:金蛋| gold eggs?)$/i

/** From the best one down; `label` is a text key and stands in for words that are missing. */
export const prizeLadder = ({ prizePool = [] }: GameDetailInfo) =>
  prizePool.slice(0, MOST_PRIZES).map((prize) => {
    const name = textIn(prize, 'name')
    return {
      ...(looks.get(textIn(prize, 'type')) ?? OTHER_PRIZE),
      name,
      level: textIn(prize, 'probability_text', 'stock_text'),
      eggs: prize.type === 'integral' && (!name || NAMES_A_SUM.test(name)) ? numberIn(prize, 'value_numeric') : 0,
    }
  })

/** Gold eggs of all prizes together, also of those further down. */
export const eggsInPool = ({ prizePool = [] }: GameDetailInfo) =>
  prizePool.reduce((sum, prize) => sum + Math.max(0, numberIn(prize, 'value_numeric')), 0)

const MOST_PLAYS = 3

/** The member's last rounds, with what each brought. */
export const recentRounds = (answer: unknown) =>
  rowsOf(extractList(answer))
    .slice(0, MOST_PLAYS)
    .map((record: Foreign<GameRecord>) => ({
      points: Math.max(0, numberOf(presentIn(record, 'reward_points', 'reward_integral', 'points', 'reward'))),
      score: presentIn(record, 'score') === undefined ? undefined : Math.max(0, numberOf(record.score)),
      time: textIn(record, 'played_at', 'time', 'created_at'),
    }))

/** A record inside `data` or not; a list tells nothing. */
export function plainAnswer(answer: unknown): PlainRecord | undefined {
  const body = isPlainObject(answer) && isPlainObject(answer.data) ? answer.data : answer
  return isPlainObject(body) ? recordOf(body) : undefined
}
