/*
 * Turns typed calls about a brand's customers, tags, rules, channels and statistics into HTTP
 * requests through `requestClient`. Ids that belong to a path go in through `encodePath`; filters
 * and bodies are mostly handed on as they come, and a few methods wrap their arguments in the
 * field names of the server. The return types describe the expected answer, and nothing here
 * checks them at run time. No state is kept between calls. Two methods for ended programmes send
 * nothing and reject at once.
 */
import type { Id, Pagination } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/**
 * The short form that a customer carries; `PrivateDomainTag` extends it with what the management
 * of tags needs.
 */
export interface CustomerTag {
  id: number
  name: string
}

export interface PrivateDomainCustomer {
  id: number
  name: string
  nickname?: string
  avatar?: string
  /** As the shop wrote it down; nobody is sent that of a member. */
  phone: string
  wechat_id: string
  notes: string
  tags: CustomerTag[]
  /**
   * This and the two level fields below may come as a number or as text, so convert before
   * comparing: "3" === 3 is false.
   */
  level?: number | string
  user_level?: number | string
  /** From 1 to 6 for members, absent for all others. */
  member_level?: number | string
  created_at: string
}

/**
 * What `createCustomer` sends. All four fields are required by the type, so a detail that is not
 * known goes in as an empty string and not as a missing key.
 */
export interface NewCustomer {
  name: string
  phone: string
  wechat_id: string
  notes: string
}

export interface PrivateDomainTag extends CustomerTag {
  description: string
  type: 'manual' | 'automatic' | 'system'
  color: string
  customer_count: number
  /** Comes and goes by itself. */
  is_automated: boolean
}

export interface PrivateDomainRule {
  id: number
  name: string
  description: string
  category: 'user_behavior' | 'time_trigger' | 'system_event'
  /**
   * Read as a word, whereas `updateRuleStatus` sends a number; a value from here can't be passed
   * straight back to it.
   */
  status: 'enabled' | 'disabled'
}

export interface RecentActivity {
  id: number
  name: string
  title?: string
  /** Only its first and last figures. */
  phone?: string
  wechat_id?: string
  desc: string
  description?: string
}

/** A trend is the change since the same stretch of time before, in percent. */
export interface PrivateDomainStatistics {
  /**
   * The number of customers is declared twice, nested here and flat as `totalCustomers`. For rules
   * the nested figure is `active`, not a total.
   */
  customers: { total: number }
  tags: { total: number }
  channels: { total: number }
  rules: { active: number }
  totalCustomers: number
  customersTrend: number
  activeRate: number
  activeRateTrend: number
  avgInteractions: number
  interactionsTrend: number
  conversionRate: number
  conversionTrend: number
  recent_activities?: RecentActivity[]
}

export interface HeatCell {
  /** Monday is 0. */
  day: number
  hour: number
  /** Beside the busiest hour, from 0 to 1. */
  intensity: number
}

export interface WechatWorkStatus {
  connected: boolean
  configured: boolean
  /** What is still to be set up. */
  missing?: string[]
  corp_name?: string
  corp_id?: string
  contact_count: number
  group_count: number
  last_sync_time?: string
  agent_bound: boolean
}

/** What came of scanning a channel's code. */
export interface ChannelScanResult {
  /**
   * Read this first: every other field is optional, so a refusal arrives as an ordinary answer
   * with `message` and not necessarily as a rejected promise.
   */
  success: boolean
  /** Why not. */
  message?: string
  /** The brand whose group has no place left. */
  full_group_of?: number
  channel_name?: string
  added_tags?: string[]
  joined_group?: boolean
  group_name?: string
  current_members?: number
  max_members?: number
  /** Gold eggs for the first group of each shop. */
  group_reward?: number
}

/** For programmes that have ended: callers read the message. */
const ended = (message: string) => Promise.reject({ code: 404, message })

