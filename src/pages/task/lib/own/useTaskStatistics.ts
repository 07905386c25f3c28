/** What the member's tasks came to, in all and in one period. */
import { reactive, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { taskApi, type TaskAnalytics, type TaskStats } from '@/api/modules/task'
import { getAccessToken } from '@/utils/auth'
import { figureIn, toldIn, type Foreign } from '@/utils/fields'
import { CHINESE, getLocale, sayIfKnown } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { inTime } from '@/utils/within'

export const PERIODS = {
  week: 'taskStatisticsPage.periodWeek',
  month: 'taskStatisticsPage.periodMonth',
  year: 'taskStatisticsPage.periodYear',
} as const
export type Period = keyof typeof PERIODS

/** The server writes Chinese. */
export const incomeName = ({ type, name }: { type: string; name: string }) =>
  (getLocale() === CHINESE && name) || sayIfKnown(`taskStatisticsPage.income_${type}`, name)

/** A figure that the server doesn't tell is missing here, too. */
export function figuresOf(answer: TaskStats | undefined) {
  const stats: Foreign<TaskStats> = bodyOf(answer)
  return {
    totalTasks: figureIn(stats, 'total_tasks', 'totalTasks'),
    completedTasks: figureIn(stats, 'completed_tasks', 'completedTasks', 'user_completed_tasks'),
    pendingTasks: figureIn(stats, 'pending_tasks', 'pendingTasks'),
    earnedPoints: toldIn(stats, 'earned_points', 'earnedPoints', 'user_earned_points', 'total_earnings', 'total_earned'),
  }
}

export function useTaskStatistics() {
  const period = ref<Period>('week')
  const loading = ref(false)
  const isReady = ref(false)
  /** One of the two answers did not come. */
  const hasGaps = ref(false)
  /** Nothing until the server has counted. */
  const summary = reactive<Partial<ReturnType<typeof figuresOf>>>({})
  const analytics = reactive({
    /** Nothing until the server has told them: an empty list says that there was none. */
    categoryStats: undefined as TaskAnalytics['category_stats'] | undefined,
    pointsStats: undefined as TaskAnalytics['points_stats'] | undefined,
    details: {} as Partial<TaskAnalytics['details']>,
    leaderboard: undefined as TaskAnalytics['leaderboard'] | undefined,
  })
  let shownPeriod = period.value
  let loads = 0

  async function load(next: Period = period.value): Promise<void> {
    period.value = next
    if (!getAccessToken()) return
    const current = ++loads
    loading.value = true
    const [figures, report] = await Promise.allSettled([
      inTime(taskApi.getUserTaskStats()),
      inTime(taskApi.getTaskAnalytics({ period: next })),
    ])
    // A period chosen meanwhile has its own answer on the way.
    if (current !== loads) return
    if (figures.status === 'fulfilled' && figures.value) Object.assign(summary, figuresOf(figures.value))
    if (report.status === 'fulfilled' && report.value) {
      const answer: Foreign<TaskAnalytics> = bodyOf(report.value)
      Object.assign(analytics, {
        categoryStats: answer.category_stats ?? answer.categoryStats,
        pointsStats: answer.points_stats ?? answer.pointsStats,
        details: answer.details ?? {},
        leaderboard: answer.leaderboard,
      })
      shownPeriod = next
    }
    for (const answer of [figures, report]) {
      if (answer.status === 'rejected') logger.warn('加载统计数据失败:', answer.reason)
    }
    // Figures must not stand under the name of a period that did not load.
    period.value = shownPeriod
    const failures = [figures, report].filter(({ status }) => status === 'rejected').length
    isReady.value ||= failures < 2
    hasGaps.value = failures > 0
    loading.value = false
  }

  return { period, loading, isReady, hasGaps, summary, analytics, load }
}
