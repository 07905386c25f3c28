/** A brand's cooperation as all pages read it: one name for each fact, whichever of its names the server uses. */
import type { CooperationRecord } from '@/api/modules/daren'
import { countIn, figureIn, numberOf, parseNumber, rowsOf, textIn, textOf, type FieldOf, type Foreign } from '@/utils/fields'
import { isRange } from '@/utils/money'
import { sayEnds } from '@/utils/say-time'

type Served = Foreign<CooperationRecord>
type Product = NonNullable<Served['products']>[number]

interface Facts {
  id: number
  merchant_name: string
  title: string
  description: string
  status: string
  /** Words for the kind of work. */
  type: string
  /** In yuan; 0 where nothing is said. Servers may write "500-800" in place of an amount. */
  reward: number | string
  expected_reward?: number | string
  base_reward?: number | string
  sales_reward?: number | string
  bonus_reward?: number | string
  /** In per cent. */
  commission_rate?: number
  products: ReturnType<typeof productOf>[]
  requirements: string[]
}
export type Cooperation = Omit<CooperationRecord, keyof Facts> & Facts

/** What is no number stays as it came; undefined where nothing is said. */
const amountIn = <R extends object>(record: R, ...names: FieldOf<R>[]): number | string | undefined => {
  const text = textIn(record, ...names)
  return Number.isNaN(parseNumber(text)) ? text : figureIn(record, ...names)
}

/** What work brings in yuan: an amount, or a range as it came. */
export const rewardIn = (work: { reward?: unknown; reward_amount?: unknown }): number | string =>
  textOf([work.reward, work.reward_amount].find(isRange)) || countIn(work, 'reward', 'reward_amount')

const productOf = (product: Product) => ({
  id: numberOf(product.id),
  name: textIn(product, 'name', 'product_name'),
  desc: textIn(product, 'desc', 'description'),
  price: figureIn(product, 'price'),
  commission_rate: countIn(product, 'commission_rate', 'commission'),
  image: textOf(product.image),
})

export const cooperationOf = (record: Served): Cooperation => ({
  ...(record as CooperationRecord),
  id: numberOf(record.id),
  merchant_name: textIn(record, 'merchant_name', 'brand_name'),
  title: textIn(record, 'title', 'task_title'),
  description: textIn(record, 'description', 'desc'),
  status: textOf(record.status),
  type: textIn(record, 'type', 'cooperation_type'),
  reward: rewardIn(record),
  expected_reward: amountIn(record, 'expected_reward', 'reward', 'reward_amount'),
  base_reward: amountIn(record, 'base_reward'),
  sales_reward: amountIn(record, 'sales_reward'),
  bonus_reward: amountIn(record, 'bonus_reward'),
  commission_rate: figureIn(record, 'commission_rate', 'commission'),
  products: rowsOf(record.products).map(productOf),
  requirements: (Array.isArray(record.requirements) ? record.requirements : []).map((rule: unknown) => textOf(rule)).filter(Boolean),
})

/** It waited for the creator's answer, and goes on with the next step. */
export const accepted = (cooperation: Cooperation): Cooperation => ({
  ...cooperation,
  status: 'active',
  timeline: rowsOf(cooperation.timeline).map((step, index, steps) => ({
    ...step,
    completed: step.completed || step.current,
    current: !!steps[index - 1]?.current,
  })),
})

/** Each status with its colour; the pages have words of their own for it. */
export const TONES: Record<string, string> = {
  pending: 'is-warn',
  negotiating: 'is-warn',
  active: 'is-info',
  reviewing: 'is-info',
  completed: 'is-good',
}

/** Whether the brand waits for the creator's answer. */
export const isOffer = (status = '') => status === 'pending' || status === 'negotiating'
/** Whether something is still going on. */
export const isUnderWay = (status = '') => isOffer(status) || status === 'active'

/** Empty without either end. */
export const periodOf = ({ start_time, end_time }: Pick<CooperationRecord, 'start_time' | 'end_time'>) =>
  start_time || end_time ? sayEnds(start_time, end_time).join(' - ') : ''

export const BOARDS = ['ongoing', 'pending', 'completed', 'rejected'] as const
export type Board = (typeof BOARDS)[number]

/** What came to nothing stands with what was turned down; all else that is neither open nor done goes on. */
export const boardOf = ({ status }: Pick<Cooperation, 'status'>): Board =>
  status === 'pending' || status === 'completed' || status === 'rejected' ? status : status === 'cancelled' ? 'rejected' : 'ongoing'
