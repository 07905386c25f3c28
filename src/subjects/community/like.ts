/** Hearts of posts and comments. */
import { isPlainObject, numberOf, recordOf, type PlainRecord } from '@/utils/fields'

export interface Likes {
  is_liked: boolean
  like_count: number
}

/** How it stands after a tap: as the answer counts, or else with one more or one less than before. */
export function afterLike({ is_liked, like_count }: Likes, answer?: unknown): Likes {
  const rawAnswer: PlainRecord = recordOf(answer)
  const toldLikes = isPlainObject(rawAnswer.data) ? rawAnswer.data : rawAnswer
  return {
    is_liked: !!(toldLikes.is_liked ?? !is_liked),
    like_count: numberOf(toldLikes.like_count ?? Math.max(0, like_count + (is_liked ? -1 : 1))),
  }
}
