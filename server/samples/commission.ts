/** What member 2, a creator, has earned and taken out so far. The event names the work where its record is in the sample world. */
import { fen } from '../money'

export interface SampleCommission {
  member_id: number
  event: string
  kind: 'task' | 'promote' | 'other' | 'withdraw'
  /** In fen. */
  amount: number
  title: string
  note: string
  daysAgo: number
}

const task = (event: string, yuan: number, title: string, note: string, daysAgo: number): SampleCommission => ({
  member_id: 2,
  event,
  kind: 'task',
  amount: fen(yuan),
  title,
  note,
  daysAgo,
})

export const SAMPLE_COMMISSIONS: SampleCommission[] = [
  task('sample:1', 320, '秋日栗子，慢慢剥开', '图文笔记', 58),
  task('sample:2', 180, '河边的第一家早餐店', '探店短视频', 43),
  { member_id: 2, event: 'payout:1', kind: 'withdraw', amount: fen(-400), title: '提现到微信零钱', note: '', daysAgo: 40 },
  task('sample:3', 260, '一盏茶，坐一个下午', '图文笔记', 26),
  task('sample:4', 150, '给书页折一个角', '图文笔记', 19),
  task('sample:5', 88.8, '新鞋走旧路', '探店短视频', 12),
  { member_id: 2, event: 'payout:2', kind: 'withdraw', amount: fen(-200), title: '提现到微信零钱', note: '', daysAgo: 9 },
  task('sample:6', 120, '下雨天的一锅汤', '图文笔记', 5),
  task('sample:7', 66.6, '早市里的花', '图文笔记', 3),
  task('sample:8', 200, '冬天的第一杯热可可', '探店短视频', 1),
]

export const SAMPLE_PAYOUTS = [
  { id: 1, member_id: 2, amount: fen(400), daysAgo: 40 },
  { id: 2, member_id: 2, amount: fen(200), daysAgo: 9 },
]
