/*
 * Pins down the wire contract of three API modules: for each method, the HTTP verb, path and
 * payload that a call must lead to. The first two tests hand tables to `expectCalls`, where an
 * entry names the method and holds its arguments, the request line, then the query or body if
 * there is one, and in one case the request options. The last test covers two methods that answer
 * with a rejection instead, so they stand outside the tables.
 */
import { expect, it } from 'vitest'
import { expectCalls } from '@tests/recording-client'
import { adDramaApi } from './ad-drama'
import { privateDomainApi } from './private-domain'
import { sceneApi } from './scene'

/**
 * Stands in for any query or body. Where it turns up again on the expected side, the method has to
 * pass its argument on unchanged, with no field renamed, added or dropped.
 */
const record = { page: 2, name: 'x' }
/**
 * `createCustomer` takes a `NewCustomer` with four required strings, so the looser `record` would
 * not satisfy its type.
 */
const customer = { name: '阿栗', phone: '', wechat_id: 'li', notes: '' }

// Entries that differ from their arguments show what the method itself builds. With 3 and [1, 2],
// `addCustomerTags` puts 3 into the path and sends { tag_ids: [1, 2] }, while `batchAddTags` keeps
// both lists in the body. The two scan methods share one path and differ in the body alone.
it('calls customer operations as agreed', async () => {
  await expectCalls(privateDomainApi, {
    getCustomers: [[record], 'GET /private-domain/customers', record],
    createCustomer: [[customer], 'POST /private-domain/customers', customer],
    getCustomerDetail: [[3], 'GET /private-domain/customers/3'],
    addCustomerTags: [[3, [1, 2]], 'POST /private-domain/customers/3/tags', { tag_ids: [1, 2] }],
    removeCustomerTag: [[3, 4], 'DELETE /private-domain/customers/3/tags/4'],
    sendMessageToCustomer: [[3, record], 'POST /private-domain/customers/3/message', record],
    batchAddTags: [
      [
        [5, 6],
        [1, 2],
      ],
      'POST /private-domain/customers/batch-tag',
      { customer_ids: [5, 6], tag_ids: [1, 2] },
    ],
    exportCustomers: [[record], 'GET /private-domain/customers/export', record],
    getTags: [[record], 'GET /private-domain/tags', record],
    createTag: [[record], 'POST /private-domain/tags', record],
    updateTag: [[3, record], 'PUT /private-domain/tags/3', record],
    deleteTag: [[3], 'DELETE /private-domain/tags/3'],
    getTagCustomers: [[3, record], 'GET /private-domain/tags/3/customers', record],
    getRules: [[record], 'GET /private-domain/rules', record],
    createRule: [[record], 'POST /private-domain/rules', record],
    updateRule: [[3, record], 'PUT /private-domain/rules/3', record],
    updateRuleStatus: [[3, 0], 'PUT /private-domain/rules/3/status', { status: 0 }],
    deleteRule: [[3], 'DELETE /private-domain/rules/3'],
    testRule: [[3], 'POST /private-domain/rules/3/test'],
    getRuleLogs: [[3, record], 'GET /private-domain/rules/3/logs', record],
    scanChannelCode: [['c-7'], 'POST /channel/scan', { code: 'c-7' }],
    scanChannel: [[88], 'POST /channel/scan', { channel_id: 88, scene_type: 'qrcode' }],
    getChannels: [[record], 'GET /private-domain/channels', record],
    getStatistics: [[record], 'GET /private-domain/statistics', record],
    getGrowthTrend: [[record], 'GET /private-domain/statistics/growth', record],
    getActivityHeatmap: [[record], 'GET /private-domain/statistics/heatmap', record],
    getSourceAnalysis: [[record], 'GET /private-domain/statistics/source', record],
    getTagEffectStats: [[record], 'GET /private-domain/statistics/tags', record],
    getWechatWorkStatus: [[], 'GET /private-domain/wechat-work/status'],
    getWechatWorkAuthUrl: [['https://a.cn/'], 'GET /private-domain/wechat-work/auth-url', { redirect_uri: 'https://a.cn/' }],
    syncWechatWorkCustomers: [[], 'POST /private-domain/wechat-work/sync'],
    getWechatWorkGroups: [[record], 'GET /private-domain/wechat-work/groups', record],
    getWechatWorkGroupDetail: [[3], 'GET /private-domain/wechat-work/groups/3'],
    syncWechatWorkGroupMembers: [[3], 'POST /private-domain/wechat-work/groups/3/sync'],
    getWechatWorkCustomerDetail: [[3], 'GET /private-domain/wechat-work/customers/3'],
    tagWechatWorkCustomer: [[3, [1, 2]], 'POST /private-domain/wechat-work/customers/3/tags', { tag_ids: [1, 2] }],
    getWechatWorkStats: [[record], 'GET /private-domain/wechat-work/stats', record],
  })
})

it('calls scenes and dramas as agreed', async () => {
  await expectCalls(sceneApi, {
    reportSceneScan: [[record], 'POST /scene/scan', record],
  })
  // `reportPlayProgress` is expected to fold its first argument into the body: 12 becomes
  // `episode_id` beside the progress fields, and the path holds no id. Its fourth element lists
  // the options that keep such a report quiet.
  await expectCalls(adDramaApi, {
    getDramaList: [[record], 'GET /ad/dramas', record],
    getDramaDetail: [[3], 'GET /ad/dramas/3'],
    getNovelList: [[record], 'GET /ad/novels', record],
    getNovelDetail: [[3], 'GET /ad/novels/3'],
    getEpisodeDetail: [[3], 'GET /ad/episodes/3'],
    unlockEpisode: [[3, record], 'POST /ad/episodes/3/unlock', record],
    adConversionCallback: [[record], 'POST /ad/callback/conversion', record],
    getUserProgress: [[record], 'GET /ad/user/progress', record],
    reportPlayProgress: [
      [12, { progress_seconds: 30, completed: 0 }],
      'POST /ad/user/progress',
      { episode_id: 12, progress_seconds: 30, completed: 0 },
      { showLoading: false, silent401: true, silentBizError: true, silentFail: true },
    ],
    getUserStats: [[], 'GET /ad/user/stats'],
  })
})

it('says without a request that the programmes for newcomers have ended', async () => {
  // The `await` matters: without it the test could finish before the assertion has settled.
  // `toEqual` compares the whole rejected object, so a change to the code or to the wording fails
  // here.
  await expect(privateDomainApi.getGuideTaskStatus()).rejects.toEqual({ code: 404, message: '新人引导任务接口已下线' })
  await expect(privateDomainApi.claimNewUserGift()).rejects.toEqual({ code: 404, message: '新人礼包领取接口已下线' })
})
