/** What happens with a shop's customers by itself. Each is done by the part of the server that its comment names. */
import type { PrivateDomainRule } from '@/api/modules/private-domain'
import type { Database } from '../family'

type Rule = Omit<PrivateDomainRule, 'id' | 'status'> & {
  /** In SQL, whether it is at work for `:brandId`. */
  works?: string
}

const RULES: Rule[] = [
  // customers
  { category: 'user_behavior', name: '扫码就进客户名单', description: '顾客扫了活动码或渠道码，名单里马上有 TA' },
  { category: 'user_behavior', name: '加入会员就打标签', description: '标上「会员」，退出时自动去掉' },
  // channels
  {
    category: 'user_behavior',
    name: '扫渠道码就进群',
    description: '群里还有位置时，顾客扫码后直接加入',
    works: "SELECT 1 FROM channel WHERE brand_id = :brandId AND group_name <> '' AND ends_at > :now",
  },
  // customers
  { category: 'time_trigger', name: '新客满 30 天', description: '「新客」标签自动去掉' },
  { category: 'time_trigger', name: '60 天没来', description: '标上「好久没来」，再来时自动去掉' },
  // merchants/routes/merchant-figures
  {
    category: 'system_event',
    name: '每天送来经营日报',
    description: '昨天的订单和收入，到时间就发到消息里',
    works: 'SELECT 1 WHERE NOT EXISTS (SELECT 1 FROM report_push WHERE brand_id = :brandId AND NOT auto_push)',
  },
]

export const ruleRecords = (db: Database, brandId: number, now: number): PrivateDomainRule[] =>
  RULES.map(({ works, ...rule }, index) => ({
    id: index + 1,
    ...rule,
    status: !works || db.has(works, { brandId, now }) ? 'enabled' : 'disabled',
  }))
