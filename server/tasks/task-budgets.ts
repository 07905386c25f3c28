/**
 * What a merchant publishes is paid at once: the reward of each place leaves the owner's account and waits here. Each accepted
 * piece of work takes its reward out, and what nobody can earn any more goes back.
 */
import { REFUSED } from '@/api/codes'
import { TASK_STATUS } from '@/api/codes/task'
import { isTended, keeperOf } from '../brands/left-alone'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { brandOwner } from '../samples/brands'
import { SAMPLE_RECORDS, SAMPLE_TASKS } from '../samples/tasks'
import { leftToPay } from '../eggs/given-eggs'
import { book } from '../eggs/ledger'
import { memberById } from '../members/members'
import { tellOwner } from '../messages/shop-notices'
import type { Participation, Task } from './task'

type Budget = RowOf<typeof TABLES, 'task_budget'>
type Paid = Pick<Task, 'id' | 'brand_id' | 'title' | 'reward'>

const ownerOf = (db: Database, brandId: number) => db.value<number>('SELECT owner_id FROM brand WHERE id = :brandId', { brandId }) ?? 0

/**
 * Nobody looks after the brand, so the clock accepts whatever is handed in; and a phone counts steps also for whoever shakes it. What
 * such tasks bring buys things only.
 */
export const isUnseen = (db: Database, { verify, brand_id }: Pick<Task, 'verify' | 'brand_id'>): boolean =>
  verify === 'step_auto' || (verify === 'screenshot_ocr' && !isTended(db, brand_id))

const sourceOf = (taskId: number) => `task-budget:${taskId}`
/** Members who did the task have its bare title in their books. */
const titleFor = (title: string) => `发布任务：${title}`

export function holdTaskBudget(db: Database, task: Paid, places: number, now: number): void {
  const [payer_id, rest] = [ownerOf(db, task.brand_id), task.reward * places]
  book(
    db,
    { memberId: payer_id, amount: -rest, kind: 'publish', title: titleFor(task.title), source: sourceOf(task.id), brandId: task.brand_id },
    now,
  )
  db.insert('task_budget', { task_id: task.id, payer_id, rest })
}

/** In SQL: what an owner has paid for. The places of first tasks came with their shop, and nobody gets eggs back for them. */
const IS_PAID = "EXISTS (SELECT 1 FROM ledger WHERE source = 'task-budget:' || task_id)"

/** What somebody has set aside for all their tasks, and nobody has earned yet. */
export const heldForTasks = (db: Database, payerId: number): number =>
  db.value<number>(`SELECT COALESCE(SUM(rest), 0) FROM task_budget WHERE payer_id = :payerId AND ${IS_PAID}`, { payerId })!

/**
 * Whose reward is still here: work that waits, or was handed in before the end. An appeal after it comes too late, for what
 * was turned down has gone back by then. `p` is the record, `t` the task.
 */
const KEEPS = `(p.status IN (${[TASK_STATUS.joined, TASK_STATUS.submitted, TASK_STATUS.reviewing].join()})
  OR p.status = ${TASK_STATUS.appealing} AND p.has_place AND (t.ends_at = 0 OR p.changed_at <= t.ends_at))`

/** What this owner will pay the member for work that was handed in, if it is good. */
export const promisedTo = (db: Database, payerId: number, memberId: number): number =>
  db.value<number>(
    `SELECT COALESCE(SUM(t.reward), 0) FROM participation p JOIN task t ON t.id = p.task_id JOIN task_budget b ON b.task_id = t.id
    WHERE p.member_id = :memberId AND b.payer_id = :payerId AND p.status IN (${TASK_STATUS.submitted}, ${TASK_STATUS.reviewing})`,
    { payerId, memberId },
  )!

/** Whether the reward of this piece of work was still here. */
export const takeFromBudget = (db: Database, { id, reward }: Paid, recordId: number): boolean =>
  db.run(
    `UPDATE task_budget SET rest = rest - :reward WHERE task_id = :id AND rest >= :reward
      AND EXISTS (SELECT 1 FROM participation p JOIN task t ON t.id = p.task_id WHERE p.id = :recordId AND ${KEEPS})`,
    { id, reward, recordId },
  ).changes > 0

/** The reward of one accepted piece of work. What went back already is paid anew, not from what is kept for others. */
export function payPlace(db: Database, task: Paid, record: Pick<Participation, 'id' | 'member_id'>, now: number): void {
  const { brand_id, title, reward } = task
  const ownerId = keeperOf(db, brand_id)
  // Several may be accepted at once: the name tells whose work must wait.
  if (ownerId && reward > leftToPay(db, ownerId, record.member_id, now))
    refuse(REFUSED.overLimit, `今天给${memberById(db, record.member_id).nickname}的金蛋到上限了，明天再通过`)
  if (takeFromBudget(db, task, record.id)) return
  if (ownerId)
    book(
      db,
      { memberId: ownerId, amount: -reward, kind: 'publish', title: titleFor(title), source: `task-place:${record.id}`, brandId: brand_id },
      now,
    )
}

/** Work that was handed in before the end may still be accepted. */
function returnRests(db: Database, now: number): void {
  const over = db.all<Budget & { title: string; brand_id: number; kept: number }>(
    `SELECT b.*, t.title, t.brand_id, t.reward * (SELECT COUNT(*) FROM participation p WHERE p.task_id = t.id AND ${KEEPS}) AS kept
    FROM task_budget b JOIN task t ON t.id = b.task_id WHERE b.rest > 0 AND t.ends_at > 0 AND t.ends_at < :now AND ${IS_PAID}`,
    { now },
  )
  for (const { task_id, payer_id, rest, title, brand_id, kept: keptEggs } of over) {
    if (rest <= keptEggs) continue
    // The rest only ever falls, so it names what goes back.
    const source = `${sourceOf(task_id)}:rest:${rest}`
    const isFirst = !db.has('SELECT 1 FROM ledger WHERE source GLOB :former', { former: `${sourceOf(task_id)}:rest:*` })
    db.transaction(() => {
      db.run('UPDATE task_budget SET rest = :kept WHERE task_id = :task_id', { task_id, kept: keptEggs })
      const refund = { memberId: payer_id, amount: rest - keptEggs, brandId: brand_id }
      book(db, { ...refund, kind: 'refund', title: `任务没发完：${title}`, source }, now)
      // What is turned down later comes back as the owner says so.
      const content = `「${title}」没用完的 ${refund.amount} 枚金蛋退回来了。`
      if (isFirst) tellOwner(db, brand_id, { category: 'order', title: '任务结束了', content, route: '/pages/merchant/tasks' }, now)
    })
  }
}

const TABLES = 'CREATE TABLE task_budget (task_id INTEGER PRIMARY KEY, payer_id INTEGER NOT NULL, rest INTEGER NOT NULL CHECK (rest >= 0))'

export default defineFamily({
  tables: TABLES,
  personal: {
    // The books.
    task_budget: 'keep',
  },
  firstData: () => ({
    task_budget: SAMPLE_TASKS.filter(({ brand, quota, verify }) => brandOwner(brand) && quota && verify === 'screenshot_ocr').map(
      ({ id, brand, reward, quota, taken }) => {
        const waiting = SAMPLE_RECORDS.filter(([, , task, status]) => task === id && status === TASK_STATUS.submitted).length
        return { task_id: id, payer_id: brandOwner(brand), rest: reward * (quota - taken + waiting) }
      },
    ),
  }),
  passTime: returnRests,
})
