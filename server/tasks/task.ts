/** A task, and how far somebody is with it, as they are kept. */
import type { TaskStatus } from '@/api/codes/task'
import type { RowOf } from '../family'

export interface Task extends RowOf<typeof TABLES, 'task'> {
  /** "eggs", or "ad" for ad coins. */
  coin: 'eggs' | 'ad'
  period: 'once' | 'daily' | 'weekly'
  /** Whose count proves it, see members/actions. */
  action: string
  /** 0 never. */
  ends_at: number
  /** Found and joined by nobody: 1 until the merchant goes on with it, 2 until it starts. */
  hidden: number
}

export interface Participation extends RowOf<typeof TABLES, 'participation'> {
  /** The day or the Monday of a task that comes again, empty for a task that is done once. */
  round: string
  status: TaskStatus
  /** When the member last left to look at the task's page. */
  left_at: number
  /** What the merchant said when deciding: why not, or a word along with the yes. */
  reason: string
  /** 0 once it has waited too long after a refusal; 2 and more when the work is handed in again. */
  has_place: number
}

export const TABLES = `
  CREATE TABLE task (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, type TEXT NOT NULL, title TEXT NOT NULL, description TEXT NOT NULL, cover TEXT NOT NULL,
    reward INTEGER NOT NULL CHECK (reward > 0), coin TEXT NOT NULL, period TEXT NOT NULL, target INTEGER NOT NULL, verify TEXT NOT NULL, action TEXT NOT NULL,
    stay INTEGER NOT NULL, url TEXT NOT NULL, quota INTEGER NOT NULL, taken INTEGER NOT NULL, level INTEGER NOT NULL,
    tags TEXT NOT NULL, steps TEXT NOT NULL, starts_at INTEGER NOT NULL, ends_at INTEGER NOT NULL, created_at INTEGER NOT NULL,
    hidden INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX task_brand ON task (brand_id);
  CREATE TABLE participation (
    id INTEGER PRIMARY KEY AUTOINCREMENT, task_id INTEGER NOT NULL, member_id INTEGER NOT NULL, round TEXT NOT NULL, status INTEGER NOT NULL,
    progress INTEGER NOT NULL DEFAULT 0, left_at INTEGER NOT NULL DEFAULT 0, proof TEXT NOT NULL DEFAULT '', reason TEXT NOT NULL DEFAULT '',
    joined_at INTEGER NOT NULL, changed_at INTEGER NOT NULL, has_place INTEGER NOT NULL DEFAULT 1, UNIQUE (task_id, member_id, round));
  CREATE TABLE task_lapse (task_id INTEGER NOT NULL, member_id INTEGER NOT NULL, since INTEGER NOT NULL, until INTEGER NOT NULL);
  CREATE INDEX task_lapse_member ON task_lapse (member_id, task_id);
  CREATE INDEX participation_begun ON participation (joined_at, member_id);
  CREATE INDEX participation_time ON participation (changed_at);
  CREATE INDEX participation_joined ON participation (task_id, joined_at);
  CREATE INDEX participation_task ON participation (task_id, status);
  CREATE INDEX participation_status ON participation (status, changed_at);
  CREATE INDEX participation_member ON participation (member_id, status);
`
