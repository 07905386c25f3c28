/** What members keep, look back on and own; the operations stand in `userApi`. */
import type { PropLook } from '@/subjects/eggs/prop-kinds'
import type { Flag, Id } from '@/api/types'

export type FavoriteKind = 'product' | 'content' | 'store' | 'brand'

/** Prices travel under several names: the first that counts something holds. */
export interface FavoriteItem {
  id: number
  name: string
  image?: string
  bgGradient?: string
  /** Of a product: "merchant" for one of a brand's shop. */
  source?: string
  cash_price?: number
  cash?: number
  points?: number
  integral_price?: number
  price?: number
  // Only in some answers, or the same under other names
  title?: unknown
  main_image?: unknown
  cover_image?: unknown
  integral?: unknown
  market_price?: unknown
  original_price?: unknown
}

/** A product that was looked at, with the time of the last look. */
export interface HistoryRecord {
  id: number
  name: string
  /** What this member pays, in eggs and in yuan. */
  points: number
  cash: number
  image?: string
  source?: string
  viewed_at: string
}

export type FootprintKind = 'view' | 'exchange' | 'favorite' | 'like' | 'comment' | 'follow' | 'complete' | 'participate'
export type FootprintCategory = 'goods' | 'content' | 'brand' | 'task'
/** Something the member did with a product, a post, a brand or a task. */
export interface FootprintRecord {
  type: FootprintKind
  target: 'product' | 'post' | 'brand' | 'task'
  target_id: number
  name: string
  image?: string
  /** Gold eggs that came with it, below 0 when spent. */
  eggs?: number
  created_at: string
}

export interface MyContentStats {
  publishCount: number
  likeCount: number
  commentCount: number
}
/** A post of the member; its title is markup. */
export interface MyContentItem {
  id: number
  title: string
  images: string[]
  bgGradient?: string
  time: string
  likes: number
  comments: number
  views: number
  /** Under which tabs it stands besides "all". */
  kinds?: string[]
  is_rejected?: boolean
}

export interface MyReviewItem {
  id: number
  product_id?: number
  order_id?: Id
  /** The page of what was said; absent while it waits for that. */
  review_id?: number
  source?: string
  product_image?: string
  product_name: string
  product_spec?: string
  status: 'pending' | 'reviewed' | 'append' | string
  rating?: number
  review_date?: string
  content?: string
  images?: string[]
  merchant_reply?: string
  append_review?: string
  append_date?: string
  append_images?: string[]
  likes?: number
}

export interface OwnedProp {
  id: number
  prop_name: string
  prop_type?: string
  prop_image?: string
  prop_look?: PropLook
  quantity: number
  is_equipped: Flag
  acquired_at?: string
}
