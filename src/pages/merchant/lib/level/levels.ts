import type { MerchantInfo } from '@/api/modules/merchant'
import { countIn, textIn } from '@/utils/fields'
import { t, type TextKeys } from '@/utils/i18n'

/** The six levels of merchants, and what each of them brings. Texts stand under merchantLevelPage. */
export const LEVELS = [
  { title: 'lvNormal', ground: 'sand' },
  { title: 'lvBronze', ground: 'clay' },
  { title: 'lvGold', ground: 'sand' },
  { title: 'lvPlatinum', ground: 'sky' },
  { title: 'lvDiamond', ground: 'pond' },
  { title: 'lvCrown', ground: 'plum' },
] as const

/** Some servers name it beside the shop, others in a record of its own, or by its number alone. */
export function levelNameOf({ level_name, level_info }: Partial<MerchantInfo>): string {
  const title = LEVELS[countIn(level_info, 'level') || -1]?.title
  return level_name || textIn(level_info, 'name', 'level_name') || (title ? t(`merchantLevelPage.${title}`) : '')
}

export const PRIVILEGES = [
  { id: 1, key: 'pvPriority', icon: 'star-filled', unlocked: true },
  { id: 2, key: 'pvSupport', icon: 'headphones', unlocked: true },
  { id: 3, key: 'pvMarketing', icon: 'gift', unlocked: true },
  { id: 4, key: 'pvDashboard', icon: 'bars', unlocked: true },
  { id: 5, key: 'pvWithdraw', icon: 'fire', unlocked: false },
  { id: 6, key: 'pvActivity', icon: 'gift-filled', unlocked: false },
  { id: 7, key: 'pvBrand', icon: 'medal-filled', unlocked: false },
  { id: 8, key: 'pvCoach', icon: 'staff-filled', unlocked: false },
] as const

type Cell = string | boolean
type Column = `level_${0 | 1 | 2 | 3 | 4 | 5}`

/** A figure as it is, the key of a text, or whether there is such a thing; one cell for each level. */
export const COMPARISON: ({ key: string; name: TextKeys['merchantLevelPage'] } & Record<Column, Cell>)[] = [
  {
    key: 'product_limit',
    name: 'rowProductLimit',
    level_0: '50',
    level_1: '100',
    level_2: '200',
    level_3: '500',
    level_4: '1000',
    level_5: 'unlimited',
  },
  {
    key: 'task_limit',
    name: 'rowTaskLimit',
    level_0: '10',
    level_1: '30',
    level_2: '50',
    level_3: '100',
    level_4: '200',
    level_5: 'unlimited',
  },
  {
    key: 'commission_rate',
    name: 'rowCommissionRate',
    level_0: '8%',
    level_1: '7%',
    level_2: '6%',
    level_3: '5%',
    level_4: '4%',
    level_5: '3%',
  },
  {
    key: 'withdraw_speed',
    name: 'rowWithdrawSpeed',
    level_0: 'days3',
    level_1: 'days2',
    level_2: 'days1',
    level_3: 'hours12',
    level_4: 'hours6',
    level_5: 'instant',
  },
  { key: 'support', name: 'pvSupportName', level_0: false, level_1: false, level_2: true, level_3: true, level_4: true, level_5: true },
  { key: 'marketing', name: 'pvMarketingName', level_0: false, level_1: true, level_2: true, level_3: true, level_4: true, level_5: true },
  { key: 'activity', name: 'pvActivityName', level_0: false, level_1: false, level_2: false, level_3: true, level_4: true, level_5: true },
]
export const cellsOf = (level: number) => COMPARISON.map((row) => ({ key: row.key, cell: row[`level_${level}` as Column] }))

/** Nobody pays fees or waits for payouts yet: no level makes them better. */
const NOT_OPEN = ['commission_rate', 'withdraw_speed']
/** Where the level after this one gives more. */
export const gainsAfter = (level: number) =>
  LEVELS[level + 1]
    ? COMPARISON.filter(({ key }) => !NOT_OPEN.includes(key))
        .map((row) => ({ name: row.name, now: row[`level_${level}` as Column], then: row[`level_${level + 1}` as Column] }))
        .filter(({ now, then }) => now !== then)
    : []
