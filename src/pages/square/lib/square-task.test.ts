/*
 * Checks the status word and the period of a task, the status against a fixed `now`.
 */
import { expect, it } from 'vitest'
import { parseServerTime } from '@/utils/server-time'
import './texts-finds'
import { taskPeriod, taskStatus } from './square-task'
import { unbroken } from '@tests/unbroken'

const now = parseServerTime('2025-03-10 12:00:00')!
const NEVER = '0000-00-00 00:00:00'

// One second past the end outweighs status 4. An end of zeros, or one that cannot be read, leaves
// the word to the status.
it.each([
  [{ status: 4, end_time: '2025-03-10 11:59:59' }, 'Ended'],
  [{ status: 4, end_time: NEVER }, 'Paused'],
  [{ status: 3, end_time: 'soon' }, 'Progress'],
  [{}, 'Available'],
])('says that %j is %s', (task, status) => expect(taskStatus(task, now).text).toBe(`squareTaskDetailPage.status${status}`))

// With one day known, the dash stays on the open side.
it.each([
  [{ start_time: '2025-03-01 10:00:00' }, unbroken('2025 年 3 月 1 日 -')],
  [{ start_time: NEVER, end_time: '2025-03-09 10:00:00' }, unbroken('- 2025 年 3 月 9 日')],
  [{ start_time: '2025-03-01 10:00:00', end_time: '2025-03-09 10:00:00' }, unbroken('2025 年 3 月 1 日 - 2025 年 3 月 9 日')],
  [{ start_time: '', end_time: NEVER }, '长期有效'],
])('reads the period of %j as %s', (task, period) => expect(taskPeriod(task)).toBe(period))
