/** How the wallet reads the latest rows of the gold-egg ledger. */
import type { GoldEggRecord } from '@/api/modules/points'
import { eggsIn, momentIn, noteOf, reasonIn } from '@/subjects/eggs/ledger-row'
import { wordOf } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { t } from '@/utils/i18n'
import { sayDay } from '@/utils/say-time'

type Row = Partial<GoldEggRecord> & { title?: string }

/** Ad coins are kept apart from gold eggs, but stand in the same ledger. */
export function isAdCoinRecord({ type, source_type, remark, source_desc, title }: Row): boolean {
  const [kind, source] = [wordOf(type), wordOf(source_type)]
  if (['ad_reward', 'ad_spend'].includes(kind) || /^ad(_|$)/.test(source)) return true
  return kind === 'task' && (remark ?? source_desc ?? title ?? '').includes('广告')
}

export const adCoinsIn = (rows: Row[]): number =>
  Math.max(
    0,
    rows.filter(isAdCoinRecord).reduce((sum, row) => sum + eggsIn(row), 0),
  )

export const isAboutWithdrawing = (row: Row): boolean => /提现|withdraw/i.test([reasonIn(row), row.type_text, row.type].join(' '))

export function recentRow(row: Row) {
  const amount = eggsIn(row)
  const income = amount > 0
  return {
    id: row.id,
    title: row.remark || row.type_text || reasonIn(row) || t(income ? 'walletPage.income' : 'walletPage.expense'),
    note: noteOf(row, sayDay(momentIn(row))),
    amount: (income ? '+' : amount < 0 ? '−' : '') + formatCount(Math.abs(amount)),
    income,
    kind: row.type,
    coins: isAdCoinRecord(row),
  }
}
