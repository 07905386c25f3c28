import type { WornLooks } from '@/subjects/eggs/prop-kinds'
import type { BrandHomeRecord } from '@/api/modules/brand'
import type { ContentCategory, ContentQuery, ContentRecord, RelatedItem, TopicRecord } from '@/api/modules/content'
import type { CreatedOrder, ProductRecord } from '@/api/modules/exchange'
import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { h5webPost } from '@/api/web-api'
import { thenTellFollow } from '@/subjects/community/follows'
import { API_BASE_URL } from '@/utils/build-env'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import { uploadHeaders } from '@/utils/upload'

/** A member as everybody may see them; `is_self` and `is_followed` tell about whoever asks. */
export interface PublicUserProfile {
  id: number
  nickname: string
  avatar?: string
  user_has_avatar_frame?: Flag
  worn?: WornLooks
  is_verified?: number
  user_level?: number
  is_vip?: Flag
  is_self?: Flag
  is_followed?: Flag
  /** By whoever asks: nothing that the member wrote comes then. */
  is_blocked?: Flag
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
  category_id?: number
  is_ai_generated?: boolean
}

interface CommentWords {
  id: number
  content?: string
  text?: string
  images?: string[]
  created_at?: string
  user_id?: number
  user?: { id?: number; nickname?: string; avatar?: string }
  nickname?: string
  username?: string
  user_name?: string
  user_nickname?: string
}
export interface CommentReplyRecord extends CommentWords {
  /** Who is answered, when that is not who wrote the comment. */
  reply_to?: string
}
/** A comment under a post; what it says is plain text. Its writer goes by several names. */
export interface CommentRecord extends CommentWords {
  avatar?: string
  user_avatar?: string
  /** Wrote the post too. */
  is_author?: Flag
  is_pinned?: Flag
  floor?: number
  like_count?: number
  likeCount?: number
  is_liked?: Flag
  reply_count?: number
  replies?: CommentReplyRecord[]
}
export interface NewComment {
  content: string
  images?: string[]
  /** The comment that is answered. */
  parent_id?: Id
}
/** Eggs for taking part. */
export interface ContentReward {
  points: number
  balance?: number | null
  issued?: boolean
  status?: string
  log_id?: number
  delay_hours?: number
  action_label?: string
  message?: string
}
/** Some servers answer with the reward alone, or with nothing. */
export type AddedComment = CommentRecord & { reward?: ContentReward | null }
export interface CommentQuery extends PageQuery {
  sort?: string
}

export type ReviewStatus = 'pending' | 'approved' | 'rejected'
/** A post, or a comment, as those see it who decide whether it stays. */
export interface CommunityReviewRecord {
  id: Id
  author_name: string
  author_avatar: string
  title: string
  content: string
  images: string[]
  status: ReviewStatus
  status_text: string
  created_at: string
}

export interface VoteOption {
  id: Id
  name: string
  image?: string
  votes: number
  percent?: number
  /** This member chose it. */
  voted?: boolean
}
export interface VoteRecord {
  id: number
  title: string
  desc: string
  /** The same, for a page of its own. */
  description?: string
  created_at: string
  /** 1 while it runs. */
  status: number
  /** As it is shown; empty once the poll is over. */
  remainTime?: string
  options: VoteOption[]
  total_votes: number
  comment_count?: number
  /** What this member chose, 0 before that. */
  my_option_id: Id
  /** Gold eggs for this member's answer: none for whoever had them with an account that is closed by now. */
  reward: number
}

/** What a post shows and one can have, for what this member pays. */
export interface PostProduct extends ProductRecord {
  main_image?: string
  cash_price?: number
  points?: number
  cash?: number
  /** The page of the brand that sells it. */
  homepage_id?: number
  specs?: { name?: string; key?: string; value?: string }[]
  skus?: object[]
  fulfillment_type?: string
}

