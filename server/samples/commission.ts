/** What creators have earned and taken out so far. */
import { fen } from '@/utils/money'

interface SampleCommission {
  member_id: number
  /** Names the work where its record is in the sample world. */
  event: string
  /**
   * Decides the sign of `amount`: above 0 for 'task', below 0 for 'withdraw'.
   */
  kind: 'task' | 'withdraw'
  /** In fen. */
  amount: number
  title: string
  note: string
  daysAgo: number
}

const [POST, VISIT] = ['图文笔记', '探店短视频']

/**
 * Without an event a row is named by its position, so '下雨天的一锅汤', the seventh, becomes `sample:7`;
 * inserting a row above it renames it. Rows with `cooperation:` repeat the sum, title and
 * `changedAgo` of that record in cooperations.ts, and have to change together with it.
 */
const WORKS: [member: number, yuan: number, title: string, note: string, daysAgo: number, event?: string][] = [
  [2, 320, '秋日栗子，慢慢剥开', POST, 58],
  [2, 180, '河边的第一家早餐店', VISIT, 43],
  [2, 260, '一盏茶，坐一个下午', POST, 26, 'cooperation:6'],
  [2, 150, '给书页折一个角', POST, 19, 'cooperation:7'],
  [2, 88.8, '新鞋走旧路', VISIT, 12],
  [2, 28.6, '给老朋友寄一张明信片，写写它', POST, 10, 'application:1'],
  [2, 120, '下雨天的一锅汤', POST, 5],
  [2, 66.6, '早市里的花', POST, 3],
  [2, 60.5, '盖一条新毯子，三个晚上的感受', POST, 1, 'application:2'],
  [3, 240, '手冲的第三种喝法', VISIT, 6, 'cooperation:10'],
  [3, 120, '老街上的修表铺', POST, 33],
  [4, 180, '把茶壶带回家', POST, 4, 'cooperation:11'],
  [5, 300, '骑车去看一座桥', VISIT, 15, 'cooperation:12'],
  [10, 90, '猫和窗台', POST, 9],
  [11, 420, '阳台上的四季', VISIT, 2],
  [11, 260, '种一盆会结果的', POST, 38, 'cooperation:13'],
]

/**
 * Amounts are above 0 here and turned round in SAMPLE_COMMISSIONS. Each has to be covered by what
 * came earlier: the 400 yuan of 40 days ago by 320 and 180 from 58 and 43 days ago.
 */
export const SAMPLE_PAYOUTS = [
  { id: 1, member_id: 2, amount: fen(400), daysAgo: 40 },
  { id: 2, member_id: 2, amount: fen(200), daysAgo: 9 },
  // Earned by what friends bought.
  { id: 3, member_id: 1, amount: fen(10), parts: { distribution: fen(10) }, daysAgo: 20 },
]

/**
 * Oldest first. Member 1 has only a payout here, so its rows alone add up to less than 0.
 */
export const SAMPLE_COMMISSIONS: SampleCommission[] = [
  ...WORKS.map(([member_id, yuan, title, note, daysAgo, event], i) => ({
    member_id,
    event: event ?? `sample:${i + 1}`,
    kind: 'task' as const,
    amount: fen(yuan),
    title,
    note,
    daysAgo,
  })),
  ...SAMPLE_PAYOUTS.map(({ id, member_id, amount, daysAgo }) => ({
    member_id,
    event: `payout:${id}`,
    kind: 'withdraw' as const,
    amount: -amount,
    title: '提现到微信零钱',
    note: '',
    daysAgo,
  })),
].sort((one, other) => other.daysAgo - one.daysAgo)
