/** News for a member, and what a family says of those that it sends. */
export type Category = 'task' | 'order' | 'activity' | 'interaction' | 'system' | 'chat'

export interface Notice {
  category: Category
  title: string
  content: string
  /** The page that shows more. */
  route?: string
  bizType?: string
  bizId?: number
  /** Whom the words name: the notice goes when that member closes the account. */
  from?: number
}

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
  tab?: 'trial' | 'points' | 'footprint' | 'trip'
  /** In SQL, the picture of what `biz_id` names. */
  cover?: string
  /** It is read first, and leads on by a button with these words. */
  button?: string
}