/** What the receiver of an exchange is asked for, and what it comes to; the server works out the price itself. */
export interface ExchangeOrder {
  product_id: number
  product_source: 'merchant'
  quantity: number
  remark: string
  homepage_id: number
  receiver_name: string
  receiver_phone: string
  receiver_address: string
  province: string
  city: string
  district: string
  detail_address: string
  payment_method: 'wechat' | 'points'
  use_points: number
  cash_amount: number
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
  publishPost: (body: NewPost) => requestClient.post<ContentRecord>('/community/posts', body),
  deletePost: (postId: Id) => requestClient.delete<Done>(encodePath`/community/posts/${postId}`),
  /** Also takes a like back. */
  likePost: (body: { id: Id; type: 'post' }) => lightly<{ is_liked: boolean; like_count: number }>('POST', '/community/like', body),
  unlikePost: (body: object) => lightly<{ is_liked: boolean; like_count: number }>('POST', '/community/unlike', body),
  favoritePost: (body: { id: Id }) => requestClient.post<{ favorited: boolean }>('/community/favorite', body),
  unfavoritePost: (body: { id: Id }) => requestClient.post<{ favorited: boolean }>('/community/unfavorite', body),
  searchPosts: (keyword: string, query?: object) => requestClient.get('/community/search/posts', { keyword, ...query }),

  // Comments
  getCommentList: (query: { feed_id?: Id; post_id?: Id; [field: string]: unknown } = {}) =>
    requestClient.get<PagedList<CommentRecord>>(encodePath`/community/posts/${query.feed_id || query.post_id || 1}/comments`, query),
  addComment: (body: NewComment & { id?: Id; feed_id?: Id }) => requestClient.post<AddedComment>('/community/comment', body),
  addTopicComment: (postId: Id, body: NewComment) =>
    requestClient.post<AddedComment>(encodePath`/community/posts/${postId}/comments`, body),
  /** The replies to it go too. */
  deleteComment: (commentId: Id) => requestClient.delete<{ comment_count: number } | null>(encodePath`/community/comments/${commentId}`),
  /** Also takes a like back. */
  likeComment: (commentId: Id) =>
    lightly<{ is_liked: boolean; like_count: number }>('POST', encodePath`/community/comments/${commentId}/like`),

  // A piece of content: `likeContent` takes the act, `toggleLike` whether it is liked now
  likeContent: (contentId: Id, action = 'like') =>
    requestClient[action === 'unlike' ? 'delete' : 'post'](encodePath`/community/content/${contentId}/like`),
  toggleLike: (contentId: Id, liked: boolean) =>
    requestClient[liked ? 'delete' : 'post'](encodePath`/community/contents/${contentId}/like`),
  postComment: (contentId: Id, body: object) => requestClient.post(encodePath`/community/contents/${contentId}/comments`, body),
  /** The page says itself when the post is gone. */
  getComments: (contentId: Id, query?: CommentQuery) =>
    requestClient.get<PagedList<CommentRecord>>(encodePath`/community/contents/${contentId}/comments`, query, false, true),
  /** Counts once for each member. */
  recordShare: (contentId: Id, data?: object) =>
    requestClient.request<{ share_count: number }>({
      url: encodePath`/community/contents/${contentId}/share`,
      method: 'POST',
      data,
      showLoading: false,
      silentFail: true,
    }),
  /** For a comment `contentId` is the comment's own. */
  reportContent: (contentId: Id, body: { reason: string; content_type: 'post' | 'comment' }) =>
    requestClient.post<Done>(encodePath`/community/contents/${contentId}/report`, body),

  // Members
  followUser: (userId: Id) => thenTellFollow(lightly<Done>('POST', encodePath`/community/users/${userId}/follow`), `user ${userId}`, true),
  unfollowUser: (userId: Id) =>
    thenTellFollow(lightly<Done>('DELETE', encodePath`/community/users/${userId}/follow`), `user ${userId}`, false),
  getUserPosts: (userId: Id, query?: object) => requestClient.get(encodePath`/community/users/${userId}/posts`, query),
  /** The page says itself when there is nobody of this id. */
  getUserProfile: (userId: Id, query?: object) =>
    requestClient.get<{ user: PublicUserProfile } & PagedList<ProfileTopicRecord>>(
      encodePath`/community/users/${userId}/profile`,
      query,
      false,
      true,
    ),
  blockUser: (userId: Id, body?: { reason?: string }) => requestClient.post<Done>(encodePath`/community/users/${userId}/block`, body),
  unblockUser: (userId: Id) => requestClient.post<Done>('/user/unblock', { user_id: userId }),
  getBlockList: (query?: object) => requestClient.get('/user/blocks', query),
  searchUsers: (keyword: string, query?: object) => requestClient.get('/community/search/users', { keyword, ...query }),

