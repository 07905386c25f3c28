/** What a row of the gold-egg ledger says, under whichever of its names: each list prefers some of them. */
import type { GoldEggRecord } from '@/api/modules/points'
import { countIn, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'

type Row = Foreign<GoldEggRecord>

/** Below 0 for what was spent. */
export const eggsIn = (row: Row) => countIn(row, 'amount', 'change_amount', 'integral')
export const reasonIn = (row: Row) => textIn(row, 'remark', 'title', 'description', 'reason', 'desc', 'source_desc', 'type_text')
export const momentIn = (row: Row) => textIn(row, 'created_at', 'create_time', 'time')

/** When it was, and whether what came in can't be paid out. */
export const noteOf = ({ is_spend_only }: Row, time: string) => [time, is_spend_only && t('common.spendOnly')].filter(Boolean).join(' · ')
