/** What each game costs and pays. The files in `server/games` hold what differs from the usual, one subject each. */
import { readdirSync } from 'node:fs'
import { crc32 } from 'node:zlib'
import { REFUSED } from '@/api/codes'
import { GAME_CODE_ALIASES } from '@/game-kit/codes/aliases'
import { GAMES_BY_CHANCE } from '@/game-kit/catalogue/by-chance'
import { GAME_REGISTRY, type GameCategory } from '@/game-kit/catalogue/registry'
import { FARM_GOODS } from '@/game-kit/rules/duck-farm'
import type { UsedRule } from '@/game-kit/rules/used'
import { hasGamePage } from '../game-pages'
import { refuse } from '../refusal'

/** The same in Chinese and English. */
type Words = readonly [chinese: string, english: string]

export interface GameRow {
  /** What one does, in one line. */
  line?: Words
  /** What the game is about, for its own page. */
  about?: Words
  /** Eggs for a round, after the free ones of the day. */
  price?: number
  freeRounds?: number
  /** Rounds a day; without it as many as one likes. */
  dailyLimit?: number
  eggsPer100?: number
  /** No round brings more, before its difficulty raises it. */
  mostEggs?: number
  /** Parts of a hundred count too, in games with small scores. */
  countsParts?: boolean
  /** The best score that the rules allow, and the seconds that it takes at least; 0 where luck brings it at once. Lower scores are held to the same pace. */
  most?: number
  /** A score that a good round reaches, where hardly anybody ever sees `most`: the best prize is told for it. */
  best?: number
  fastest?: number
  /** By how much a difficulty raises the eggs. */
  times?: Readonly<Record<string, number>>
  /** Its page raises what it foretells by the chosen difficulty itself. */
  isRaisedByPage?: boolean
  difficulty?: 'low' | 'medium' | 'high'
  /** The day on which it came to the hall. */
  since?: string
  /** Its pieces can be a brand's products. */
  showsProducts?: boolean
  /** The server draws what it brings, see sales/draws: nobody plays a round of it for a score. */
  isDrawn?: boolean
  /** The results that pay and stand on boards, such as "win" and "draw"; without them all do. */
  pays?: readonly string[]
  /** Whoever leaves a round keeps what it brought so far. In other games it was given up, and counts nowhere. */
  paysWhenLeft?: boolean
  /** It lasts as long as one can: no score is too high, and only its pace must be possible. */
  isEndless?: boolean
  /** A won round brings `most`, and the next one counts on from there. Only its new points are paid. */
  countsOn?: boolean
  /** The settings that together name a fixed deal or level, which brings eggs once a day. A round without one is dealt anew. */
  paysOnceFor?: readonly string[]
  /** All of its eggs go only to whoever used much of what it offers; its `prizes` say so. */
  used?: UsedRule
  /** Sums that the score alone does not bring, the best first, with what does. A game that pays no eggs by score pays them by `defineRound`. */
  prizes?: readonly { eggs: number; words: string }[]
  /** It goes on between two visits: any score up to the best may lie ready, `fastest` seconds after the first one, and the time since its last eggs pays. */
  paysForTimeAway?: boolean
  /** No egg comes sooner; 0 where the server itself knows what a round has earned. */
  secondsPerEgg?: number
  /** A hint gives the whole answer: a round with one brings no eggs. */
  hintsSolve?: boolean
  /** What a round buys stays: it has its price also when games can bring nothing more that day. */
  isPurchase?: boolean
}
export type GameRows = Record<string, GameRow>

const USUAL = {
  line: ['', ''] as Words,
  about: ['', ''] as Words,
  price: 0,
  freeRounds: 0,
  dailyLimit: 0,
  eggsPer100: 2,
  mostEggs: 24,
  countsParts: false,
  most: 10_000,
  best: 0,
  fastest: 60,
  times: {} as Readonly<Record<string, number>>,
  isRaisedByPage: false,
  difficulty: 'low' as NonNullable<GameRow['difficulty']>,
  since: '2026-01-01',
  showsProducts: false,
  isDrawn: false,
  pays: [] as readonly string[],
  paysWhenLeft: false,
  isEndless: false,
  countsOn: false,
  paysOnceFor: [] as readonly string[],
  paysForTimeAway: false,
  secondsPerEgg: 1,
  hintsSolve: false,
  isPurchase: false,
  prizes: [] as NonNullable<GameRow['prizes']>,
}

export interface Game extends Required<Omit<GameRow, 'used'>>, Pick<GameRow, 'used'> {
  /** By which old links name it. */
  id: number
  code: string
  name: string
  category: GameCategory
}

