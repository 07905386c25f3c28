/** One ranking of tasks or of those who do them. */
import { bodyOf, extractList } from '@/api/helpers'
import { taskApi, type RankedMember, type TaskRankingBoard, type TaskRankingEntry } from '@/api/modules/task'
import { useListPage } from '@/composables/useListPage'
import { countIn, flagIn, numberOf, rowsOf } from '@/utils/fields'

const COLOURS = ['#4B3FE3', '#15A877', '#EA580C', '#7C3AED', '#0EA5E9', '#DB2777', '#F2A90C', '#0F766E']
/** Who has no picture keeps this colour on every board. */
export const avatarColourOf = (id: unknown) => COLOURS[Math.abs(Math.trunc(Number(id)) || 0) % COLOURS.length]!

/** Some answers keep the first three apart. */
const topIn = (answer: unknown) => (bodyOf(answer as object) as { top3?: Row[] }).top3
type Row = TaskRankingEntry & Partial<RankedMember>

export const placesIn = (answer: unknown): TaskRankingEntry[] =>
  [...rowsOf(topIn(answer)), ...rowsOf(extractList<Row>(answer))].map((row) => ({
    ...row,
    completed_tasks: row.completed_tasks ?? row.count,
  }))

const memberOf = (row: Row): RankedMember => ({
  ...row,
  nickname: row.nickname || row.name || '',
  count: countIn(row, 'count', 'completed_tasks'),
  points: countIn(row, 'points', 'earned_points'),
  me: flagIn(row, 'me'),
})
/** With the first three apart, whoever has parted them. */
export function boardIn(answer: unknown): TaskRankingBoard {
  const { myRank, my_entry } = bodyOf(answer as TaskRankingBoard)
  const [top, rows] = [topIn(answer), rowsOf(extractList<Row>(answer)).map(memberOf)]
  const parted = top ? { top3: rowsOf(top).map(memberOf), list: rows } : { top3: rows.slice(0, 3), list: rows.slice(3) }
  return { ...parted, myRank: numberOf(myRank), my_entry }
}

/** `readQuery` gives the choices in force. After a change call `change`: the old rows go at once. */
export function useTaskRanking(readQuery: () => { type: string; period?: string; task_type?: string }) {
  const { items, state, refresh, reset } = useListPage<TaskRankingEntry>(() => taskApi.getTaskRankings(readQuery()), {
    read: placesIn,
    hasMore: () => false,
    failure: '加载榜单失败:',
  })
  return { entries: items, state, retry: refresh, change: reset }
}
