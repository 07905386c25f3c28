/** A brand as all pages read it: one name for each fact, whichever of its names the server uses. */
import type { BrandRecord } from '@/api/modules/brand'
import { countIn, flagIn, numberIn, textIn, type Foreign } from '@/utils/fields'

export function brandOf(record: Foreign<BrandRecord> | undefined) {
  const [name, slogan] = [textIn(record, 'name', 'brand_name'), textIn(record, 'slogan')]
  const description = textIn(record, 'desc', 'description', 'brand_desc')
  return {
    id: countIn(record, 'id', 'brand_id'),
    /** Those who work there are asked for by this number. */
    staffBrandId: countIn(record, 'brand_id', 'brandId', 'id'),
    merchantId: numberIn(record, 'merchant_id'),
    homepageId: numberIn(record, 'homepage_id'),
    name,
    description,
    /** Nobody needs to read the same twice. */
    slogan: slogan === description ? '' : slogan,
    logo: textIn(record, 'logo', 'logo_url', 'brand_logo'),
    /** Stands in for the logo. */
    initial: textIn(record, 'logo_text') || [...name][0] || '品',
    cover: textIn(record, 'cover_image', 'coverImage', 'banner', 'cover'),
    category: textIn(record, 'category', 'brand_category'),
    isVerified: flagIn(record, 'verified', 'is_verified'),
    fans: countIn(record, 'fans', 'fans_count', 'followers', 'followers_count'),
    products: countIn(record, 'product_count', 'products'),
    tasks: numberIn(record, 'tasks'),
    activities: countIn(record, 'activity_count', 'activities'),
    rating: numberIn(record, 'rating'),
    reviews: numberIn(record, 'review_total'),
    sales: countIn(record, 'cumulative_sales', 'sales_total'),
    isFollowed: flagIn(record, 'is_followed', 'followed', 'is_following'),
    isFavorite: flagIn(record, 'is_favorited'),
    favorites: numberIn(record, 'favorite_count'),
    /** Of the member there; empty for who has not joined. */
    levelName: textIn(record, 'member_level_name'),
    levelColor: textIn(record, 'member_level_color'),
  }
}
export type Brand = ReturnType<typeof brandOf>
