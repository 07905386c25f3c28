import type { CreatedOrder } from '@/api/modules/exchange'
import type { Done, Flag, Id, PagedList } from '@/api/types'
import { h5webPost } from '@/api/web-api'
import { API_BASE_URL } from '@/utils/build-env'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import { uploadHeaders } from '@/utils/upload'

/** A thing that a post is about. */
export interface RelatedItem {
  type: string
  target_id: number
  title: string
  cover_image?: string
  integral_price?: number
  cash_price?: number
  route?: string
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

/** A post of the feed as the server sends it. */
export interface TopicRecord {
  id: number
  _table_source?: string
  /** "brand" when a brand speaks. */
  _user_type?: string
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
  images?: string[]
  tags?: string[]
  related?: RelatedItem[]
  location?: string
  latitude?: number | string
  longitude?: number | string
  like_count?: number
  comment_count?: number
  view_count?: number
  is_liked?: Flag
  is_followed?: Flag
  pinned?: Flag
  _pinned?: Flag
  /** What the post tells of: "user" for words, "game_reward", "citywalk_…" and others for deeds. */
  source_type?: string
  source_label?: string
  source_color?: string
  product_image?: string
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
  _children?: TopicRecord[]
}

/** A member as everybody may see them; `is_self` and `is_followed` tell about whoever asks. */
export interface PublicUserProfile {
  id: number
  nickname: string
  avatar?: string
  user_has_avatar_frame?: Flag
  is_verified?: number
  user_level?: number
  is_vip?: Flag
  is_self?: Flag
  is_followed?: Flag
  followers_count?: number
  topic_count?: number
  signature?: string
}
/** A post on such a page; its content is markup. */
export interface ProfileTopicRecord {
  id: number
  content?: string
  images?: string[] | null
  like_count?: number
  comment_count?: number
  created_at?: string
}

/** A post that the member keeps; its words are markup. */
export interface FavoriteContentItem {
  id: number
  cover?: string
  /** A short word over the cover. */
  type?: string
  title?: string
  description?: string
  author?: string
  /** Such as "3天前"; `favorited_at` says it exactly. */
  favorite_time?: string
  favorited_at?: string
  likes?: number
  comments?: number
  views?: number
}

export interface NewPost {
  title: string
  content: string
  images: string[]
  tags: string[]
  location: string
  related_content: string
}

/** For a tap that needs no more answer than the control itself: no overlay over the page. */
const lightly = <Answer,>(method: 'POST' | 'DELETE', url: string, data?: object) =>
  requestClient.request<Answer>({ url, method, data, showLoading: false })

/** The community: posts, comments, topics, votes, members, and what posts sell. */
export const communityApi = {
  // Posts and the feed
  getPosts: (query?: object) => requestClient.get<PagedList<FavoriteContentItem>>('/community/posts', query),
  getPostList: (query?: object) => requestClient.get('/community/posts', query),
  getFeedList: (query?: object) => requestClient.get('/community/feed', query),
  getRecommendedContent: (query?: object) => requestClient.get('/community/recommended', query),
  getRelatedContent: (query?: object) => requestClient.get<PagedList<RelatedItem>>('/community/related-content', query),
  getPostDetail: (postId: Id) => requestClient.get(encodePath`/community/posts/${postId}`),
  publishPost: (body: NewPost) => requestClient.post<TopicRecord>('/community/posts', body),
  deletePost: (postId: Id) => requestClient.delete(encodePath`/community/posts/${postId}`),
  /** Also takes a like back. */
  likePost: (body: { id: Id; type: 'post' }) => lightly<{ is_liked: boolean; like_count: number }>('POST', '/community/like', body),
  unlikePost: (body: object) => lightly<{ is_liked: boolean; like_count: number }>('POST', '/community/unlike', body),
  favoritePost: (body: { id: Id }) => requestClient.post<{ favorited: boolean }>('/community/favorite', body),
  unfavoritePost: (body: { id: Id }) => requestClient.post<{ favorited: boolean }>('/community/unfavorite', body),
  searchPosts: (keyword: string, query?: object) => requestClient.get('/community/search/posts', { keyword, ...query }),

  // Comments
  getCommentList: (query: { feed_id?: Id; post_id?: Id; [field: string]: unknown } = {}) =>
    requestClient.get(encodePath`/community/posts/${query.feed_id || query.post_id || 1}/comments`, query),
  addComment: (body: object) => requestClient.post('/community/comment', body),
  addTopicComment: (postId: Id, body: object) => requestClient.post(encodePath`/community/posts/${postId}/comments`, body),
  deleteComment: (commentId: Id) => requestClient.delete(encodePath`/community/comments/${commentId}`),
  likeComment: (commentId: Id) => requestClient.post(encodePath`/community/comments/${commentId}/like`),

  // A piece of content: `likeContent` takes the act, `toggleLike` whether it is liked now
  likeContent: (contentId: Id, action = 'like') =>
    requestClient[action === 'unlike' ? 'delete' : 'post'](encodePath`/community/content/${contentId}/like`),
  toggleLike: (contentId: Id, liked: boolean) =>
    requestClient[liked ? 'delete' : 'post'](encodePath`/community/contents/${contentId}/like`),
  postComment: (contentId: Id, body: object) => requestClient.post(encodePath`/community/contents/${contentId}/comments`, body),
  getComments: (contentId: Id, query?: object) => requestClient.get(encodePath`/community/contents/${contentId}/comments`, query),
  recordShare: (contentId: Id, body?: object) => requestClient.post(encodePath`/community/contents/${contentId}/share`, body),
  reportContent: (contentId: Id, body: object) => requestClient.post(encodePath`/community/contents/${contentId}/report`, body),

  // Members
  followUser: (userId: Id) => lightly<Done>('POST', encodePath`/community/users/${userId}/follow`),
  unfollowUser: (userId: Id) => lightly<Done>('DELETE', encodePath`/community/users/${userId}/follow`),
  getUserPosts: (userId: Id, query?: object) => requestClient.get(encodePath`/community/users/${userId}/posts`, query),
  /** The page says itself when there is nobody of this id. */
  getUserProfile: (userId: Id, query?: object) =>
    requestClient.get<{ user: PublicUserProfile } & PagedList<ProfileTopicRecord>>(
      encodePath`/community/users/${userId}/profile`,
      query,
      false,
      true,
    ),
  blockUser: (userId: Id, body?: object) => requestClient.post(encodePath`/community/users/${userId}/block`, body),
  unblockUser: (userId: Id) => requestClient.post('/user/unblock', { user_id: userId }),
  getBlockList: (query?: object) => requestClient.get('/user/blocks', query),
  searchUsers: (keyword: string, query?: object) => requestClient.get('/community/search/users', { keyword, ...query }),

  // Topics
  getTopics: (query?: object) => requestClient.get('/community/topics', query),
  getTopicList: (query?: object) => requestClient.get('/community/topics', query),
  /** The feed tells of a failure itself, so it asks quietly. */
  getAllTopics: (query?: object, silentFail = false) =>
    requestClient.request<PagedList<TopicRecord>>({ url: '/community/all-topics', data: query, silentFail }),
  searchTopics: (query?: object) => requestClient.get<PagedList<TopicRecord>>('/community/all-topics', query),
  getTopicDetail: (topicId: Id) => requestClient.get(encodePath`/community/topics/${topicId}`),
  getTopicPosts: (topicId: Id, query?: object) => requestClient.get(encodePath`/community/topics/${topicId}/posts`, query),
  getTopicCategories: (query?: object) => requestClient.get('/content-topic/categories', query),
  getHotTopics: (query?: object) => requestClient.get('/content-topic/hot-topics', query),
  getFeaturedTopics: (query?: object) => requestClient.get('/content-topic/featured-topics', query),
  getContentList: (query?: object) => requestClient.get('/content-topic/list', query),
  getTopicRankings: (query?: object) => requestClient.get('/content-topic/rankings', query),
  publishContentTopic: (body: object) => requestClient.post('/content-topic/publish', body),
  followTopic: (topicId: Id) => requestClient.post<Done>(encodePath`/content-topic/${topicId}/follow`),
  followTopicById: (topicId: Id) => requestClient.post<Done>(encodePath`/content-topic/${topicId}/follow`),
  unfollowTopic: (topicId: Id) => requestClient.delete<Done>(encodePath`/content-topic/${topicId}/follow`),
  getTemplateTopics: (query?: object) => requestClient.get('/topics/template-topics', query),

  // Votes
  getVotes: (query?: object) => requestClient.get('/votes', query),
  getVoteDetail: (voteId: Id) => requestClient.get(encodePath`/vote/${voteId}`),
  submitVote: (voteId: Id, body: object) => requestClient.post(encodePath`/vote/${voteId}/submit`, body),

  // Notices and moderation
  getNotifications: (query?: object) => requestClient.get('/community/notifications', query),
  markNotificationRead: (notificationId: Id) => requestClient.put(encodePath`/community/notifications/${notificationId}/read`),
  getReviewList: (query?: object) => requestClient.get('/community/review-list', query),
  reviewApprove: (body: object) => requestClient.post('/community/review/approve', body),
  reviewReject: (body: object) => requestClient.post('/community/review/reject', body),

  // Tips, brands and goods in posts
  tipAuthor: (body: object) => requestClient.post('/donate', body),
  getBrandHome: (brandId: Id) => requestClient.get(encodePath`/community/brand-home/${brandId}`),
  toggleBrandFollow: (body: object) => requestClient.post('/community/brand-follow', body),
  getMerchantProduct: (productId: Id) => requestClient.get(encodePath`/community/product/${productId}`),
  createExchangeOrder: (body: object) => requestClient.post<CreatedOrder>('/exchanges/orders', body),
  payMerchantOrder: (brandId: Id, orderId: Id) =>
    h5webPost<object>(encodePath`/h5web/api/brand/${brandId}/order-pay`, { order_id: orderId }, t('request.payFailed')),
  completeTodo: (body: object) => requestClient.post('/merchant/todo/complete', body),
  updateSettings: (body: object) => requestClient.post('/merchant/settings', body),
  uploadContentImage,
}

interface Envelope<Data = unknown> {
  code?: number
  message?: string
  data?: Data
}

/** Answers the whole envelope: the caller reads its code. */
async function uploadContentImage(filePath: string): Promise<Envelope> {
  const answer = await callPlatform('uploadFile', {
    url: `${API_BASE_URL}/community/upload/image`,
    filePath,
    name: 'image',
    header: uploadHeaders(),
  })
  return JSON.parse(answer.data)
}
