/** What a member wants to hear of, kind by kind, and what the phone may push. */
import { REFUSED } from '@/api/codes'
import type { Channel, notificationSettingsApi } from '@/api/modules/notification-settings'
import { endedPushes, noticeKinds, PUSHES, wishesOf } from '../notice-wishes'
import { answers, defineFamily, refuse, type Call } from '../../family'

/**
 * Wider than what can be chosen now: wechat is accepted as input so that checkChannel can refuse
 * it with a message of its own.
 */
const CHANNELS: Channel[] = ['in_app', 'wechat', 'sms']

/**
 * Writes one wish for each type. What the call gives wins over the former wish, and that over the
 * defaults; undefined means leave as it is. A wish kept as off by sms, called with enabled true,
 * becomes on, still by sms. The transaction keeps the types of a category together.
 */
function keep({ db, memberId }: Call, types: string[], { enabled, channel }: { enabled?: boolean; channel?: Channel }): void {
  db.transaction(() => {
    const formerWishes = wishesOf(db, memberId)
    for (const type of types) {
      // Without a former wish the spread adds nothing and the defaults stand. They must agree with
      // those that GET /notification-settings shows.
      const wish = { enabled: 1, channel: 'in_app', texted_at: 0, ...formerWishes.get(type) }
      // The row is replaced as a whole, so texted_at has to be carried over, or a mere change of
      // switch would forget it. Values go in by position and must follow the order of the table's
      // columns.
      db.run('INSERT OR REPLACE INTO notice_wish VALUES (:memberId, :type, :enabled, :channel, :texted_at)', {
        memberId,
        type,
        texted_at: wish.texted_at,
        enabled: enabled === undefined ? wish.enabled : Number(enabled),
        channel: channel ?? wish.channel,
      })
    }
  })
}

/** A way that reaches nobody would lose what the member waits for. */
function checkChannel({ db, memberId, mode }: Call, channel: Channel): Channel {
  // Each refusal ends the call, so only a usable channel is returned; in_app passes without a
  // check. In production sms is refused before the phone number is looked up.
  if (channel === 'wechat') refuse(REFUSED.badRequest, '微信服务号还没开通，先选别的方式')
  if (channel === 'sms') {
    if (mode === 'production') refuse(REFUSED.notOpen, '短信服务暂未开通')
    if (!db.value<string | null>('SELECT phone FROM member WHERE id = :memberId', { memberId }))
      refuse(REFUSED.badRequest, '先绑定手机号，才能收短信')
  }
  return channel
}

export default defineFamily({
  spoken: { '/notification-settings': 'category_name type_name description' },
  routes: {
    'GET /notification-settings': answers<typeof notificationSettingsApi.getNotificationSettings>(({ db, memberId }) => {
      const wishes = wishesOf(db, memberId)
      // Built from the known kinds, not from the stored rows, so a member who never changed
      // anything still sees every switch, on and in the app.
      return noticeKinds().map(({ category, name, items }) => ({
        category,
        category_name: name,
        items: items.map(({ type, name, note }) => ({
          notification_type: type,
          type_name: name,
          description: note,
          enabled: wishes.get(type)?.enabled ?? 1,
          channel: wishes.get(type)?.channel ?? 'in_app',
        })),
      }))
    }),
    'PUT /notification-settings': answers<typeof notificationSettingsApi.updateNotificationSettings>((call) => {
      const { input } = call
      const type = input.oneOf(
        'notification_type',
        noticeKinds().flatMap(({ items }) => items.map(({ type }) => type)),
      )
      // Absent and 0 are different things: absent leaves the switch alone, 0 turns it off.
      const enabled = input.has('enabled') ? input.flag('enabled') : undefined
      // The channel is checked before keep runs, so a refused channel leaves the switch unchanged
      // too, even if the same request wanted to turn it.
      keep(call, [type], { enabled, channel: input.has('channel') ? checkChannel(call, input.oneOf('channel', CHANNELS)) : undefined })
      return { notification_type: type }
    }),
    'PUT /notification-settings/toggle-category': answers<typeof notificationSettingsApi.toggleCategory>((call) => {
      const { category, items } =
        noticeKinds().find((group) => group.category === call.input.text('category')) ?? refuse(REFUSED.notThere, '没有这类通知')
      const types = items.map(({ type }) => type)
      // No channel is given, so each kind keeps its own. The switches are not remembered, though:
      // turning a category off and on again leaves all its kinds on, including one that was off
      // before.
      keep(call, types, { enabled: call.input.flag('enabled') })
      return { category }
    }),
    'POST /notification-settings/reset': answers<typeof notificationSettingsApi.resetNotificationSettings>(({ db, memberId }) => {
      // Having no rows is the default state, so deleting them is the whole reset. Ended pushes are
      // kept in push_end and stay ended.
      db.run('DELETE FROM notice_wish WHERE member_id = :memberId', { memberId })
      return { reset: true }
    }),
    'GET /subscription-status': answers<typeof notificationSettingsApi.getSubscriptionStatus>(({ db, memberId }) => {
      const ended = endedPushes(db, memberId)
      // Turns the list round: a type found among the ended ones gives 0, any other 1.
      return Object.fromEntries(PUSHES.map((type) => [type, ended.includes(type) ? 0 : 1]))
    }),
    'POST /unsubscribe': answers<typeof notificationSettingsApi.unsubscribe>(({ db, memberId, input }) => {
      const type = input.oneOf('notification_type', PUSHES)
      const reason = input.text('reason', '', 100)
      db.run('INSERT OR REPLACE INTO push_end VALUES (:memberId, :type, :reason)', { memberId, type, reason })
      return { notification_type: type }
    }),
    'POST /resubscribe': answers<typeof notificationSettingsApi.resubscribe>(({ db, memberId, input }) => {
      const type = input.oneOf('notification_type', PUSHES)
      // Removes the row of this one type. Taking up "all" again leaves a separate end of activity
      // in place.
      db.run('DELETE FROM push_end WHERE member_id = :memberId AND type = :type', { memberId, type })
      return { notification_type: type }
    }),
  },
})
