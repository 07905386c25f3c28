import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { thenTellFollow } from '@/subjects/community/follows'
import { requestClient } from '@/utils/request'

/** Somebody who follows the member. `follow_status` tells whether the member follows back: "mutual", or "none". */
export interface FanRecord {
  id: number
  user_id?: number
  nickname: string
  avatar?: string
  /** 2 means checked. */
  is_verified?: number
  daren_status?: number
  user_level?: number
  is_vip?: Flag
  signature?: string
  follow_status?: string
  is_following?: boolean
}

/** Members who follow each other. A tap needs no more answer than the control itself: no overlay over the page. */
export const followApi = {
  getFollowers: (query?: PageQuery) => requestClient.get<PagedList<FanRecord>>('/follow/get-follower-list', query),
  followUser: (userId: Id) => thenTellFollow(lightly('/follow/follow-user', userId), `user ${userId}`, true),
  unfollowUser: (userId: Id) => thenTellFollow(lightly('/follow/unfollow-user', userId), `user ${userId}`, false),
}

const lightly = (url: string, user_id: Id) => requestClient.request<Done>({ url, method: 'POST', data: { user_id }, showLoading: false })
