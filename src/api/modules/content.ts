import type { WornLooks } from '@/subjects/eggs/prop-kinds'
import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { thenTellFollow } from '@/subjects/community/follows'
import { requestClient } from '@/utils/request'

/** A thing that a post is about. */
export interface RelatedItem {
  type: string
  target_id: number
  title: string
  cover_image?: string
  integral_price?: number
  cash_price?: number
  cash?: number
  discount_value?: number
  discount_type?: string
  route?: string
  /** How often it was taken: ever, today and in the last seven days. */
  sales?: number
  orders_today?: number
  orders_week?: number
}

/** The card of a post that tells what its author did. */
export interface DeedCard {
  kind: string
  title?: string
  sub?: string
  action_label?: string
  gallery_kind?: string
  task_id?: number
  image?: string
  reward_eggs?: number
  cost_eggs?: number
  cash?: string
  order_status?: string
  route?: string
  /** "tab" for the pages of the tab bar. */
  route_type?: string
  /** What it leads to has ended. */
  degraded?: Flag
}
export interface GameCard {
  code: string
  name?: string
  icon_url?: string
  played_count?: number
  reward_eggs?: number
  route?: string
}
export interface MemberCard {
  user_id: number
  nickname?: string
  avatar?: string
  fans?: number
  topics?: number
  route?: string
}

export interface ContentAuthor {
  id: number
  nickname?: string
  avatar?: string
  user_level?: number
  vip_level?: number
  is_vip?: Flag
  user_has_avatar_frame?: Flag
  worn?: WornLooks
  /** 2 once it is known who the author is. */
  is_verified?: number
  /** 1 for members of the creator programme. */
  daren_status?: number
}

type ContentCounts = Partial<Record<'like_count' | 'comment_count' | 'share_count', number>>

/** A post, wherever it shows. Its words are markup. */
export interface ContentRecord extends ContentCounts {
  id: number
  _table_source?: string
  _key?: string
  /** "brand" when a brand speaks. */
  _user_type?: string
  author?: ContentAuthor
  user?: ContentAuthor
  author_id?: number
  author_name?: string
  user_id?: number
  user_nickname?: string
  user_avatar?: string
  user_has_avatar_frame?: Flag
  user_level?: number
  is_vip?: Flag
  brand_id?: number
  homepage_id?: number
  title?: string
  content?: string
  content_summary?: string
  summary?: string
  description?: string
  category_id?: number
  is_ai_generated?: Flag
  images?: string[]
  cover_image?: string
  first_image?: string
  /** What stands in for a picture, and how high that is. */
  emoji?: string
  height_ratio?: number
  tags?: string[]
  topics?: { id: number; name: string }[]
  related?: RelatedItem[]
  product?: { id: number; image?: string; title?: string } | null
  location?: string
  latitude?: number | string
  longitude?: number | string
  stats?: ContentCounts
  view_count?: number
  is_liked?: Flag
  is_followed?: Flag
  /** Gold eggs that the reader has given for it. */
  tipped?: number
  /** Whether the reader keeps it; known where one post is read. */
  is_favorited?: Flag
  pinned?: Flag
  /** By moderators: only its writer still sees it. */
  is_rejected?: boolean
  _pinned?: Flag
  /** What the post tells of: "user" for words, "vote" for a poll, "game_reward", "citywalk_…" and others for deeds. */
  source_type?: string
  source_label?: string
  source_color?: string
  product_image?: string
  task_title?: string
  task_name?: string
  task_link?: string
  /** A look of the server's for the card. */
  tpl?: { color?: string; icon_class?: string } | null
  game?: GameCard | null
  card?: DeedCard | null
  user_card?: MemberCard | null
  created_at?: string
  /** Several of a kind, under the first of them. */
  _grouped?: boolean
  grouped_count?: number
  _children?: ContentRecord[]
  // Only in some answers, or the same under other names
  likeCount?: unknown
  commentCount?: unknown
  shareCount?: unknown
}

/** What posts are sorted by, such as tips or visits to shops. */
export interface ContentCategory {
  id: number
  name: string
  // The same under another name
  title?: string
}

/** What many talk about. A post belongs to a topic by its tag. */
export interface TopicRecord {
  id: number
  name?: string
  title?: string
  description?: string
  desc?: string
  cover?: string
  category?: string
  post_count?: number
  content_count?: number
  participant_count?: number
  /** How many posts are new of late. */
  increment?: number
  heat?: number
  followers_count?: number
  recent_activity?: number
  posts?: number
  followers?: number
  activity?: number
  is_followed?: Flag
  // Only in some answers, or the same under other names
  content?: string
  like_count?: number
  tags?: unknown
}

export interface ContentQuery extends PageQuery {
  category_id?: number
  /** "post" has pictures, "article" a title; without one, and with "topic", everything comes. */
  type?: string
  sort_by?: string
  topic_id?: Id
}

/** For a tap that needs no more answer than the control itself: no overlay over the page. */
const lightly = <Answer,>(url: string, data: object) => requestClient.request<Answer>({ url, method: 'POST', data, showLoading: false })

/** Posts by kind, and the topics that they belong to. */
export const contentApi = {
  getContentList: (query?: ContentQuery) => requestClient.get<PagedList<ContentRecord>>('/content/list', query),
  getContentDetail: (contentId: Id) => requestClient.get<ContentRecord>('/content/detail', { content_id: contentId }),
  publishContent: (body: object) => requestClient.post<Done>('/content/publish', body),
  getCategories: () => requestClient.get<ContentCategory[]>('/content/categories'),
  /** With an `id` the one topic; with a `sort`, "hot" or "new", also the few that many talk about. */
  getTopics: (query?: PageQuery & { id?: Id; sort?: string }) =>
    requestClient.get<PagedList<TopicRecord> & { hot_topics?: { id: number; name: string; count: number }[] }>('/content/topics', query),
  getHotTopics: (query?: PageQuery) => requestClient.get<PagedList<TopicRecord>>('/content/hot-topics', query),
  followTopic: (body: { topic_id: Id }) => lightly<{ is_followed: Flag }>('/content/follow-topic', body),
  unfollowTopic: (body: { topic_id: Id }) => lightly<{ is_followed: Flag }>('/content/unfollow-topic', body),
  followAuthor: (body: { author_id: Id }) =>
    thenTellFollow(lightly<{ is_followed: Flag }>('/content/follow-author', body), `user ${body.author_id}`, true),
}
