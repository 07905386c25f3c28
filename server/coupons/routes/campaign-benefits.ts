/** What campaigns of the platform and of its shops gave to a member, and whether it was used. */
import type { campaignBenefitApi, CampaignBenefitRecord } from '@/api/modules/campaign-benefit'
import { answers, defineFamily, listPage, type Database } from '../../family'
import { DAY, dayText, timeText } from '../../time'

interface Benefit {
  id: number
  campaign_title: string
  campaign_no: string
  benefit_type: string
  /** What it is worth, in gold eggs. */
  amount: number
  bearer: 'platform' | 'merchant' | 'shared'
  order_type: string
  order_id: number
  starts_at: number
  ends_at: number
  granted_at: number
  redeemed_at: number
}

const BEARERS = { platform: '平台承担', merchant: '商家承担', shared: '平台与商家共担' }
const FILTERS: Record<string, string> = { granted: 'redeemed_at = 0', redeemed: 'redeemed_at > 0' }

const summaryOf = (db: Database, memberId: number) =>
  db.one<{ total: number; granted: number; redeemed: number; total_amount: number }>(
    `SELECT COUNT(*) AS total, COALESCE(SUM(redeemed_at = 0), 0) AS granted, COALESCE(SUM(redeemed_at > 0), 0) AS redeemed,
      COALESCE(SUM(amount), 0) AS total_amount FROM campaign_benefit WHERE member_id = :memberId`,
    { memberId },
  )!

const recordOf = ({ bearer, order_id, starts_at, ends_at, granted_at, redeemed_at, ...benefit }: Benefit): CampaignBenefitRecord => ({
  id: benefit.id,
  campaign_title: benefit.campaign_title,
  campaign_no: benefit.campaign_no,
  benefit_type: benefit.benefit_type,
  amount: benefit.amount,
  status: redeemed_at ? 'redeemed' : 'granted',
  status_text: redeemed_at ? '已核销' : '等待使用',
  granted_at: timeText(granted_at),
  ...(redeemed_at && { redeemed_at: timeText(redeemed_at) }),
  bearer,
  bearer_text: BEARERS[bearer],
  ...(order_id && { order_type: benefit.order_type, order_id }),
  campaign_period: `${dayText(starts_at)} ~ ${dayText(ends_at)}`,
})

export default defineFamily({
  tables: `CREATE TABLE campaign_benefit (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, campaign_title TEXT NOT NULL, campaign_no TEXT NOT NULL, benefit_type TEXT NOT NULL,
    amount INTEGER NOT NULL, bearer TEXT NOT NULL, order_type TEXT NOT NULL DEFAULT '', order_id INTEGER NOT NULL DEFAULT 0,
    starts_at INTEGER NOT NULL, ends_at INTEGER NOT NULL, granted_at INTEGER NOT NULL, redeemed_at INTEGER NOT NULL DEFAULT 0);
    CREATE INDEX campaign_benefit_member ON campaign_benefit (member_id, granted_at)`,
  personal: { campaign_benefit: 'delete' },
  firstData: (now) => {
    const benefit = (id: number, campaign_title: string, benefit_type: string, amount: number, bearer: string, days: number) => ({
      id,
      member_id: 1,
      campaign_title,
      campaign_no: `HD${String(id).padStart(4, '0')}`,
      benefit_type,
      amount,
      bearer,
      starts_at: now - (days + 3) * DAY,
      ends_at: now + (30 - days) * DAY,
      granted_at: now - days * DAY,
    })
    return {
      campaign_benefit: [
        // Used for the latte of the sample member's own order.
        {
          ...benefit(1, '今天的第一杯', 'discount', 60, 'merchant', 2),
          order_type: 'exchange',
          order_id: 5,
          redeemed_at: now - 26 * 3600_000,
        },
        benefit(2, '沿着运河走一走', 'gift', 120, 'platform', 6),
        benefit(3, '周末老电影', 'coupon', 150, 'shared', 9),
      ],
    }
  },
  spoken: { '/my-campaign-benefits': 'campaign_title bearer_text' },
  routes: {
    'GET /my-campaign-benefits': answers<typeof campaignBenefitApi.getCampaignBenefits>(({ db, memberId, input }) => ({
      ...listPage(
        db,
        `SELECT * FROM campaign_benefit WHERE member_id = :memberId AND ${input.pick('status', FILTERS) ?? '1'} ORDER BY granted_at DESC, id DESC`,
        { memberId },
        input.page(20),
        recordOf,
      ),
      summary: summaryOf(db, memberId),
    })),
    'GET /my-campaign-benefits/summary': answers<typeof campaignBenefitApi.getCampaignBenefitSummary>(({ db, memberId }) => ({
      summary: summaryOf(db, memberId),
    })),
  },
})
