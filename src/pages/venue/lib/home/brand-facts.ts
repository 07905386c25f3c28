/** A brand as its home page shows it, whatever names the server used. */
import type { BrandRecord } from '@/api/modules/brand'
import { countIn, numberIn, textIn, type Foreign } from '@/utils/fields'

export function brandFacts(record: Partial<BrandRecord>) {
  const fields: Foreign<BrandRecord> = record
  const [name, description, slogan] = [textIn(fields, 'name'), textIn(fields, 'desc', 'description'), textIn(fields, 'slogan')]
  return {
    name,
    description,
    slogan: slogan === description ? '' : slogan,
    logo: textIn(fields, 'logo'),
    cover: textIn(fields, 'cover_image', 'coverImage', 'banner'),
    initial: textIn(fields, 'logo_text') || [...name][0] || '品',
    isVerified: !!(fields.verified || fields.is_verified),
    products: countIn(fields, 'product_count', 'products'),
    tasks: numberIn(fields, 'tasks'),
    activities: countIn(fields, 'activity_count', 'activities'),
    rating: numberIn(fields, 'rating'),
    reviews: numberIn(fields, 'review_total'),
    sales: countIn(fields, 'cumulative_sales', 'sales_total'),
    /** Those who work there are asked for by this number. */
    staffBrandId: countIn(fields, 'brand_id', 'brandId', 'id'),
  }
}
export type BrandFacts = ReturnType<typeof brandFacts>