  // Topics
  getTopics: (query?: object) => requestClient.get<PagedList<TopicRecord>>('/community/topics', query),
  getTopicList: (query?: object) => requestClient.get<PagedList<TopicRecord>>('/community/topics', query),
  /** The feed tells of a failure itself, so it asks quietly. */
  getAllTopics: (query?: object, silentFail = false) =>
    requestClient.request<PagedList<ContentRecord>>({ url: '/community/all-topics', data: query, silentFail }),
  /** The same address answers topics when it gets a `keyword`. */
  searchTopics: (query: { keyword: string; page?: number }) => requestClient.get<PagedList<TopicRecord>>('/community/all-topics', query),
  getTopicDetail: (topicId: Id) => requestClient.get(encodePath`/community/topics/${topicId}`),
  getTopicPosts: (topicId: Id, query?: object) => requestClient.get(encodePath`/community/topics/${topicId}/posts`, query),
  getTopicCategories: (query?: object) => requestClient.get<ContentCategory[]>('/content-topic/categories', query),
  getHotTopics: (query?: PageQuery) => requestClient.get<PagedList<TopicRecord>>('/content-topic/hot-topics', query),
  getFeaturedTopics: (query?: object) => requestClient.get('/content-topic/featured-topics', query),
  getContentList: (query?: ContentQuery) => requestClient.get<PagedList<ContentRecord>>('/content-topic/list', query),
  getTopicRankings: (query?: object) => requestClient.get('/content-topic/rankings', query),
  publishContentTopic: (body: object) => requestClient.post('/content-topic/publish', body),
  followTopic: (topicId: Id) => requestClient.post<Done>(encodePath`/content-topic/${topicId}/follow`),
  followTopicById: (topicId: Id) => requestClient.post<Done>(encodePath`/content-topic/${topicId}/follow`),
  unfollowTopic: (topicId: Id) => requestClient.delete<Done>(encodePath`/content-topic/${topicId}/follow`),
  getTemplateTopics: (query?: object) => requestClient.get('/topics/template-topics', query),

  // Votes
  getVotes: (query?: PageQuery & { pageSize?: number; page_size?: number; tab?: string }) =>
    requestClient.get<PagedList<VoteRecord>>('/votes', query),
  /** The newest figures after a vote, which counts whether they come or not. */
  getVoteDetail: (voteId: Id) => requestClient.request<VoteRecord>({ url: encodePath`/vote/${voteId}`, silentFail: true }),
  submitVote: (voteId: Id, body: { option_id: Id }) => lightly<VoteRecord>('POST', encodePath`/vote/${voteId}/submit`, body),

  // Notices and moderation
  getNotifications: (query?: object) => requestClient.get('/community/notifications', query),
  markNotificationRead: (notificationId: Id) => requestClient.put(encodePath`/community/notifications/${notificationId}/read`),
  getReviewList: (query?: PageQuery & { status?: ReviewStatus }) =>
    requestClient.get<PagedList<CommunityReviewRecord> & { stats: Record<ReviewStatus, number> }>('/community/review-list', query),
  reviewApprove: (body: { id: Id }) => requestClient.post<Done>('/community/review/approve', body),
  reviewReject: (body: { id: Id; reason: string }) => requestClient.post<Done>('/community/review/reject', body),

  // Tips, brands and goods in posts
  tipAuthor: (body: { author_id: number; amount: number; message: string }) =>
    requestClient.post<{ balance: number } | null>('/donate', body),
  getBrandHome: (brandId: Id) => requestClient.get<BrandHomeRecord>(encodePath`/community/brand-home/${brandId}`),
  toggleBrandFollow: (body: object) => requestClient.post<{ is_followed: Flag }>('/community/brand-follow', body),
  /** The pages say themselves that it is gone or did not load. */
  getMerchantProduct: (productId: Id) => requestClient.get<PostProduct>(encodePath`/community/product/${productId}`, {}, false, true),
  createExchangeOrder: (body: ExchangeOrder) => requestClient.post<CreatedOrder & { id?: number }>('/exchanges/orders', body, false, true),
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
