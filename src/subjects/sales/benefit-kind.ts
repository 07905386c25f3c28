/** Of what kind a benefit is: "coupon", "digital", "exchange" and the like. Some servers say only whose it is. */
import type { BrandBenefit } from '@/api/modules/brand'
import { textIn, wordOf, type Foreign } from '@/utils/fields'

const KINDS = new Map([
  ['brand_coupon', 'coupon'],
  ['digital_benefit', 'digital'],
])

export const benefitKindOf = (benefit: Foreign<Pick<BrandBenefit, 'kind' | 'source'>>): string =>
  wordOf(benefit.kind) || (KINDS.get(textIn(benefit, 'source')) ?? '')
