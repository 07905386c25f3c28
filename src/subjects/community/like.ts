/** Hearts of posts and comments. */
import { isPlainObject, numberOf, recordOf, type PlainRecord } from '@/utils/fields'

export interface Likes {
  is_liked: boolean
  like_count: number
}

/** How it stands after a tap: as the answer counts, or else with one more or one less than before. */
export function afterLike({ is_liked, like_count }: Likes, answer?: unknown): Likes {
  const given: PlainRecord = recordOf(answer)
  const told = isPlainObject(given.data) ? given.data : given
  return {
    is_liked: !!(told.is_liked ?? !is_liked),
    like_count: numberOf(told.like_count ?? Math.max(0, like_count + (is_liked ? -1 : 1))),
  }
}