const folder = new URL('../games/', import.meta.url)
export const GAME_ROWS: GameRows = {}
for (const file of readdirSync(folder).filter((name) => name.endsWith('.ts'))) {
  const { default: rows } = (await import(new URL(file, folder).href)) as { default: GameRows }
  const twice = Object.keys(rows).find((code) => code in GAME_ROWS)
  if (twice) throw new Error(`${twice} has two rows in server/games: one of them would be lost`)
  Object.assign(GAME_ROWS, rows)
}

const gameFrom = (code: string, name: string, category: GameCategory, row = GAME_ROWS[code]): Game => ({
  ...USUAL,
  ...row,
  ...(GAMES_BY_CHANCE.has(code) && { eggsPer100: 0 }),
  id: crc32(code),
  code,
  name,
  category,
})

/** Names that only the ranking and older pages use. The pro page of basketball plays the same game. */
const aliases = new Map(
  Object.entries({
    ...GAME_CODE_ALIASES,
    slot: 'slot_machine',
    basketball_pro: 'basketball',
    'basketball-pro': 'basketball',
    'hidden-object': 'brand_treasure',
    reunion_relay: 'yuxiang_relay',
    'reunion-relay': 'yuxiang_relay',
    red_packet: 'redpacket_rain',
  }),
)

/** The one code of a game, whatever a page calls it. */
export const gameCode = (name: string) => aliases.get(name) ?? name.replaceAll('-', '_')

const registeredGames = Object.entries(GAME_REGISTRY)
  .filter(([code]) => gameCode(code) === code)
  .map(([code, { name, category }]) => gameFrom(code, name, category))
export const LISTED_GAMES = registeredGames.filter(({ code }) => hasGamePage(code))

/** A minute of tapping as fast as one can, which no game's own limits fit: twelve taps on the coin a second are the most. */
const TAPPING: GameRow = { most: 3600, fastest: 60, eggsPer100: 0.25, dailyLimit: 10 }

/** Twenty packets with up to 5 points each: an egg for each 5 points. */
const TWENTY_PACKETS: GameRow = { most: 100, fastest: 5, eggsPer100: 20, countsParts: true }

/** Ten right answers in a quiz: the eggs are fixed, and no time passes while they are given. */
const FULL_MARKS: GameRow = { most: 500, fastest: 0, eggsPer100: 0, paysForTimeAway: true, secondsPerEgg: 0 }

/** Played by links of their own, alone or against a friend, or what a game gives and sells besides. No list shows them, and no board or game's figures count them. */
export const UNLISTED_GAMES = [
  gameFrom('timed', '60 秒点金币', 'skill', TAPPING),
  gameFrom('pk', '好友对战', 'social', TAPPING),
  gameFrom('red_rain', '接红包', 'luck', TWENTY_PACKETS),
  gameFrom('quiz_full_bonus', '答题全对奖励', 'social', FULL_MARKS),
  ...Object.values(FARM_GOODS).map(({ gameType, cost, name }) =>
    gameFrom(gameType, name[0], 'social', { price: cost, eggsPer100: 0, isPurchase: true }),
  ),
]
const games = new Map([...registeredGames, ...UNLISTED_GAMES].map((game) => [game.code, game]))

const notOpen = () => refuse(REFUSED.notThere, '这个游戏暂未开放')
export const gameOf = (code: string): Game => games.get(gameCode(code)) ?? notOpen()

/** One that can be played for a score here and now. */
export function playableGame(code: string): Game {
  const game = gameOf(code)
  return !game.isDrawn && (LISTED_GAMES.includes(game) || UNLISTED_GAMES.includes(game)) ? game : notOpen()
}

/** In the others chance decides, and their scores say nothing. */
export const hasScore = ({ code }: Pick<Game, 'code'>) => !GAMES_BY_CHANCE.has(code)

/** 1200 as "1,200". */
export const countText = (count: number) => count.toLocaleString('en-US')

export const timesFor = ({ times }: Game, difficulty: string) => (Object.hasOwn(times, difficulty) ? times[difficulty]! : 1)

/** What a score brings: whole hundreds count, and a harder board pays more. */
export function eggsFor(game: Game, score: number, difficulty = ''): number {
  const hundreds = game.countsParts ? score / 100 : Math.floor(score / 100)
  return Math.floor(Math.min(hundreds * game.eggsPer100, game.mostEggs) * timesFor(game, difficulty))
}

export const hardestOf = ({ times }: Game) => Object.keys(times).sort((one, other) => times[other]! - times[one]!)[0]

/** What a round is said to bring at best. */
export const bestEggs = (game: Game): number =>
  game.prizes[0]?.eggs ?? eggsFor(game, (!game.countsOn && game.best) || game.most, hardestOf(game))
