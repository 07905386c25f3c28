/** Leaving for good: asked for with the last digits of the phone, carried out after a time to think it over. */
import type { userApi } from '@/api/modules/user'
import { ACCOUNT_REFUSED } from '../../../src/api/codes/account'
import { rememberMember } from '../former-logins'
import { forgetChats } from '../../messages/chat'
import { endPackets } from '../../messages/chat-packets'
import { closeShops } from '../../brands/closed-shops'
import { endCombos } from '../../dining/combo-orders'
import { holdsCommission } from '../../creators/commission'
import { endDishOrders } from '../../dining/dish-orders'
import { memberById } from '../members'
import { endOpenOrders } from '../../orders/orders'
import { removeCommentsOf } from '../../community/comments'
import { leaveAnnouncements } from '../../creators/daren-applications'
import { removePost } from '../../community/posts'
import { endOtherSessions } from '../sessions'
import { endRegistrations } from '../../sales/registrations'
import { STAFF_ACT } from '../../staff/staff-log'
import { endOpenTopUps, holdsStoredValue, keepsStoredValue } from '../../brands/stored-value'
import { endOpenApplications } from '../../trials/trial-applications'
import { removeUploads } from '../uploads'
import { endVenueSessions } from '../../venues/venues'
import { answers, defineFamily, refuse, type Database } from '../../family'
import { DAY, dayText } from '../../time'

const TIME_TO_THINK = 15 * DAY

interface Wish {
  id: number
  member_id: number
  due_at: number
  created_at: number
}

const openWish = (db: Database, memberId: number) =>
  db.one<Wish>('SELECT * FROM account_deletion WHERE member_id = :memberId AND ended_at = 0', { memberId })
const record = ({ id, due_at, created_at }: Wish) => ({
  request_no: `D${dayText(created_at).replaceAll('-', '')}${String(id).padStart(4, '0')}`,
  expected_complete_date: dayText(due_at),
})

/** Tables of what tells about the member alone. A new account with the same ID card must not meet the old check. */
const PERSONAL = [
  'activity_registration',
  'activity_reminder',
  'activity_review',
  'address',
  'ai_message',
  'ai_use',
  'answered_request',
  'bank_card',
  'birthday_gift',
  'birthday_reminder',
  'block',
  'brand_member',
  'brand_pass',
  'brand_staff',
  'staff_card',
  'campaign_benefit',
  'cart_line',
  'chosen_size',
  'comment_like',
  'complaint',
  'contact',
  'cooperation',
  'creator',
  'creator_application',
  'creator_badge',
  'creator_invite',
  'daren_card',
  'dining_first_order',
  'dining_referral',
  'drama_progress',
  'exp_unlock',
  'favorite_brand',
  'favorite_daren_announcement',
  'favorite_post',
  'favorite_product',
  'feedback',
  'follow',
  'group_meal_lead',
  'held_benefit',
  'held_coupon',
  'look',
  'look_request',
  'merchant_application',
  'notice_wish',
  'notification',
  'own_punch_card',
  'pay_password',
  'poll_vote',
  'post_like',
  'post_share',
  'post_view',
  'product_view',
  'push_device',
  'push_end',
  'quiet_hours',
  'realname',
  'recycling',
  'rental',
  'report',
  'reservation',
  'room_member',
  'scan_ticket',
  'shop_visit',
  'size_body',
  'size_consent',
  'size_feedback',
  'store_visit_lead',
  'subscribe_setting',
  'survey_answer',
  'task_appeal',
  'trial_report_comment',
  'verification',
  'worn_prop',
]

/** Others keep the eggs that they gave and got, without the name: what their book says then, and the sources of those rows. */
const NAMELESS = [
  ["'打赏给已注销用户'", "'tip:' || id FROM tip WHERE to_id = :memberId"],
  ["'已注销用户的打赏'", "'tip:' || id || ':in' FROM tip WHERE member_id = :memberId AND anonymous = 0"],
  [
    "'转赠给已注销用户，含手续费 ' || (SELECT fee FROM egg_transfer WHERE 'transfer:' || id = source) || ' 枚'",
    "'transfer:' || id FROM egg_transfer WHERE to_id = :memberId",
  ],
  ["'已注销用户转赠的金蛋'", "'transfer:' || id || ':in' FROM egg_transfer WHERE member_id = :memberId"],
  [
    "'发给已注销用户的红包'",
    `'packet:' || p.id FROM chat_packet p JOIN chat_message w ON w.id = p.id JOIN chat c ON c.id = w.chat_id
      WHERE p.giver_id <> :memberId AND :memberId IN (c.member_id, c.peer_id)`,
  ],
  ["'收到已注销用户的红包'", "'packet:' || id || ':in' FROM chat_packet WHERE giver_id = :memberId"],
  ["'店里送给已注销用户'", `'staff-gift:' || id FROM staff_act WHERE member_id = :memberId AND action_type = '${STAFF_ACT.gift}'`],
]

