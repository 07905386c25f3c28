/** Tasks of the partner's brands: students follow an account or a shop, and get gold eggs for it. */
import { REFUSED } from '@/api/codes'
import { brandById, isRun } from '../brands/brands'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { CAMPUS_TASKS } from '../samples/campus-channel'

export interface CampusTask extends RowOf<typeof TABLES, 'campus_task'> {
  /** 1 official account, 2 enterprise contact, 3 to 5 shops and accounts elsewhere, 6 as the brand says. */
  kind: number
  /** 1 and 2 by themselves, 3 by the code on site, 5 by the people there. */
  verify_mode: number
}

const KIND_TEXT: Record<number, string> = {
  1: '关注公众号',
  2: '加企业微信',
  3: '关注抖音店铺',
  4: '关注淘宝店铺',
  5: '关注小红书',
  6: '现场互动',
}
const VERIFY_TEXT: Record<number, string> = { 1: '自动核验', 2: '自动核验', 3: '现场物料码', 5: '现场人工核验' }

const TASKS = `SELECT campus_task.* FROM campus_task JOIN brand ON brand.id = brand_id WHERE ${isRun()}`

/** Those that can be done now: a code at the stall, and the people there, are there as long as the brand has one. */
export const campusTasks = (db: Database, now: number, brandId = 0): CampusTask[] =>
  db.all<CampusTask>(
    `${TASKS} AND :brandId IN (0, brand_id)
      AND (verify_mode NOT IN (3, 5) OR brand_id IN (SELECT brand_id FROM campus_event WHERE :now BETWEEN starts_at AND ends_at)) ORDER BY campus_task.id`,
    { brandId, now },
  )

/** Also one that is over: who has done it still gets the reward. */
export const taskById = (db: Database, id: number): CampusTask =>
  db.one<CampusTask>(`${TASKS} AND campus_task.id = :id`, { id }) ?? refuse(REFUSED.notThere, '任务不存在或已结束')

/** For who has yet to do it. */
export function checkOpen(db: Database, id: number, now: number): void {
  if (!campusTasks(db, now).some((task) => task.id === id)) refuse(REFUSED.notThere, '任务不存在或已结束')
}

/** How it stands in a list. */
export const taskRow = (db: Database, task: CampusTask, memberId: number | undefined) => ({
  id: task.id,
  title: task.title,
  brand_id: task.brand_id,
  brand_name: brandById(db, task.brand_id).name,
  kind_text: KIND_TEXT[task.kind]!,
  verify_text: VERIFY_TEXT[task.verify_mode]!,
  reward: { text: `${task.eggs} 金蛋` },
  my_claimed: Number(db.has('SELECT 1 FROM campus_claim WHERE task_id = :id AND member_id = :memberId', { id: task.id, memberId })),
})

const TABLES = `
  CREATE TABLE campus_task (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, title TEXT NOT NULL, kind INTEGER NOT NULL, verify_mode INTEGER NOT NULL,
    target_name TEXT NOT NULL, eggs INTEGER NOT NULL);
`

export default defineFamily({ tables: TABLES, firstData: () => ({ campus_task: CAMPUS_TASKS }) })
