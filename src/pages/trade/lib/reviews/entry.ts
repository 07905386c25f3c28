/** The form for the review of an order, and what it offers to tick. */
import type { Order } from '@/subjects/orders/order'
import type { TextKey, TextKeys, KeyPart } from '@/utils/i18n'

export interface ReviewEntry {
  id: number
  title: string
  spec: string
  image: string
  rating: number
  content: string
  images: string[]
  selectedTags: string[]
  anonymous: boolean
}

interface QuickTag {
  labelKey: TextKeys['reviewPage']
  /** What is sent, whatever language the member's page has. */
  value: string
}
const GOOD: QuickTag[] = [
  { labelKey: 'tagQualityGreat', value: '质量很好' },
  { labelKey: 'tagGreatValue', value: '物超所值' },
  { labelKey: 'tagNicePackaging', value: '包装精美' },
  { labelKey: 'tagFastDelivery', value: '快速到货' },
  { labelKey: 'tagAsDescribed', value: '与描述相符' },
  { labelKey: 'tagPointsWorth', value: '金蛋划算' },
  { labelKey: 'tagRedeemAgain', value: '会再次兑换' },
  { labelKey: 'tagNiceAppearance', value: '外观漂亮' },
]
const FAIR: QuickTag[] = [
  { labelKey: 'tagQualityFair', value: '质量一般' },
  { labelKey: 'tagBasicallyAsDescribed', value: '与描述基本相符' },
  { labelKey: 'tagPlainPackaging', value: '包装普通' },
  { labelKey: 'tagFairPrice', value: '价格合适' },
]
const POOR: QuickTag[] = [
  { labelKey: 'tagPoorQuality', value: '质量差' },
  { labelKey: 'tagNotAsDescribed', value: '与描述不符' },
  { labelKey: 'tagDamagedPackaging', value: '包装破损' },
  { labelKey: 'tagSlowLogistics', value: '物流太慢' },
  { labelKey: 'tagPointsNotWorth', value: '金蛋不值' },
  { labelKey: 'tagNotRecommended', value: '不建议兑换' },
]
/** By the number of stars. */
export const REVIEW_QUICK_TAGS: Record<number, QuickTag[]> = { 1: POOR, 2: POOR, 3: FAIR, 4: GOOD, 5: GOOD }
export const MOST_TAGS = 5

const RATING_WORDS: Record<number, KeyPart<'reviewPage', 'rating'>> = { 1: 'VeryBad', 2: 'Poor', 3: 'Fair', 4: 'Good', 5: 'Excellent' }
export const ratingKey = (rating: number): TextKey => `reviewPage.rating${RATING_WORDS[rating] ?? 'Prompt'}`

/** One form for each order, about the first thing in it. */
export function toReviewEntry(order: Order): ReviewEntry | undefined {
  const [item] = order.items
  return (
    item && {
      id: item.id || 1,
      title: item.name || '商品',
      spec: item.spec,
      image: item.image || order.product_image,
      rating: 5,
      content: '',
      images: [],
      selectedTags: [],
      anonymous: false,
    }
  )
}

/** Ticks a word or takes it back; one too many is not taken. */
export function toggleTag(tags: string[], value: string): string[] {
  if (tags.includes(value)) return tags.filter((tag) => tag !== value)
  return tags.length < MOST_TAGS ? [...tags, value] : tags
}
