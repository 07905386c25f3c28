/** A brand in the list of all brands, whatever names the server used. */
import type { FollowedBrandRecord } from '@/api/modules/brand'
import { countIn, textIn, type Foreign } from '@/utils/fields'

export const brandRow = (record: Foreign<FollowedBrandRecord>) => {
  const name = textIn(record, 'name', 'brand_name') || '品牌'
  return {
    id: countIn(record, 'id', 'brand_id'),
    name,
    desc: textIn(record, 'desc', 'description'),
    logo: textIn(record, 'logo', 'logo_url'),
    letter: textIn(record, 'logo_text') || [...name][0]!,
    category: textIn(record, 'category'),
    fans: countIn(record, 'fans', 'fans_count', 'followers'),
    verified: !!(record.verified ?? record.is_verified),
    followed: !!(record.followed ?? record.is_followed),
  }
}
export type BrandListRow = ReturnType<typeof brandRow>
