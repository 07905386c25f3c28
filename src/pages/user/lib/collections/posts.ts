/** The posts that a member keeps, in the order of time or by how many saw them. */
import type { FavoriteContentItem } from '@/api/modules/community'
import { parseServerTime } from '@/utils/server-time'

export type PostSort = 'time' | 'hot'

/** From new to old, for posts that come with such a word alone. */
const AGES = ['3天前', '6天前', '1周前', '2周前', '3周前', '1个月前']
const ageOf = ({ favorite_time = '' }: FavoriteContentItem) => AGES.indexOf(favorite_time) + 1 || 99
const keptAt = ({ favorited_at }: FavoriteContentItem) => parseServerTime(favorited_at) ?? 0

const ORDERS: Record<PostSort, (a: FavoriteContentItem, b: FavoriteContentItem) => number> = {
  time: (a, b) => keptAt(b) - keptAt(a) || ageOf(a) - ageOf(b),
  hot: (a, b) => (b.views || 0) - (a.views || 0) || (b.likes || 0) - (a.likes || 0),
}
export const sortPosts = (posts: FavoriteContentItem[], sort: PostSort) => [...posts].sort(ORDERS[sort])
