/** One review as its page shows it, whoever reads it. */
import type { ReviewDetailRecord } from '@/api/modules/order-review'
import { withoutTokens } from '@/utils/emoji/table'
import { numberIn, textIn, type Foreign } from '@/utils/fields'
import { resolveImageUrl } from '@/utils/server-address'

export function toReviewDetail(answer: ReviewDetailRecord) {
  const record: Foreign<ReviewDetailRecord> = answer
  const { product } = answer
  const date = textIn(record, 'created_at', 'date')
  const merchantReply = textIn(record, 'merchant_reply', 'merchantReply')
  return {
    /** Empty for whoever does not want to be named. */
    userName: textIn(record, 'user_name', 'userName'),
    avatar: textIn(record, 'user_avatar'),
    rating: numberIn(record, 'rating'),
    date,
    content: withoutTokens(textIn(record, 'content')),
    images: (answer.images ?? []).map(resolveImageUrl),
    tags: answer.tags ?? [],
    product: product && {
      id: product.id,
      source: product.source,
      title: textIn(product, 'title', 'name'),
      spec: textIn(product, 'spec'),
      image: product.image,
    },
    merchantReply,
    replyDate: merchantReply && (textIn(record, 'reply_date', 'replyDate') || date),
    reward: textIn(record, 'reward'),
  }
}
