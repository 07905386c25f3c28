/** What stands below a shop's name: how much it sells and who follows it. Nothing where the server counts neither. */
import { numberIn, presentIn } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { t } from '@/utils/i18n'

export function merchantStat(record: { merchant_product_count?: unknown; merchant_follower_count?: unknown }): string {
  if (presentIn(record, 'merchant_product_count', 'merchant_follower_count') === undefined) return ''
  const [a, b] = [numberIn(record, 'merchant_product_count'), numberIn(record, 'merchant_follower_count')]
  return t('onlineTrialDetailPage.merchantStat', { a, b: formatCount(b) })
}
