/** Who invited whom to eat where, and what their first meals brought. */
import { COMMISSION } from '@/api/codes/dining-referral'

/** Per cent, where a restaurant pays another share than the usual one. */
export const SAMPLE_REFERRAL_RATES: Record<number, number> = { 13: 20 }

/** Friend and merchant, with the days since; all came through member 1. */
export const SAMPLE_REFERRALS: [friend: number, merchant: number, daysAgo: number][] = [
  [2, 7, 3],
  [3, 7, 61],
  [4, 7, 5],
  [6, 7, 4],
  [8, 7, 14],
  [9, 7, 32],
  [10, 7, 20],
  [11, 7, 9],
  [12, 7, 2],
  [3, 13, 16],
  [10, 13, 6],
]

interface Meal {
  friend: number
  merchant: number
  yuan: number
  status: number
  daysAgo: number
  source: 'receipt' | 'code'
}
const meal = (friend: number, merchant: number, yuan: number, status: number, daysAgo: number, source: Meal['source']): Meal => ({
  friend,
  merchant,
  yuan,
  status,
  daysAgo,
  source,
})

/** The first order of each, which alone counts. */
export const SAMPLE_REFERRED_MEALS = [
  meal(9, 7, 158, COMMISSION.withdrawn, 30, 'receipt'),
  meal(3, 7, 326, COMMISSION.frozen, 46, 'code'),
  meal(10, 7, 88, COMMISSION.voided, 18, 'code'),
  meal(8, 7, 236, COMMISSION.frozen, 12, 'receipt'),
  meal(11, 7, 1280, COMMISSION.manual, 1, 'receipt'),
  meal(6, 7, 168, COMMISSION.frozen, 2, 'code'),
  meal(3, 13, 680, COMMISSION.manual, 2, 'receipt'),
  meal(10, 13, 96, COMMISSION.frozen, 3, 'receipt'),
]
