/** What the page was opened with: whose desk it is, the product in question, and a question that is ready to be sent. */
import type { HumanServiceLink, ServiceBrandProfile, ServiceTarget } from '@/api/modules/customer-service'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { resolveImageUrl, siteRoot } from '@/utils/server-address'

export interface ServiceChatTarget extends ServiceTarget {
  source: string
}

export interface ServiceProductCard {
  product_id: number
  /** "merchant" for one of a brand's shop. */
  source?: string
  name: string
  image: string
  integral: number
  cash_price: string
}

type Query = Record<string, string | undefined>

const idOf = (value?: string) => Math.max(0, Math.trunc(numberOf(value)))

export const readTarget = ({ brand_id, merchant_id, homepage_id, source = '' }: Query): ServiceChatTarget => ({
  brand_id: idOf(brand_id),
  merchant_id: idOf(merchant_id),
  homepage_id: idOf(homepage_id),
  source,
})

export const hasTarget = ({ brand_id, merchant_id, homepage_id }: ServiceTarget) => brand_id > 0 || merchant_id > 0 || homepage_id > 0

export const readProduct = (query: Query): ServiceProductCard | undefined =>
  idOf(query.product_id)
    ? {
        product_id: idOf(query.product_id),
        ...(query.product_source && { source: query.product_source }),
        name: query.product_name ?? '',
        image: resolveImageUrl(query.product_image),
        integral: numberOf(query.product_integral),
        cash_price: query.product_cash ?? '',
      }
    : undefined

const CAMPUS = { source: 'campus_brand_home', merchant: 6, homepage: 10 }
const CAMPUS_MARK = '/static/campus/tessmoor-mark.png'

export const noProfile = (): ServiceBrandProfile => ({ merchant_id: 0, name: '', logo: '', avatar: '' })
export const noLink = (): HumanServiceLink => ({ available: false, type: 'none', url: '' })

/** The campus partner welcomes with words of its own, until the server names a brand. */
export function firstProfile({ source, merchant_id, homepage_id }: ServiceChatTarget): ServiceBrandProfile {
  const isCampus = source === CAMPUS.source || (merchant_id === CAMPUS.merchant && homepage_id === CAMPUS.homepage)
  if (!isCampus) return noProfile()
  return {
    merchant_id: merchant_id || CAMPUS.merchant,
    name: 'Tessmoor',
    logo: CAMPUS_MARK,
    avatar: siteRoot + CAMPUS_MARK,
    welcome_title: t('aiCustomerServicePage.campusTitle'),
    welcome_desc: t('aiCustomerServicePage.campusDesc'),
  }
}

/** At most eight, each once. */
export const questionsOf = ({ suggested_questions }: ServiceBrandProfile): string[] =>
  [...new Set((suggested_questions ?? []).map(({ question }) => String(question ?? '').trim()).filter(Boolean))].slice(0, 8)
