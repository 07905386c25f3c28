/** What a family says of the news that it sends. */
import { allFamilies } from '../family'

export type Category = 'task' | 'order' | 'activity' | 'interaction' | 'system' | 'chat'

/** A switch in the member's settings. */
export interface NoticeKind {
  category: Category
  type: string
  name: string
  note: string
  /** Its place within the category. The first takes all news that belong to no other. */
  place: number
  /** Which of the push subscriptions it belongs to, besides the one to everything. */
  push?: string
}

export interface NoticeSort {
  /** The switch, where it isn't the first of the category. */
  kind?: string
  /** The tab that lists it, where it isn't that of the category. */
  tab?: 'trial' | 'points'
  /** In SQL, the picture of what `biz_id` names. */
  cover?: string
  /** It is read first, and leads on by a button with these words. */
  button?: string
}

/** Several families may tell of the same thing. */
export const sortsOf = (bizType: string): NoticeSort[] =>
  allFamilies().flatMap(({ notices = {} }) => (Object.hasOwn(notices, bizType) ? notices[bizType]! : []))
