/** A row of the statement of gold eggs. Only "income" and "expense" say a direction; other types name what the row was for. */
import type { GoldEggRecord } from '@/api/modules/points'
import { eggsIn, momentIn, noteOf, reasonIn } from '@/subjects/eggs/ledger-row'
import { presentIn, textIn, type Foreign } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { t } from '@/utils/i18n'
import { sayMoment } from '@/utils/say-time'

export function statementRow(row: Foreign<GoldEggRecord>) {
  const amount = eggsIn(row)
  const balance = presentIn(row, 'balance_after', 'balance')
  const type = textIn(row, 'type')
  const income = type === 'income' || (type !== 'expense' && amount > 0)
  return {
    id: row.id,
    title: textIn(row, 'title', 'reason', 'desc', 'source_desc') || reasonIn(row) || t('paymentRecordsPage.changeTitle'),
    time: noteOf(row, sayMoment(momentIn(row))),
    income,
    kind: type,
    amount: `${income ? '+' : '−'}${formatCount(Math.abs(amount))}`,
    balance: balance === undefined ? '' : formatCount(balance),
    coins: /^ad(_|$)/.test(textIn(row, 'source_type')),
  }
}
