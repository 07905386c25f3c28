/** The ladder of member levels: growth leads upward, and a higher level pays a larger share of a price in eggs. */
export interface Level {
  level: number
  name: string
  /**
   * The level begins at exactly this growth.
   */
  minGrowth: number
  exchangeRatio: number
  /** What each reward is multiplied with. */
  rate: number
  color: string
  description: string
  /**
   * Quotas and amounts as numbers, yes-or-no privileges as 1 or 0.
   */
  privileges: Record<string, number>
}

/**
 * The six numbers are told apart by position alone, in the order of the names in the brackets. All
 * four flags are written for every level, 0 where not listed; a flag outside those four names
 * would be dropped silently.
 */
const step = (level: number, name: string, minGrowth: number, exchangeRatio: number, rate: number, color: string, description: string, [trials, ads, games, service, birthday, sign]: number[], flags: string[] = []): Level => ({
  level,
  name,
  minGrowth,
  exchangeRatio,
  rate,
  color,
  description,
  privileges: {
    trial_monthly_quota: trials!,
    ad_watch_daily_quota: ads!,
    game_daily_play_limit: games!,
    service_level: service!,
    birthday_integral: birthday!,
    sign_bonus: sign!,
    ...Object.fromEntries(['priority_service', 'dedicated_service', 'exclusive_product', 'free_shipping'].map((flag) => [flag, Number(flags.includes(flag))])),
  },
})

/**
 * Must stay sorted by `minGrowth`, since `levelOf` takes the last step reached.
 */
export const LEVELS: Level[] = [
  step(1, '新手', 0, 0.5, 1, '#9a948a', '从第一枚金蛋开始', [1, 5, 3, 1, 0, 0]),
  step(2, '青铜', 500, 0.52, 1, '#b07a4a', '常来坐坐的朋友', [2, 6, 4, 1, 20, 0]),
  step(3, '白银', 2000, 0.55, 1.05, '#8c99a6', '熟门熟路的老朋友', [3, 8, 5, 2, 50, 1], ['exclusive_product']),
  step(4, '黄金', 5000, 0.6, 1.1, '#d89a1c', '把附近都走遍了', [4, 10, 6, 2, 100, 2], ['exclusive_product', 'priority_service']),
  step(5, '铂金', 12000, 0.65, 1.15, '#5f8f96', '大家的漫步向导', [6, 12, 8, 3, 200, 3], ['exclusive_product', 'priority_service', 'free_shipping']),
  step(6, '钻石', 30000, 0.7, 1.2, '#4f7fc4', '和 Pembrik 一起长大', [10, 15, 10, 3, 500, 5], ['exclusive_product', 'priority_service', 'free_shipping', 'dedicated_service']),
]

/**
 * Growth of 4,999 reaches three steps and gives level 3; 5,000 gives level 4. Growth below 0
 * reaches none and falls back to the first level. `filter` makes a new array, so `pop` leaves
 * `LEVELS` whole.
 */
export const levelOf = (growth: number): Level => LEVELS.filter(({ minGrowth }) => growth >= minGrowth).pop() ?? LEVELS[0]!
