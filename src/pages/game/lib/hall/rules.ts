/** The rules of a game in words: what a round costs, what a day allows, and what only this game has. */
import { hasOwn } from '@/utils/fields'
import { GAMES_BY_CHANCE } from '@/game-kit/catalogue/by-chance'
import { t, type TextKey } from '@/utils/i18n'
import type { GameDetailInfo } from './detail'

export interface GameDetailContent {
  /** Text keys, each with places for figures: `{duration}`, `{free}`, `{cost}`, `{limit}`. */
  content?: TextKey
  rules?: TextKey[]
  /** The longest round, in seconds. */
  duration?: number
}

/** Whoever leaves a round of them before its end need not have lost it. */
const LEFT_EARLY = [
  ...['duck_falling', 'duck_tug', 'duck_one_tap', 'duck_slingshot', 'duck_factory', 'duck_life'],
  ...['duck_garden', 'idle_duck', 'rhythm_duck', 'fishing_pond'],
]

/** Only games whose rules need words. What only one server does, its own text about the game says. */
export const GAME_DETAIL_CONTENT: Record<string, GameDetailContent> = {
  link_game: { rules: ['gameDetailPage.linkTime', 'gameDetailPage.rule1'], duration: 180 },
  blackjack21: { rules: ['gameDetailPage.dearerTables', 'gameDetailPage.rule1'] },
  duck_farm: { rules: ['gameDetailPage.fullNest'] },
  duck_merge: { rules: ['gameDetailPage.largestEgg', 'gameDetailPage.rule1'] },
  ...Object.fromEntries(LEFT_EARLY.map((code): [string, GameDetailContent] => [code, { rules: ['gameDetailPage.rule2'] }])),
}

export function contentOf(code: string): GameDetailContent | undefined {
  const key = [code, code.replaceAll('-', '_')].find((name) => hasOwn(GAME_DETAIL_CONTENT, name))
  return key === undefined ? undefined : GAME_DETAIL_CONTENT[key]
}

/** A rule of the table, with the figures that hold today. */
export const formatDetailRule = (rule: TextKey, info: GameDetailInfo, duration = 0): string =>
  t(rule, { duration, free: info.daily_free_times, cost: info.cost ?? 0, limit: info.daily_limit })

const FREE_THEN_PAID = /每日前.*免费，之后每.*消耗.*金蛋/
const COUNTS_NOTHING = /(?:^|\D)0 *(?:次|个|金蛋)/

function costLine({ daily_free_times: free, cost }: GameDetailInfo): string {
  if (cost === undefined) return ''
  if (free > 0) return cost > 0 ? t('gameDetailPage.costAfterFree', { free, cost }) : t('gameDetailPage.costFreeTimes', { free })
  return cost > 0 ? t('gameDetailPage.costEach', { cost }) : t('gameDetailPage.costNothing')
}

const limitLines = ({ daily_limit, max_reward_per_round, daily_reward_limit }: GameDetailInfo): string[] =>
  [
    ['gameDetailPage.limitRounds', daily_limit] as const,
    ['gameDetailPage.limitReward', max_reward_per_round] as const,
    ['gameDetailPage.limitDay', daily_reward_limit] as const,
  ].flatMap(([line, n]) => (n > 0 ? [t(line, { n })] : []))

const GENERAL = ['gameDetailPage.rule1', 'gameDetailPage.rule2', 'gameDetailPage.rule3', 'gameDetailPage.rule4'] as const

/** Rules that the server sends say themselves what a round costs. */
export function rulesOf(info: GameDetailInfo, content = contentOf(info.code)): string[] {
  const ownRules = (content?.rules ?? [])
    .map((rule) => formatDetailRule(rule, info, content?.duration))
    .filter((rule) => !FREE_THEN_PAID.test(rule))
  if (info.rules.length) return [...info.rules, ...ownRules.filter((rule) => !info.rules.includes(rule) && !COUNTS_NOTHING.test(rule))]
  const general = GAMES_BY_CHANCE.has(info.code) ? (['gameDetailPage.byChance'] as const) : GENERAL
  return [costLine(info), ...limitLines(info), ...(ownRules.length ? ownRules : general.map((rule) => t(rule)))].filter(Boolean)
}