/** The customers that a brand reaches directly: tags, rules, channels, figures, and its work account at the host. */
export const privateDomainApi = {
  getCustomers: (query?: object): Promise<{ list: PrivateDomainCustomer[]; pagination: Pagination }> =>
    requestClient.get('/private-domain/customers', query),
  createCustomer: (body: NewCustomer): Promise<PrivateDomainCustomer> => requestClient.post('/private-domain/customers', body),
  getCustomerDetail: (customerId: Id) => requestClient.get(encodePath`/private-domain/customers/${customerId}`),
  // The list replaces nothing in the path: for customer 3 and tags [1, 2] it posts { tag_ids: [1,
  // 2] } to /private-domain/customers/3/tags. Removing works on one tag per call, with both ids in
  // the path.
  addCustomerTags: (customerId: Id, tagIds: Id[]) =>
    requestClient.post(encodePath`/private-domain/customers/${customerId}/tags`, { tag_ids: tagIds }),
  removeCustomerTag: (customerId: Id, tagId: Id) => requestClient.delete(encodePath`/private-domain/customers/${customerId}/tags/${tagId}`),
  sendMessageToCustomer: (customerId: Id, body: object) =>
    requestClient.post(encodePath`/private-domain/customers/${customerId}/message`, body),
  // Both lists travel in the body, since no single customer can stand in the path: [5, 6] and [1,
  // 2] become `customer_ids` and `tag_ids`.
  batchAddTags: (customerIds: Id[], tagIds: Id[]) =>
    requestClient.post('/private-domain/customers/batch-tag', { customer_ids: customerIds, tag_ids: tagIds }),
  exportCustomers: (query?: object) => requestClient.get('/private-domain/customers/export', query),

  getTags: (query?: object): Promise<{ list: PrivateDomainTag[] }> => requestClient.get('/private-domain/tags', query),
  createTag: (body: object) => requestClient.post('/private-domain/tags', body),
  updateTag: (tagId: Id, body: object) => requestClient.put(encodePath`/private-domain/tags/${tagId}`, body),
  deleteTag: (tagId: Id) => requestClient.delete(encodePath`/private-domain/tags/${tagId}`),
  getTagCustomers: (tagId: Id, query?: object) => requestClient.get(encodePath`/private-domain/tags/${tagId}/customers`, query),

  getRules: (query?: object): Promise<{ list: PrivateDomainRule[] }> => requestClient.get('/private-domain/rules', query),
  createRule: (body: object) => requestClient.post('/private-domain/rules', body),
  updateRule: (ruleId: Id, body: object) => requestClient.put(encodePath`/private-domain/rules/${ruleId}`, body),
  // The shorthand { status } makes the parameter's name the field on the wire, so renaming it
  // changes the request. A status of 0 is sent like any other number.
  updateRuleStatus: (ruleId: Id, status: number) => requestClient.put(encodePath`/private-domain/rules/${ruleId}/status`, { status }),
  deleteRule: (ruleId: Id) => requestClient.delete(encodePath`/private-domain/rules/${ruleId}`),
  testRule: (ruleId: Id) => requestClient.post(encodePath`/private-domain/rules/${ruleId}/test`),
  getRuleLogs: (ruleId: Id, query?: object) => requestClient.get(encodePath`/private-domain/rules/${ruleId}/logs`, query),

  // Posts to the same address as `scanChannel`; the server is told the two apart by the body
  // alone, `code` here and `channel_id` with `scene_type` there.
  scanChannelCode: (code: string): Promise<ChannelScanResult> => requestClient.post('/channel/scan', { code }),
  // `channel_id` is in snake case because the shorthand below sends it under that very name.
  scanChannel: (channel_id: number): Promise<ChannelScanResult> =>
    requestClient.post('/channel/scan', { channel_id, scene_type: 'qrcode' }),
  getChannels: (query?: object) => requestClient.get('/private-domain/channels', query),

  getStatistics: (query?: object): Promise<PrivateDomainStatistics> => requestClient.get('/private-domain/statistics', query),
  getGrowthTrend: (query?: object): Promise<{ list: { label?: string; value: number }[] }> =>
    requestClient.get('/private-domain/statistics/growth', query),
  getActivityHeatmap: (query?: object): Promise<{ list: HeatCell[] }> => requestClient.get('/private-domain/statistics/heatmap', query),
  getSourceAnalysis: (query?: object): Promise<{ list: { name: string; value: number }[] }> =>
    requestClient.get('/private-domain/statistics/source', query),
  /** Where a server counts only one thing of a tag, it is its `value`. */
  getTagEffectStats: (query?: object): Promise<{ list: { name: string; customers?: number; active?: number; value?: number }[] }> =>
    requestClient.get('/private-domain/statistics/tags', query),

  getWechatWorkStatus: (): Promise<WechatWorkStatus> => requestClient.get('/private-domain/wechat-work/status'),
  // The camel-case argument is sent as the query field `redirect_uri`.
  getWechatWorkAuthUrl: (redirectUri: string) => requestClient.get('/private-domain/wechat-work/auth-url', { redirect_uri: redirectUri }),
  syncWechatWorkCustomers: () => requestClient.post('/private-domain/wechat-work/sync'),
  getWechatWorkGroups: (query?: object) => requestClient.get('/private-domain/wechat-work/groups', query),
  getWechatWorkGroupDetail: (groupId: Id) => requestClient.get(encodePath`/private-domain/wechat-work/groups/${groupId}`),
  syncWechatWorkGroupMembers: (groupId: Id) => requestClient.post(encodePath`/private-domain/wechat-work/groups/${groupId}/sync`),
  getWechatWorkCustomerDetail: (customerId: Id) => requestClient.get(encodePath`/private-domain/wechat-work/customers/${customerId}`),
  // Same body as `addCustomerTags`, but the id goes into the path of the work account's customers.
  tagWechatWorkCustomer: (customerId: Id, tagIds: Id[]) =>
    requestClient.post(encodePath`/private-domain/wechat-work/customers/${customerId}/tags`, { tag_ids: tagIds }),
  getWechatWorkStats: (query?: object) => requestClient.get('/private-domain/wechat-work/stats', query),

  // The rejection is made anew on each call, so importing the module raises nothing. It carries a
  // plain object and not an `Error`: `instanceof Error` is false and there is no stack, so callers
  // should look at `code` and `message`. A call that nobody catches ends as an unhandled
  // rejection.
  getGuideTaskStatus: () => ended('新人引导任务接口已下线'),
  claimNewUserGift: () => ended('新人礼包领取接口已下线'),
}

/**
 * `Object.freeze` is shallow: the `privateDomainApi` entry can't be swapped on this wrapper, yet
 * the methods on the inner object can still be replaced, and that would show through both exports.
 */
export const privateDomainModule = Object.freeze({ privateDomainApi })
