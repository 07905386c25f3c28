/** What is said of a product in a few words: marks beside its name, and a table of its measures. */
import { formatCount } from '@/utils/gold-eggs'
import { t, type TextKeys } from '@/utils/i18n'
import type { ProductDetailView } from './view'

export function marksOf(view: ProductDetailView): string[] {
  const {
    hasMemberPrice,
    memberPriceSave,
    memberLevelName,
    memberOnly,
    limitEach,
    isHot,
    isNew,
    isRecommend,
    kindTag,
    supplyTypeText,
    shipHours,
    afterSaleRule,
  } = view
  return [
    memberOnly && t('exchangeDetailPage.membersOnly'),
    limitEach > 0 && t('exchangeDetailPage.limitEach', { n: limitEach }),
    hasMemberPrice &&
      memberPriceSave > 0 &&
      t('exchangeDetailPage.memberSave', {
        level: memberLevelName || t('exchangeDetailPage.brandMembers'),
        n: formatCount(memberPriceSave),
      }),
    isHot && t('exchangeDetailPage.hot'),
    isNew && t('exchangeDetailPage.fresh'),
    isRecommend && !isHot && t('exchangeDetailPage.recommended'),
    kindTag,
    supplyTypeText,
    shipHours > 0 && t('exchangeDetailPage.shipHours', { n: shipHours }),
    ...afterSaleRule.split(/，|\. /),
  ].filter((mark): mark is string => !!mark)
}

export function factsOf({
  origin,
  spec,
  weight,
  volume,
  validityType,
  validityValue,
  fulfillmentText,
}: ProductDetailView): [key: TextKeys['exchangeDetailPage'], value: string][] {
  const rows: [key: TextKeys['exchangeDetailPage'], value: string][] = [
    ['origin', origin],
    ['specText', spec],
    ['weight', weight ? `${weight} kg` : ''],
    ['volume', volume],
    ['validity', validityType === 'days' ? t('exchangeDetailPage.validDays', { n: validityValue }) : validityValue],
    ['fulfilment', fulfillmentText],
  ]
  return rows.filter(([, value]) => value)
}
