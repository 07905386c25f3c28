/** What a post shows and one can have for gold eggs, as its pages read it. */
import type { PostProduct } from '@/api/modules/community'
import { normalizeCommunityImageUrl } from '@/subjects/community/images'
import { withPictures } from '@/subjects/community/content'
import { isSent } from '@/subjects/products/product'
import { pageUrl } from '@/utils/navigation'
import { escapeHtml } from '@/utils/rich-text'

export function picturesOf({ images, main_image }: PostProduct): string[] {
  const paths = Array.isArray(images) && images.length ? images : main_image ? [main_image] : []
  return paths.map(normalizeCommunityImageUrl).filter(Boolean)
}

/** Shops write about their goods in markup or in plain text. */
export function renderCommunityDetailHtml({ detail_html, description }: PostProduct): string {
  const source = detail_html || description || ''
  return /<[^>]+>/.test(source)
    ? withPictures(source, 'display:block;margin:4px 0;border-radius:4px')
    : escapeHtml(source).replaceAll('\n', '<br/>')
}

/** Posts show the goods of brands' shops: only ours may be others, and say so. */
export const isMerchant = ({ source }: PostProduct): boolean => source !== 'integral'

/** Where a size has to be chosen first, or no parcel is sent: the mall's own page asks for what that takes. */
export const choicePageOf = (product: PostProduct): string | undefined =>
  product.skus?.length || !isSent(product)
    ? pageUrl('/pages/exchange/detail', { id: product.id, source: isMerchant(product) && 'merchant' })
    : undefined
