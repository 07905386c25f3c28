import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** For programmes that have ended: callers read the message. */
const ended = (message: string) => Promise.reject({ code: 404, message })

/** The customers that a brand reaches directly: tags, rules, channels, figures, and its work account at the host. */
export const privateDomainApi = {
  getCustomers: (query?: object) => requestClient.get('/private-domain/customers', query),
  createCustomer: (body: object) => requestClient.post('/private-domain/customers', body),
  getCustomerDetail: (customerId: Id) => requestClient.get(encodePath`/private-domain/customers/${customerId}`),
  addCustomerTags: (customerId: Id, tagIds: Id[]) =>
    requestClient.post(encodePath`/private-domain/customers/${customerId}/tags`, { tag_ids: tagIds }),
  removeCustomerTag: (customerId: Id, tagId: Id) => requestClient.delete(encodePath`/private-domain/customers/${customerId}/tags/${tagId}`),
  sendMessageToCustomer: (customerId: Id, body: object) =>
    requestClient.post(encodePath`/private-domain/customers/${customerId}/message`, body),
  batchAddTags: (customerIds: Id[], tagIds: Id[]) =>
    requestClient.post('/private-domain/customers/batch-tag', { customer_ids: customerIds, tag_ids: tagIds }),
  exportCustomers: (query?: object) => requestClient.get('/private-domain/customers/export', query),

  getTags: (query?: object) => requestClient.get('/private-domain/tags', query),
  createTag: (body: object) => requestClient.post('/private-domain/tags', body),
  updateTag: (tagId: Id, body: object) => requestClient.put(encodePath`/private-domain/tags/${tagId}`, body),
  deleteTag: (tagId: Id) => requestClient.delete(encodePath`/private-domain/tags/${tagId}`),
  getTagCustomers: (tagId: Id, query?: object) => requestClient.get(encodePath`/private-domain/tags/${tagId}/customers`, query),

  getRules: (query?: object) => requestClient.get('/private-domain/rules', query),
  createRule: (body: object) => requestClient.post('/private-domain/rules', body),
  updateRule: (ruleId: Id, body: object) => requestClient.put(encodePath`/private-domain/rules/${ruleId}`, body),
  updateRuleStatus: (ruleId: Id, status: number) => requestClient.put(encodePath`/private-domain/rules/${ruleId}/status`, { status }),
  deleteRule: (ruleId: Id) => requestClient.delete(encodePath`/private-domain/rules/${ruleId}`),
  testRule: (ruleId: Id) => requestClient.post(encodePath`/private-domain/rules/${ruleId}/test`),
  getRuleLogs: (ruleId: Id, query?: object) => requestClient.get(encodePath`/private-domain/rules/${ruleId}/logs`, query),

  scanChannelCode: (code: string) => requestClient.post('/channel/scan', { code }),
  getChannels: (query?: object) => requestClient.get('/private-domain/channels', query),

  getStatistics: (query?: object) => requestClient.get('/private-domain/statistics', query),
  getGrowthTrend: (query?: object) => requestClient.get('/private-domain/statistics/growth', query),
  getActivityHeatmap: (query?: object) => requestClient.get('/private-domain/statistics/heatmap', query),
  getSourceAnalysis: (query?: object) => requestClient.get('/private-domain/statistics/source', query),
  getTagEffectStats: (query?: object) => requestClient.get('/private-domain/statistics/tags', query),

  getWechatWorkStatus: () => requestClient.get('/private-domain/wechat-work/status'),
  getWechatWorkAuthUrl: (redirectUri: string) => requestClient.get('/private-domain/wechat-work/auth-url', { redirect_uri: redirectUri }),
  syncWechatWorkCustomers: () => requestClient.post('/private-domain/wechat-work/sync'),
  getWechatWorkGroups: (query?: object) => requestClient.get('/private-domain/wechat-work/groups', query),
  getWechatWorkGroupDetail: (groupId: Id) => requestClient.get(encodePath`/private-domain/wechat-work/groups/${groupId}`),
  syncWechatWorkGroupMembers: (groupId: Id) => requestClient.post(encodePath`/private-domain/wechat-work/groups/${groupId}/sync`),
  getWechatWorkCustomerDetail: (customerId: Id) => requestClient.get(encodePath`/private-domain/wechat-work/customers/${customerId}`),
  tagWechatWorkCustomer: (customerId: Id, tagIds: Id[]) =>
    requestClient.post(encodePath`/private-domain/wechat-work/customers/${customerId}/tags`, { tag_ids: tagIds }),
  getWechatWorkStats: (query?: object) => requestClient.get('/private-domain/wechat-work/stats', query),

  getGuideTaskStatus: () => ended('新人引导任务接口已下线'),
  claimNewUserGift: () => ended('新人礼包领取接口已下线'),
}

export const privateDomainModule = Object.freeze({ privateDomainApi })
