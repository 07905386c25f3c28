/** The customers that a shop reaches itself, and the codes by which they find it. */
import { REFUSED } from '@/api/codes'
import type { privateDomainApi } from '@/api/modules/private-domain'
import { plainPhone } from '@/utils/phone'
import { answers, defineFamily, refuse, type Call } from '../../family'
import { ownMerchant } from '../../staff/staff'
import { DAY } from '../../time'
import { scanChannel } from '../channels'
import { busyHours, newCustomers, recentCustomers, sinceDays, sourcesOf, statisticsOf } from '../customer-figures'
import { ruleRecords } from '../customer-rules'
import { addCard, listCustomers, tagEffects, tagRecords } from '../customers'

/** Since when somebody is a customer, in days. */
const SINCE = { today: 1, week: 7, month: 30, quarter: 90 }
const PERIODS = { '1d': 1, week: 7, '7d': 7, '30d': 30, '90d': 90 }
const daysOf = ({ input }: Call) => input.pick('time_range', PERIODS) ?? input.pick('period', PERIODS) ?? 7

function addCustomer(call: Call) {
  const { id } = ownMerchant(call)
  const { db, input, now } = call
  const text = (name: string, most: number) => input.text(name, '', most)
  const card = { name: text('name', 30), phone: plainPhone(text('phone', 20)), wechat_id: text('wechat_id', 40), notes: text('notes', 200) }
  if (!card.name) refuse(REFUSED.badRequest, '请填写客户姓名')
  if (!card.phone && !card.wechat_id) refuse(REFUSED.badRequest, '电话和微信号至少填一个')
  if (card.phone && !/^\+?\d{5,}$/.test(card.phone)) refuse(REFUSED.badRequest, '电话号码不对，再看一下')
  return addCard(db, id, card, now)
}

export default defineFamily({
  routes: {
    'GET /private-domain/customers': answers<typeof privateDomainApi.getCustomers>((call) => {
      const { db, input, now } = call
      const days = input.pick('time', SINCE)
      const wish = {
        keyword: input.text('keyword', '', 50),
        tag: input.integer('tag_id', 0, 0),
        level: input.integer('level', 0, 0, 6),
        since: days ? now - days * DAY : 0,
      }
      return listCustomers(db, ownMerchant(call).id, wish, input.page(20), now)
    }),
    'POST /private-domain/customers': answers<typeof privateDomainApi.createCustomer>(addCustomer),
    'GET /private-domain/tags': answers<typeof privateDomainApi.getTags>((call) => ({
      list: tagRecords(call.db, ownMerchant(call).id, call.now),
    })),
    'GET /private-domain/rules': answers<typeof privateDomainApi.getRules>((call) => ({
      list: ruleRecords(call.db, ownMerchant(call).id, call.now),
    })),

    'GET /private-domain/statistics': answers<typeof privateDomainApi.getStatistics>((call) => {
      const { db, input, now } = call
      const { id } = ownMerchant(call)
      return {
        ...statisticsOf(db, id, daysOf(call), now),
        ...(input.text('period', '') === 'recent' && { recent_activities: recentCustomers(db, id, input.integer('limit', 4, 1, 50)) }),
      }
    }),
    'GET /private-domain/statistics/growth': answers<typeof privateDomainApi.getGrowthTrend>((call) => ({
      list: newCustomers(call.db, ownMerchant(call).id, daysOf(call), call.now),
    })),
    'GET /private-domain/statistics/source': answers<typeof privateDomainApi.getSourceAnalysis>((call) => ({
      list: sourcesOf(call.db, ownMerchant(call).id, sinceDays(daysOf(call), call.now)),
    })),
    'GET /private-domain/statistics/tags': answers<typeof privateDomainApi.getTagEffectStats>((call) => ({
      list: tagEffects(call.db, ownMerchant(call).id, sinceDays(daysOf(call), call.now), call.now),
    })),
    'GET /private-domain/statistics/heatmap': answers<typeof privateDomainApi.getActivityHeatmap>((call) => ({
      list: busyHours(call.db, ownMerchant(call).id, sinceDays(daysOf(call), call.now), call.now),
    })),

    // No account of the messenger for companies can be joined to this server.
    'GET /private-domain/wechat-work/status': answers<typeof privateDomainApi.getWechatWorkStatus>((call) => {
      ownMerchant(call)
      const missing = ['已认证的企业微信账号', '企业 ID 和应用密钥', '「客户联系」的使用权限']
      return { connected: false, configured: false, missing, contact_count: 0, group_count: 0, agent_bound: false }
    }),

    'POST /channel/scan': answers<typeof privateDomainApi.scanChannelCode>(({ db, memberId, input, now }) =>
      // A code may go on after its number.
      scanChannel(db, memberId, Number.parseInt(input.text(input.has('channel_id') ? 'channel_id' : 'code', '', 200), 10) || 0, now),
    ),
  },
  spoken: {
    '/private-domain/customers': 'tags.name',
    '/private-domain/tags': 'list.name list.description',
    '/private-domain/rules': 'list.name list.description',
    '/private-domain/statistics': 'list.name recent_activities.desc',
    '/private-domain/wechat-work': 'missing',
    '/channel': 'message channel_name group_name added_tags',
  },
})
