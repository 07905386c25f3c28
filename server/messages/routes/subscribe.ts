/** Messages that WeChat delivers for the app: the templates, and which of them a member wants. */
import { REFUSED } from '@/api/codes'
import type { ServerTemplate } from '@/api/modules/subscribe/types'
import type { subscribeApi } from '@/api/modules/subscribe'
import { keepQuietHours, quietHoursOf } from '../notice-wishes'
import { answers, defineFamily, membersOnly, refuse } from '../../family'

/**
 * The id is made from the scene, with dots and underscores turned into hyphens:
 * dining.reservation_confirmed gives local-dining-reservation-confirmed. Members' settings are
 * stored under this id, so renaming a scene would cut them off from it.
 */
const TEMPLATES: ServerTemplate[] = [
  ['order.paid', '订单支付成功通知'],
  ['order.shipped', '订单发货通知'],
  ['task.completed', '任务完成通知'],
  ['task.audit', '任务审核结果通知'],
  ['integral.changed', '金蛋变动提醒'],
  ['activity.changed', '活动状态通知'],
  ['coupon.expiring', '优惠券到期提醒'],
  ['level.changed', '会员等级变动通知'],
  ['member.upgraded', '会员升级通知'],
  ['subscription.activated', '会员开通通知'],
  ['dining.reservation_confirmed', '餐饮预约确认通知'],
  ['queue.called', '排队叫号通知'],
  ['dining.called', '餐饮叫号通知'],
  ['dining.overdue', '过号提醒'],
  ['dining.remind', '即将到号提醒'],
].map(([scene, title]) => ({ tmpl_id: `local-${scene!.replace(/[._]/g, '-')}`, title, scene }))

/**
 * The part of a subscribe_setting row that the settings route gives out; member_id and changed_at
 * stay behind.
 */
interface Setting {
  tmpl_id: string
  enabled: 0 | 1
  /** How many messages it may still bring: each consent is good for one. */
  quota: number
}

export default defineFamily({
  tables: `
    CREATE TABLE subscribe_setting (
      member_id INTEGER NOT NULL, tmpl_id TEXT NOT NULL, enabled INTEGER NOT NULL, quota INTEGER NOT NULL,
      changed_at INTEGER NOT NULL, PRIMARY KEY (member_id, tmpl_id))`,
  personal: { subscribe_setting: 'delete' },
  spoken: { '/subscribe/': 'title reason' },
  routes: {
    'GET /subscribe/templates': answers<typeof subscribeApi.getSubscribeTemplates>(() => ({ list: TEMPLATES })),
    'GET /subscribe/settings': answers<typeof subscribeApi.getSubscribeSettings>(({ db, memberId }) => ({
      settings: db.all<Setting>('SELECT tmpl_id, enabled, quota FROM subscribe_setting WHERE member_id = :memberId', { memberId }),
      ...quietHoursOf(db, memberId),
    })),
    'PUT /subscribe/settings': answers<typeof subscribeApi.updateSubscribeSettings>(({ db, memberId, input, now }) => {
      // The list may be left out, so that quiet hours can be changed alone.
      const settings = input.list<{ tmpl_id?: string; enabled?: unknown }>('settings', [])
      // Looks at the whole list before anything is written: one unknown template refuses the
      // entire request. An entry that is null fails here as well, so the loop below can rely on
      // tmpl_id.
      if (settings.some((setting) => !TEMPLATES.some(({ tmpl_id }) => tmpl_id === setting?.tmpl_id)))
        refuse(REFUSED.notThere, '该通知暂未开通')
      // Templates and quiet hours belong to one request and are kept in one transaction.
      db.transaction(() => {
        for (const { tmpl_id, enabled } of settings) {
          // 1, "1" and true count as on. Anything else is off, also a missing value, which becomes
          // NaN.
          const isOn = Number(enabled) === 1 ? 1 : 0
          // isOn fills both enabled and quota. Agreeing sets the quota to 1 and does not add to
          // it: agreeing twice still leaves 1. Turning off sets both to 0.
          db.run('INSERT OR REPLACE INTO subscribe_setting VALUES (:memberId, :tmpl_id, :isOn, :isOn, :now)', {
            memberId,
            tmpl_id: tmpl_id!,
            isOn,
            now,
          })
        }
        keepQuietHours(db, memberId, input)
      })
      return {}
    }),
    'GET /subscribe/status': ({ db, memberId, input }) => {
      const scene = input.text('scene')
      // An unknown scene gives no ids, so the answer is not subscribed, with nothing to ask for.
      const ids = TEMPLATES.filter((template) => template.scene === scene).map(({ tmpl_id }) => tmpl_id)
      const settings = db.all<Setting>('SELECT * FROM subscribe_setting WHERE member_id = :memberId AND enabled = 1', {
        memberId,
      })
      const subscribed = settings.some(({ tmpl_id }) => ids.includes(tmpl_id))
      // The ids are those for which the member can be asked to consent; once one of them is on,
      // none are offered.
      return { subscribed, need_renew: false, renew_tmpl_ids: subscribed ? [] : ids }
    },
    // A service account exists only at WeChat: without one nobody is asked to follow it.
    'GET /subscribe/oa/bind-qr': answers<typeof subscribeApi.getOaBindQr>(
      membersOnly(() => ({ following: false, qr_ready: false, reason: '', qr_image: '' })),
    ),
  },
})
