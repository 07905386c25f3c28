/** What a guest says about a shop, as all pages read it: one name for each fact, whichever of its names the server uses. */
import type { MerchantReview } from '@/api/modules/merchant'
import { withoutTokens } from '@/utils/emoji/table'
import { countIn, isPlainObject, recordOf, textIn, type Foreign } from '@/utils/fields'
import { pickImageUrl, resolveImageUrl } from '@/utils/server-address'

/** Each may be an address or a record of its file. */
const picturesIn = (images: unknown): string[] =>
  (Array.isArray(images) ? images : [])
    .map((image: unknown) => (isPlainObject(image) ? pickImageUrl(image, ['url', 'image_url', 'image']) : resolveImageUrl(image)))
    .filter(Boolean)

export function shopReview(record: Foreign<MerchantReview>) {
  const user = recordOf(record.user)
  return {
    id: record.id as number,
    name: textIn(record, 'user_name') || textIn(user, 'nickname'),
    avatar: textIn(user, 'avatar'),
    stars: countIn(record, 'rating', 'score'),
    content: withoutTokens(textIn(record, 'content', 'comment')),
    images: picturesIn(record.images),
    tags: Array.isArray(record.tags) ? record.tags.map(String) : [],
    reply: textIn(record, 'reply'),
    created_at: textIn(record, 'created_at'),
  }
}
export type ShopReview = ReturnType<typeof shopReview>
