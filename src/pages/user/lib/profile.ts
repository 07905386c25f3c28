/** How the member's own record is put into words. */
import type { UserProfile } from '@/api/modules/user'
import { trustOutOf100 } from '@/subjects/members/trust'
import { t } from '@/utils/i18n'

/** In the order in which they are offered. */
export const GENDERS = [
  { value: 0, label: 'profilePage.genderSecret' },
  { value: 1, label: 'profilePage.genderMale' },
  { value: 2, label: 'profilePage.genderFemale' },
] as const

/** A record without a level belongs to a beginner. */
export const levelOf = ({ user_level }: UserProfile) => Number(user_level) || 1
export const levelShare = (level: number) => Math.min(100, 20 * (level - 1) + 15)

export function creditOf({ credit_score }: UserProfile): number {
  return Number(typeof credit_score === 'object' ? credit_score?.credit_score : credit_score) || 0
}
export function creditText(score: number): string {
  const level = score >= 900 ? 'creditExcellent' : score >= 800 ? 'creditGood' : score >= 700 ? 'creditAverage' : 'creditToImprove'
  return t('profilePage.creditScoreText', { score: trustOutOf100(score), level: t(`profilePage.${level}`) })
}

const YEARS = 70
const count = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, at) => from + at)
export function birthdayColumns(thisYear = new Date().getFullYear()): number[][] {
  return [count(thisYear - YEARS, thisYear), count(1, 12), count(1, 31)]
}
/** A year that is not offered has no position: -1. */
export function birthdayIndex(birthday: string | undefined, [years = []]: number[][]): number[] {
  const [year, month = 1, day = 1] = (birthday || '').split('-').map(Number)
  return year ? [years.indexOf(year), month - 1, day - 1] : [25, 0, 0]
}
export function birthdayAt(index: number[], columns: number[][]): string {
  const parts = columns.map((column, at) => column[index[at]!])
  return parts.every(Boolean) ? parts.map((part) => String(part).padStart(2, '0')).join('-') : ''
}
