/** What inviting friends to a restaurant has brought. */
import type { DiningCommissionRecord, diningReferralApi, DiningReferralInvitee } from '@/api/modules/dining-referral'
import { COMMISSION } from '@/api/codes/dining-referral'
import {
  ANYWHERE,
  AT_MERCHANT,
  bindInviter,
  COMMISSION_STATUS,
  decideCommission,
  INVITED,
  isReferring,
  ruleAt,
  sumsOf,
  type Commission,
} from '../dining-referral'
import { memberById } from '../../members/members'
import { answers, defineFamily, listPage, unsigned, type Call, type Database } from '../../family'
import { yuan } from '@/utils/money'
import { timeText } from '../../time'
import { leadIn } from '../../shared/lead-in'
import { defineReview } from '../../shared/reviews'
import { worksFor } from '../../staff/staff'

const merchantOf = ({ input }: Call) => input.integer('merchant_id', ANYWHERE, 0)

const STATUS_TEXTS = ['冻结中', '可提现', '已提现', '已作废', '转人工']
const SOURCE_TEXTS = { receipt: '小票识别', code: '到店核销' }

const recordOf = (db: Database, row: Commission): DiningCommissionRecord => ({
  id: row.id,
  order_no: row.order_no,
  rate: row.rate,
  status: row.state,
  cap_applied: row.cap_applied ? 1 : 0,
  invitee_nickname: memberById(db, row.member_id).nickname,
  order_amount: yuan(row.order_amount),
  commission_amount: yuan(row.amount),
  status_text: STATUS_TEXTS[row.state]!,
  source_type_text: SOURCE_TEXTS[row.source],
  available_at: row.state === COMMISSION.frozen ? timeText(row.available_at).slice(0, 16) : undefined,
  created_at: timeText(row.created_at).slice(0, 16),
})

interface Invited {
  member_id: number
  invited_at: number
  ordered_at: number | null
}

function inviteeOf({ db, memberId, now }: Call, merchantId: number, { member_id, ordered_at }: Invited): DiningReferralInvitee {
  const { nickname, avatar, created_at } = memberById(db, member_id)
  const sum = db.value<number>(
    `SELECT COALESCE(SUM(amount), 0) FROM dining_commission
    WHERE inviter_id = :memberId AND member_id = :member_id AND ${AT_MERCHANT} AND ${COMMISSION_STATUS} < ${COMMISSION.voided}`,
    { memberId, member_id, merchantId, now },
  )!
  return {
    invitee_id: member_id,
    nickname,
    avatar,
    first_order: ordered_at ? 1 : 0,
    registered_at: timeText(created_at).slice(0, 10),
    first_order_at: ordered_at ? timeText(ordered_at).slice(0, 16) : undefined,
    commission_total: yuan(sum),
  }
}

const inYuan = <Name extends string>(sums: Record<Name, number>) =>
  Object.fromEntries(Object.entries<number>(sums).map(([name, sum]) => [name, yuan(sum)])) as Record<Name, number>

const INVITE_PAGE = '/pages/dining-referral/invite'

defineReview('dining-commission', decideCommission)

export default defineFamily({
  siteRoutes: {
    // The link that members copy; it is no brand's page.
    'GET /h5web/brand/invite': unsigned(({ query }) => leadIn(INVITE_PAGE, { invite_code: String(query.invite_code ?? '') })),
  },
  spoken: { '/dining/referral': 'list.status_text list.source_type_text withdraw_note' },
  routes: {
    'POST /dining/referral/bind': answers<typeof diningReferralApi.bindInviter>((call) =>
      bindInviter(call.db, call.memberId, call.input.text('invite_code', undefined, 40), merchantOf(call), call.now),
    ),
    'GET /dining/referral/account': answers<typeof diningReferralApi.getReferralAccount>((call) => {
      const { db, memberId, now } = call
      const merchantId = merchantOf(call)
      const { frozen, available, withdrawn } = sumsOf(db, memberId, merchantId, now)
      const total = frozen + available + withdrawn
      const counts = db.one<{ invited_count: number; first_order_count: number }>(
        `SELECT COUNT(*) AS invited_count, COUNT(ordered_at) AS first_order_count FROM (${INVITED})`,
        { memberId, merchantId },
      )!
      return {
        // The shop's own people earn nothing by it; whoever did so before finds it again.
        enabled: isReferring(db, merchantId) && (total > 0 || !worksFor(db, memberId, merchantId)),
        ...inYuan({ available, frozen, total }),
        ...counts,
        invite_code: memberById(db, memberId).invite_code,
        rule: ruleAt(db, merchantId),
      }
    }),
    'GET /dining/referral/invitees': answers<typeof diningReferralApi.getReferralInvitees>((call) => {
      const { db, memberId, input } = call
      const merchantId = merchantOf(call)
      const sql = `SELECT * FROM (${INVITED}) ORDER BY invited_at DESC, member_id DESC`
      return listPage<Invited, DiningReferralInvitee>(db, sql, { memberId, merchantId }, input.page(), (row) =>
        inviteeOf(call, merchantId, row),
      )
    }),
    'GET /dining/referral/records': answers<typeof diningReferralApi.getReferralRecords>((call) => {
      const { db, memberId, input, now } = call
      const merchantId = merchantOf(call)
      const status = input.integer('status', -1, -1)
      const sql = `SELECT *, ${COMMISSION_STATUS} AS state FROM dining_commission WHERE inviter_id = :memberId AND ${AT_MERCHANT}
        AND :status IN (-1, ${COMMISSION_STATUS}) ORDER BY created_at DESC, id DESC`
      return {
        ...listPage<Commission, DiningCommissionRecord>(db, sql, { memberId, merchantId, status, now }, input.page(), (row) =>
          recordOf(db, row),
        ),
        summary: inYuan(sumsOf(db, memberId, merchantId, now)),
      }
    }),
    // No money leaves yet, whatever amount is asked for.
    'POST /dining/referral/withdraw': answers<typeof diningReferralApi.withdrawReferralCommission>(({ memberId }) => ({
      withdraw_note: memberId ? '提现还没有开放，佣金会一直留在账户里' : '',
    })),
  },
})
