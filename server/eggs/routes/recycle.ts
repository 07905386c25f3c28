/** Old devices handed in for gold eggs: somebody fetches them, they are inspected, and then they are paid for. */
import { REFUSED } from '@/api/codes'
import type { recycleApi, RecycleRecord } from '@/api/modules/recycle'
import { RECYCLE_CONDITIONS, type RecycleCondition } from '@/subjects/eggs/recycling'
import { book } from '../ledger'
import { answerOnce } from '../requests'
import { answers, defineFamily, devOnly, refuse, type Database, type RowOf } from '../../family'
import { DAY, timeText } from '../../time'

interface Application extends RowOf<typeof TABLES, 'recycling'> {
  condition: RecycleCondition
  /** When the device arrived, and when it was paid for; 0 before. */
  arrived_at: number
}

/** Kinds of devices, as the app lists them, and from 101 on the devices that come in most. */
const DEVICES: Record<number, string> = {
  1: '手机',
  2: '平板',
  3: '笔记本电脑',
  4: '智能手表',
  5: '耳机',
  6: '相机',
  101: '旗舰手机，两年内',
  102: '折叠屏手机，三年内',
  103: '大屏手机，三年内',
}
const HOT = [101, 102, 103]
/** How many devices of one member may be on their way. */
const MOST_OPEN = 20

/** What comes in most are phones. */
const kindOf = (device: string) => {
  const id = Number(Object.entries(DEVICES).find(([, name]) => name === device)?.[0])
  return HOT.includes(id) ? 1 : id
}

const CONDITION_WORDS = { good: '完好', minor: '轻微磨损', damaged: '有损坏' }
const estimateOf = (condition: RecycleCondition) => RECYCLE_CONDITIONS.find(({ key }) => key === condition)!.points
const highest = Math.max(...RECYCLE_CONDITIONS.map(({ points }) => points))

function stateOf({ arrived_at, paid_at }: Application): Pick<RecycleRecord, 'status' | 'statusText'> {
  if (paid_at) return { status: 'completed', statusText: '金蛋已到账' }
  return arrived_at ? { status: 'processing', statusText: '检测中' } : { status: 'pending', statusText: '等待上门取件' }
}

function recordOf(application: Application): RecycleRecord {
  const { id, device, condition, final_price, created_at, arrived_at, paid_at } = application
  const stage = (title: string, moment: number, active = !!moment) => ({ title, time: moment ? timeText(moment) : '', active })
  return {
    id,
    deviceName: device,
    catId: kindOf(device),
    model: '以检测为准',
    condition: CONDITION_WORDS[condition],
    estimatePrice: estimateOf(condition),
    finalPrice: final_price,
    ...stateOf(application),
    time: timeText(created_at),
    timeline: [stage('提交申请', created_at), stage('等待上门取件', 0, true), stage('设备检测', arrived_at), stage('金蛋到账', paid_at)],
  }
}

const ownApplication = (db: Database, id: number, memberId: number) =>
  db.one<Application>('SELECT * FROM recycling WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
  refuse(REFUSED.notThere, '回收申请不存在')

const TABLES = `CREATE TABLE recycling (
  id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, device TEXT NOT NULL, condition TEXT NOT NULL, final_price INTEGER NOT NULL DEFAULT 0,
  created_at INTEGER NOT NULL, arrived_at INTEGER NOT NULL DEFAULT 0, paid_at INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX recycling_member ON recycling (member_id)`

export default defineFamily({
  tables: TABLES,
  personal: { recycling: 'delete' },
  firstData: (now) => ({
    recycling: [
      { id: 1, member_id: 1, device: DEVICES[5], condition: 'damaged', created_at: now - 4 * DAY, arrived_at: now - 2 * DAY },
      { id: 2, member_id: 1, device: DEVICES[1], condition: 'minor', created_at: now - 0.2 * DAY },
    ],
  }),
  spoken: { '/recycle': 'name deviceName model statusText title' },
  routes: {
    'GET /recycle/hot-products': answers<typeof recycleApi.getRecycleHotProducts>(() => ({
      hotProducts: HOT.map((id) => ({ id, name: DEVICES[id]!, maxPrice: highest })),
    })),
    'GET /recycle/requests': answers<typeof recycleApi.getMyRecycleRequests>(({ db, memberId }) => ({
      records: db
        .all<Application>('SELECT * FROM recycling WHERE member_id = :memberId ORDER BY created_at DESC, id DESC', { memberId })
        .map(recordOf),
    })),
    'GET /recycle/requests/:id': answers<typeof recycleApi.getRecycleRequest>(({ db, memberId, input }) =>
      recordOf(ownApplication(db, input.id(), memberId)),
    ),
    'POST /recycle/requests': answers<typeof recycleApi.fileRecycleRequest>((call) => {
      const { db, memberId, input, now } = call
      const device = input.pick('cat_id', DEVICES) ?? refuse(REFUSED.badRequest, '请选择要回收的设备')
      const condition = input.oneOf(
        'condition',
        RECYCLE_CONDITIONS.map(({ key }) => key),
      )
      return answerOnce(call, () => {
        const open = db.value<number>('SELECT COUNT(*) FROM recycling WHERE member_id = :memberId AND paid_at = 0', {
          memberId,
        })!
        if (open >= MOST_OPEN) refuse(REFUSED.notNow, `已有 ${open} 台设备在回收，等它们结算后再提交`)
        const id = db.insert('recycling', { member_id: memberId, device, condition, created_at: now })
        return { id, message: '申请已提交' }
      })
    }),
  },
  siteRoutes: {
    /** Plays the inspection: without a price the device has just arrived. */
    'POST /dev/recycle/inspect': devOnly(({ db, input, now }) =>
      db.transaction(() => {
        const application =
          db.one<Application>('SELECT * FROM recycling WHERE id = :id', { id: input.id() }) ?? refuse(REFUSED.notThere, '回收申请不存在')
        const { id, member_id: memberId, device, created_at, arrived_at, paid_at } = application
        if (paid_at) refuse(REFUSED.notNow, '这台设备已经结算')
        const final_price = input.integer('final_price', 0, 0, highest)
        db.update('recycling', id, { final_price, arrived_at: arrived_at || now, paid_at: final_price ? now : 0 })
        // With its time: when an account goes its devices go too, and the next one may get the same id.
        const source = `recycling:${id}:${created_at}`
        if (final_price) book(db, { memberId, amount: final_price, kind: 'recycle', title: `回收${device}`, source }, now)
        return recordOf({ ...application, final_price, arrived_at: arrived_at || now, paid_at: final_price ? now : 0 })
      }),
    ),
  },
})
