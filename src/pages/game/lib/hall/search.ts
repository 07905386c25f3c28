/** Finding a game by a word, and the order in which the found ones stand. */
import { extractList } from '@/api/helpers'
import type { HallStats, GameEntry } from '@/api/modules/game'
import { countIn, hasOwn, numberIn, numberOf, rowsOf, textIn, wordOf, type Foreign } from '@/utils/fields'
import { GAME_REGISTRY } from '@/game-kit/catalogue'
import { getGameRoute, normalizeGameCode } from '@/game-kit/codes'
import { t, type TextKey } from '@/utils/i18n'
import { playableOnce } from './games'
import { statsOf } from './picks'
import { sisterOf } from './sisters'

export interface GameSearchResult {
  code: string
  name: string
  description: string
  maxReward: number
  difficulty: 1 | 2 | 3
  createdAt: unknown
  path: string
  /** It has no page in the hall that tells of it: a tap opens the game itself. */
  isSister?: true
}

/** Words that many type, each with the game they mean: its name may be another one. */
export const SEARCH_HOT_WORDS = [
  { word: 'gameSearchPage.wordWheel', code: 'lucky_wheel' },
  { word: 'gameSearchPage.wordMatch', code: 'match3' },
  { word: 'gameSearchPage.wordScratch', code: 'guaguale' },
  { word: 'gameSearchPage.wordTarot', code: 'daily_tarot' },
  { word: 'gameSearchPage.wordHoops', code: 'basketball' },
  { word: 'gameSearchPage.wordParkour', code: 'parkour' },
  { word: 'gameSearchPage.wordFarm', code: 'duck_farm' },
  { word: 'gameSearchPage.wordSlide', code: 'grid_puzzle' },
  { word: 'gameSearchPage.wordFortune', code: 'daily_sign' },
  { word: 'gameSearchPage.wordLink', code: 'link_game' },
  { word: 'gameSearchPage.wordTower', code: 'tower_defense' },
] as const
const otherWordsOf = (code: string) => SEARCH_HOT_WORDS.filter((hot) => hot.code === code).map(({ word }) => t(word))

/** A game and the one that its page leads to, which the server doesn't list: each is found by its own name. */
function withSister(game: GameSearchResult, _: number, games: GameSearchResult[]): GameSearchResult[] {
  const sister = sisterOf(game.code)
  const name = sister && t(sister.name)
  if (!name || games.some((other) => other.path === sister.path || other.name === name)) return [game]
  return [game, { ...game, name, description: t(sister.say), path: sister.path, isSister: true }]
}

export type SearchSort = 'default' | 'hot' | 'reward' | 'new' | 'difficulty'
export const SEARCH_SORTS: { id: SearchSort; label: TextKey }[] = [
  { id: 'default', label: 'gameSearchPage.sortDefault' },
  { id: 'hot', label: 'gameSearchPage.sortHot' },
  { id: 'reward', label: 'gameSearchPage.sortReward' },
  { id: 'new', label: 'gameSearchPage.sortNew' },
  { id: 'difficulty', label: 'gameSearchPage.sortDifficulty' },
]

export function difficultyLevel({ level, difficulty_text, difficulty }: Foreign<GameEntry>): 1 | 2 | 3 {
  const word = wordOf(level, difficulty_text, difficulty)
  return /高|high/.test(word) ? 3 : /中|medium/.test(word) ? 2 : 1
}

export const searchableGames = (answer: unknown): GameSearchResult[] =>
  playableOnce(
    rowsOf(extractList(answer))
      .map((entry: Foreign<GameEntry>) => {
        const code = normalizeGameCode(textIn(entry, 'game_type', 'code', 'id'))
        return {
          code,
          name: textIn(entry, 'name', 'title', 'display_name'),
          description: textIn(entry, 'description'),
          maxReward: countIn(entry, 'max_reward_per_round', 'max_reward', 'reward_points'),
          difficulty: difficultyLevel(entry),
          createdAt: entry.created_at,
          path: getGameRoute(code) || textIn(entry, 'path'),
        }
      })
      .filter(({ name }) => name),
  )

const HOT_ROUNDS = 3
/** Some type spaces where others don't: "24点" and "24 点". */
const plain = (text: string) => text.replace(/\s/g, '').toLowerCase()

export function findGames(games: GameSearchResult[], stats: HallStats | undefined, keyword: string, sort: SearchSort) {
  const word = plain(keyword)
  const found = (word ? games.flatMap(withSister) : games)
    .filter(({ code, name, description, isSister }) =>
      (isSister ? [name] : [name, description, code, ...otherWordsOf(code)]).some((text) => plain(text).includes(word)),
    )
    .map((game) => {
      const counted = statsOf(stats, game.code)
      const todayPlays = numberIn(counted, 'today_plays')
      return { ...game, todayPlays, playedCount: stats && numberIn(counted, 'played_count'), hot: todayPlays >= HOT_ROUNDS }
    })
  type Found = (typeof found)[number]
  const orders: Record<Exclude<SearchSort, 'default'>, (one: Found, other: Found) => number> = {
    hot: (one, other) => other.todayPlays - one.todayPlays,
    reward: (one, other) => other.maxReward - one.maxReward,
    new: (one, other) => numberOf(other.createdAt) - numberOf(one.createdAt),
    difficulty: (one, other) => one.difficulty - other.difficulty,
  }
  return sort === 'default' ? found : found.sort(orders[sort])
}

/** Fortunes are looked at, all else is played. The Chinese name tells, whatever language the member reads. */
export function searchActionLabel({ code, name }: { code: string; name: string }): string {
  const names = hasOwn(GAME_REGISTRY, code) ? `${name} ${GAME_REGISTRY[code]!.name}` : name
  const isRead = !/转盘|刮|盲盒|老虎机/.test(names) && /塔罗|运势|八字|合盘/.test(names)
  return t(isRead ? 'gameSearchPage.look' : 'gameSearchPage.play')
}