function erase(db: Database, memberId: number, now: number): void {
  rememberMember(db, memberId, now)
  closeShops(db, memberId, now)
  endOpenOrders(db, memberId, now)
  endDishOrders(db, { memberId }, now)
  endCombos(db, { memberId }, now)
  endVenueSessions(db, { memberId }, now)
  endOpenTopUps(db, memberId, now)
  endOpenApplications(db, memberId, now)
  leaveAnnouncements(db, memberId, now)
  endRegistrations(db, memberId)
  endPackets(db, memberId, now)
  forgetChats(db, memberId)
  // What names them goes; the sample world names people by what it is about.
  db.run("DELETE FROM notification WHERE from_id = :memberId OR (biz_type = 'member' AND biz_id = :memberId)", { memberId })
  // The ledger and the orders keep their rows; nothing in them says who the member was.
  db.update('member', memberId, {
    phone: null,
    password: null,
    wechat_id: null,
    apple_id: null,
    email: null,
    nickname: '已注销用户',
    avatar: '',
    signature: '',
    gender: 0,
    birthday: '',
    province: '',
    city: '',
    area: '',
    verified: 0,
    disabled_at: now,
  })
  db.run("UPDATE purchase SET address = '{}', remark = '' WHERE member_id = :memberId", { memberId })
  db.run("UPDATE trial_application SET address = '{}', reason = '' WHERE member_id = :memberId", { memberId })
  db.run("UPDATE draw SET address = '' WHERE member_id = :memberId", { memberId })
  db.run("UPDATE withdrawal SET account_info = '' WHERE member_id = :memberId", { memberId })
  db.run("UPDATE participation SET proof = '' WHERE member_id = :memberId", { memberId })
  db.run("UPDATE after_sale SET description = '', images = '[]' WHERE member_id = :memberId", { memberId })
  db.run("UPDATE receipt SET image = '' WHERE member_id = :memberId", { memberId })
  for (const [title, sources] of NAMELESS) db.run(`UPDATE ledger SET title = ${title} WHERE source IN (SELECT ${sources})`, { memberId })
  for (const table of ['product_review', 'store_review', 'task_comment', 'trial_report'])
    db.run(`UPDATE ${table} SET images = '[]' WHERE member_id = :memberId`, { memberId })
  db.run("UPDATE gift SET sender_name = '' WHERE order_id IN (SELECT id FROM purchase WHERE payer_id = :memberId)", { memberId })
  for (const post of db.all<{ id: number }>('SELECT id FROM post WHERE member_id = :memberId AND brand_id = 0', { memberId }))
    removePost(db, post.id)
  removeCommentsOf(db, memberId)
  for (const table of PERSONAL) db.run(`DELETE FROM ${table} WHERE member_id = :memberId`, { memberId })
  db.run("DELETE FROM follow WHERE kind = 'member' AND target_id = :memberId", { memberId })
  endOtherSessions(db, memberId, '')
}

function checkTail(db: Database, memberId: number, tail: string): void {
  const { phone, disabled_at } = memberById(db, memberId)
  if (disabled_at) refuse(ACCOUNT_REFUSED.closed, '账号已注销')
  if (!phone) refuse(ACCOUNT_REFUSED.phoneMissing, '请先绑定手机号')
  if (phone.slice(-4) !== tail) refuse(ACCOUNT_REFUSED.phoneDiffers, '手机号后四位不对，请再看看')
}

export default defineFamily({
  tables: `CREATE TABLE account_deletion (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, due_at INTEGER NOT NULL, created_at INTEGER NOT NULL, ended_at INTEGER NOT NULL DEFAULT 0)`,
  passTime: (db, now, folder) => {
    for (const { id, member_id } of db.all<Wish>('SELECT * FROM account_deletion WHERE ended_at = 0 AND due_at <= :now', { now })) {
      // Paid in or earned since: the account waits until that money is spent or withdrawn.
      if (holdsStoredValue(db, member_id) || keepsStoredValue(db, member_id) || holdsCommission(db, member_id, now)) continue
      db.transaction(() => {
        db.update('account_deletion', id, { ended_at: now })
        erase(db, member_id, now)
        removeUploads(db, member_id, folder)
      })
    }
  },
  routes: {
    'POST /user/account/delete': answers<typeof userApi.deleteAccount>(({ db, memberId, input, now }) => {
      if (!input.flag('confirm')) refuse(80004, '请先确认注销')
      checkTail(db, memberId, input.text('phone_tail'))
      if (holdsStoredValue(db, memberId)) refuse(400, '你在品牌里还有没用完的储值，先到店花完再注销账号')
      if (keepsStoredValue(db, memberId)) refuse(400, '顾客在你店里还有没用完的储值，等他们花完再注销账号')
      if (holdsCommission(db, memberId, now)) refuse(ACCOUNT_REFUSED.commissionLeft, '你还有佣金没提现或没到账，先提现，到账后再注销账号')
      return db.transaction(() => {
        const held = openWish(db, memberId)
        if (!held) db.insert('account_deletion', { member_id: memberId, due_at: now + TIME_TO_THINK, created_at: now })
        return record(openWish(db, memberId)!)
      })
    }),
    'GET /user/account/delete/status': answers<typeof userApi.getDeleteAccountStatus>(({ db, memberId }) => {
      const wish = openWish(db, memberId)
      return wish ? { pending: true, ...record(wish) } : { pending: false }
    }),
    'POST /user/account/delete/cancel': answers<typeof userApi.cancelDeleteAccount>(({ db, memberId, input, now }) => {
      checkTail(db, memberId, input.text('phone_tail'))
      const wish = openWish(db, memberId) ?? refuse(404, '没有进行中的注销申请')
      db.update('account_deletion', wish.id, { ended_at: now })
      return { message: '已撤回注销申请' }
    }),
  },
})
