/** What is said of a product in a few words: marks beside its name, and a table of its measures. */
import { formatCount } from '@/utils/gold-eggs'
import { shortAmount } from '@/utils/money'
import { textsOf, type TextKeys } from '@/utils/i18n'
import type { ProductDetailView } from './view'

const say = textsOf('exchangeDetailPage')

export function marksOf(view: ProductDetailView): string[] {
  const {
    hasMemberPrice,
    memberPriceSave,
    memberLevelName,
    memberOnly,
    limitEach,
    mostPieces,
    isHot,
    isNew,
    isRecommend,
    kindTag,
    supplyTypeText,
    shipHours,
    postage,
    afterSaleRule,
  } = view
  return [
    memberOnly && say('membersOnly'),
    limitEach > 0 && say(mostPieces < limitEach ? 'limitLeft' : 'limitEach', { n: limitEach, left: mostPieces }),
    hasMemberPrice &&
      memberPriceSave > 0 &&
      say('memberSave', {
        level: memberLevelName || say('brandMembers'),
        n: formatCount(memberPriceSave),
      }),
    isHot && say('hot'),
    isNew && say('fresh'),
    isRecommend && !isHot && say('recommended'),
    kindTag,
    supplyTypeText,
    shipHours > 0 && say('shipHours', { n: shipHours }),
    postage?.fee &&
      say(postage.freeFrom ? 'postageUpTo' : 'postage', { fee: shortAmount(postage.fee), sum: shortAmount(postage.freeFrom) }),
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
    ['validity', validityType === 'days' ? say('validDays', { n: validityValue }) : validityValue],
    ['fulfilment', fulfillmentText],
  ]
  return rows.filter(([, value]) => value)
}
