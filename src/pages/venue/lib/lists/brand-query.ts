/** Which brand a list is about: links, tasks and scans name it in ways of their own. */
import { wholeNumber } from '@/subjects/brands/theme/stored'
// Not from the index beside it, which would bring the drawing of cards.
import { getDefaultShareTitle } from '@/subjects/share/brand'

type Query = Record<string, string | undefined>

const first = (query: Query, ...names: string[]) => Math.max(0, wholeNumber(names.map((name) => query[name]).find(Boolean)))

export const readBrandQuery = (query: Query) => ({
  brandId: first(query, 'brand_id', 'brandId', 'merchant_id', 'id'),
  homepageId: first(query, 'homepage_id', 'homepageId'),
  name: query.brand_name ?? '',
})

/** What is sent along when a page of a brand is shared. */
export const sharedAs = (name: string): string => (name ? `${name}-Pembrik` : getDefaultShareTitle())
