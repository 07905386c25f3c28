/** What a member pays for a product: the higher the level, the larger the share of its worth that gold eggs may cover. */
import { yuanText } from '@/utils/money'
import { getStoredUserInfo } from '@/utils/auth'
import { isPlainObject, parseNumber, type PlainRecord } from '@/utils/fields'

export interface LevelPriceOptions {
  userId?: number | string
  levelCode?: string | number
  levelNum?: number | string
  levelRatio?: number | string
  baseRatio?: number | string
  eggRate?: number | string
  points?: number | string
  cash?: number | string
  /** Stand in for `points` and `cash` that are missing. */
  fallbackPoints?: number | string
  fallbackCash?: number | string
}

export interface LevelPrice {
  hasLevelPrice: boolean
  /** "backend" when the server has set it, "local" when it is worked out here, "fallback" when there is none. */
  source: 'backend' | 'local' | 'fallback'
  levelNum: number
  levelCode: string
  levelText: string
  ratio: number
  ratioPercent: number
  ratioText: string
  retail: number
  retailText: string
  /** Gold eggs worth one yuan. */
  eggRate: number
  points: number
  pointsText: string
  levelPoints: number
  cash: number
  cashText: string
  levelCash: number
  basePoints: number
  baseCash: number
  baseCashText: string
  baseRetail: number
}

const EGG_RATE = 100
const BASE_RATIO = 0.5
/** Products without a price from the server treat all levels alike. */
const ratioOfLevel = (level: number) => (level > 0 ? 0.5 : 0)

/** The names under which products carry each figure; the first that holds a number wins. */
const FIELDS = {
  eggRate: ['point_cash_rate', 'egg_rate'],
  baseRatio: ['base_deduct_ratio', 'base_ratio'],
  basePoints: ['integral_price', 'points_price', 'price_points', 'points'],
  baseCash: ['cash_price', 'price_cash', 'price', 'cash'],
  levelPoints: ['price_points_payable', 'level_points'],
  levelCash: ['price_cash_payable', 'level_cash'],
  retail: ['price_retail', 'retail_price'],
  retailPoints: ['price_retail_points', 'retail_points'],
  ratioBasisPoints: ['price_deduct_ratio_bp', 'level_ratio_bp'],
  ratio: ['price_deduct_ratio', 'level_ratio'],
}

function priceOf(value: unknown): number | undefined {
  if (typeof value !== 'number' && (typeof value !== 'string' || !value.trim())) return undefined
  const number = parseNumber(value)
  return Number.isFinite(number) ? number : undefined
}
const positive = (value: unknown): number => Math.max(0, priceOf(value) ?? 0)
const round = (value: number, digits: number) => Math.round((value + Number.EPSILON) * 10 ** digits) / 10 ** digits
const yuan = (value: number) => round(value, 2)
const shareOf = (value: number, fallback: number) => (value > 0 ? Math.min(1, value) : fallback)

/** 3, "3" and "V3" are all level 3. */
export const levelNumberOf = (value: unknown): number => Number(/\d+/.exec(String(value ?? ''))?.[0] ?? 0)

/** Known from the last login, also before the member's record is there. */
export const getStoredLevel = (): number => levelNumberOf(getStoredUserInfo()?.user_level)

/** A level ratio below 1 is the share itself; from 1 on, what goes beyond 1 is added to the usual share. */
function shareOfLevel(levelRatio: number, baseRatio: number): number {
  if (levelRatio <= 0) return Math.min(baseRatio, BASE_RATIO)
  return shareOf(levelRatio >= 1 ? round(baseRatio + levelRatio - 1, 4) : levelRatio, baseRatio)
}

export function computeLevelPrice(source?: unknown, choices?: LevelPriceOptions): LevelPrice {
  const product: PlainRecord = isPlainObject(source) ? source : {}
  const options: LevelPriceOptions = isPlainObject(choices) ? choices : {}
  const read = (role: keyof typeof FIELDS) => FIELDS[role].map((name) => priceOf(product[name])).find((value) => value !== undefined)

  const eggRate = positive(read('eggRate')) || positive(options.eggRate) || EGG_RATE
  const level = levelNumberOf(options.levelCode) || levelNumberOf(options.levelNum) || getStoredLevel()
  const levelRatio = positive(options.levelRatio) || ratioOfLevel(level)
  const baseRatio = shareOf(positive(read('baseRatio')) || positive(options.baseRatio), BASE_RATIO)

  const basePoints = positive(options.points ?? options.fallbackPoints) || positive(read('basePoints'))
  const baseCash = positive(options.cash ?? options.fallbackCash) || positive(read('baseCash'))
  const baseRetail = yuan(baseCash + basePoints / eggRate)

  // Nothing is worth 0: a thing for eggs alone would be split into eggs and money.
  const [serverPoints, serverCash, serverRetail] = [read('levelPoints'), read('levelCash'), read('retail') || undefined]
  const isFromServer = [serverPoints, serverCash, serverRetail].some((value) => value !== undefined)
  const retail = positive(serverRetail) || yuan(positive(read('retailPoints')) / eggRate) || baseRetail

  const productRatio = positive(read('ratioBasisPoints')) / 10_000 || positive(read('ratio'))
  const levelShare = productRatio ? shareOf(productRatio, baseRatio) : shareOfLevel(levelRatio, baseRatio)

  const hasLevelPrice = isFromServer || (baseCash > 0 && retail > 0)
  const ratio = hasLevelPrice ? levelShare : baseRatio
  const points = hasLevelPrice ? Math.round(positive(serverPoints ?? retail * ratio * eggRate)) : basePoints
  const cash = hasLevelPrice ? yuan(positive(serverCash ?? retail - points / eggRate)) : baseCash
  const shownRetail = hasLevelPrice ? retail : baseRetail
  const ratioPercent = Math.round(ratio * 100)
  return {
    hasLevelPrice,
    source: isFromServer ? 'backend' : hasLevelPrice ? 'local' : 'fallback',
    levelNum: hasLevelPrice ? level || 1 : 0,
    levelCode: hasLevelPrice ? String(product.price_level_code || product.level_code || `V${level || 1}`) : '',
    levelText: hasLevelPrice ? `V${level || 1}` : '',
    ratio,
    ratioPercent,
    ratioText: `${ratioPercent}%`,
    retail: shownRetail,
    retailText: shownRetail ? yuanText(shownRetail) : '',
    eggRate,
    points,
    pointsText: String(points),
    levelPoints: points,
    cash,
    cashText: cash.toFixed(2),
    levelCash: cash,
    basePoints,
    baseCash,
    baseCashText: baseCash.toFixed(2),
    baseRetail,
  }
}
