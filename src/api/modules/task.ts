import { isRefused } from '@/api/codes'
import { TASK_REFUSED } from '@/api/codes/task'
import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { h5webPost } from '@/api/web-api'
import { t } from '@/utils/i18n'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { TopicRecord } from './content'

/** A published task; the second half tells how far the member who asks is with it. */
export interface TaskRecord {
  id: number
  title: string
  description?: string
  task_type?: string
  task_type_code?: string
  task_period?: string
  reward_integral?: number
  reward_amount?: number
  brand_id?: number
  brand_name?: string
  brand_logo?: string
  merchant_id?: number
  homepage_id?: number
  merchant_task_id?: number
  platform_task_id?: number
  start_time?: string
  end_time?: string
  min_user_level?: number
  taken_count?: number
  verify_mode?: string
  auto_verify_enabled?: Flag
  auto_verify_type?: string
  task_config?: TaskConfig | string
  requirements?: TaskConfig | string
  complete_rule?: { target?: number; action_type?: string } | string
  target_url?: string
  target_route?: string
  target_route_type?: string

  target?: number
  current?: number
  participate_status?: string
  user_task_status?: number
  user_task_record_id?: number
  record_id?: number
  task_locked?: Flag
  lock_reason?: string
  can_review?: Flag
  has_reviewed?: Flag
  /** Of the shop that the member works for: it is for guests. `waiting_work` tells those who decide how much came in. */
  is_own?: Flag
  waiting_work?: number
  /** Until then a place is kept for who has joined. */
  place_until?: string
  // Only in some answers, or the same under other names
  reward_cash?: unknown
  status?: unknown
  task_status?: unknown
  deadline?: unknown
  user_has_task?: boolean
  can_participate?: boolean
  reward?: unknown
  current_progress?: unknown
  source?: unknown
  task_source?: unknown
  unified_id?: unknown
  type?: unknown
  image?: unknown
  cover_image?: unknown
  brand?: unknown
  name?: unknown
  points?: unknown
  points_reward?: unknown
  integral_reward?: unknown
  integral?: unknown
  integral_price?: unknown
  price?: unknown
  participant_count?: unknown
  /** Where `participants_days` stands beside it, of so many last days alone. */
  participants?: unknown
  participants_days?: number
  category_code?: unknown
  desc?: unknown
  completed?: unknown
  target_path?: unknown
  page_path?: unknown
  reward_points?: unknown
  cover?: unknown
  total_count?: unknown
  status_key?: unknown
  status_text?: unknown
  status_num?: unknown
  is_done?: unknown
  done?: unknown
  audit_cycle?: unknown
  banner?: unknown
  category?: unknown
  completed_count?: unknown
  difficulty?: unknown
  expire_time?: unknown
  finished_count?: unknown
  label_list?: unknown
  merchant?: unknown
  merchant_name?: unknown
  notes?: unknown
  progress?: unknown
  review_time?: unknown
  rules?: unknown
  tags?: unknown
  target_progress?: unknown
  task_id?: unknown
  task_title?: unknown
  total?: unknown
  verify_assets?: unknown
  action_type?: unknown
  brand_initial?: unknown
  brand_logo_url?: unknown
  claimed_count?: unknown
  config?: unknown
  created_at?: unknown
  homepageId?: unknown
  is_hot?: unknown
  is_new?: unknown
  is_recommend?: unknown
  is_recommended?: unknown
  joined_count?: unknown
  logo?: unknown
  logo_url?: unknown
  marketing_badge?: unknown
  target_id?: unknown
  target_type?: unknown
  taskTypeCode?: unknown
  is_completed?: unknown
  is_claimed?: unknown
  is_expired?: unknown
  claimed?: unknown
  total_quota?: unknown
  remaining_quota?: unknown
  /** So long a place waits for the work. */
  place_hours?: unknown
  limit?: unknown
  completed_at?: unknown
  time_limit?: unknown
  icon?: unknown
  join_count?: unknown
  completion_rate?: unknown
  brandName?: unknown
  reward_unit?: unknown
  steps?: unknown
  reject_reason?: unknown
  waiting_note?: unknown
  approval_note?: unknown
  is_spend_only?: unknown
  current_step?: unknown
  type_name?: unknown
  extra_reward?: unknown
  estimated_time?: unknown
}

/** Where a task leads and how the server checks it. */
export interface TaskConfig {
  type?: string
  action_type?: string
  verify_mode?: string
  target_route?: string
  target_url?: string
  complete_rule?: { target?: number; action_type?: string } | string
  ad_unit_id?: string
  app_ad_unit_id?: string
  [setting: string]: unknown
}

/** A member's participation in a task, with what lists show of the task itself. */
export interface TaskParticipationRecord extends Partial<Omit<TaskRecord, 'id'>> {
  id: number
  task_id: number
  /** The tab of "my tasks" that holds it; the number is in `user_task_status`. */
  status: string
  status_text?: string
  created_at?: string
  completed_at?: string
  reject_reason?: string
}

/** Business codes after which no claim for a record can succeed: no such task, already completed, expired. */
export const TASK_CLAIM_FINAL_CODES: number[] = [TASK_REFUSED.missing, TASK_REFUSED.rewardClaimed, TASK_REFUSED.over]

export interface TaskQuery extends PageQuery {
  page_size?: number
  brand_id?: Id
  task_period?: string
  type?: string
  status?: string | number
  sort?: string
  [filter: string]: unknown
}

export interface TaskVerification {
  verified: boolean
  message?: string
  reward_integral?: number
  reward_amount?: number
  progress?: number
  target?: number
}

export interface TaskComment {
  id: number
  user_nickname: string
  user_avatar?: string
  content: string
  score_difficulty: number
  score_like: number
  score_reward: number
  images?: string[]
  liked?: Flag
  like_count?: number
  view_count?: number
  created_at: string
  // Only in some answers, or the same under other names
  avatar?: unknown
}

export interface TaskStats {
  total_tasks: number
  completed_tasks: number
  pending_tasks: number
  earned_points: number
  completed_today?: number
  today_earnings?: number
  available_points?: number
  // Only in some answers, or the same under other names
  available_integral?: unknown
  today_integral?: unknown
  today_earned?: unknown
  user_earned_points?: unknown
  total_earnings?: unknown
  total_earned?: unknown
  today_completed?: unknown
  user_completed_tasks?: unknown
  estimated_value?: unknown
  totalTasks?: unknown
  completedTasks?: unknown
  pendingTasks?: unknown
  earnedPoints?: unknown
}

export interface TaskCategory {
  id?: number
  code: string
  name: string
  description?: string
  task_count?: number
  avg_reward?: number
}

/** What the member did in a period, and who earned the most in it. */
export interface TaskAnalytics {
  category_stats: { id: number; code: string; name: string; count: number; percentage: number }[]
  points_stats: { type: string; name: string; value: number }[]
  details: { todayCompleted: number; weekCompleted: number; monthCompleted: number; avgCompletionTime: string }
  leaderboard: { id: number; nickname: string; avatar?: string; points?: number; earned_points?: number }[]
  // Only in some answers, or the same under other names
  categoryStats?: unknown
  pointsStats?: unknown
}

/** `stats` counts the member's records by status word. */
export interface MyTasks extends PagedList<TaskParticipationRecord> {
  stats?: Record<string, number>
}

export interface SurveyQuestion {
  id?: number
  type: string
  required?: Flag
  title: string
  /** The question in a form that names it so. */
  text?: string
  options?: string[]
  placeholder?: string
}
export interface SurveyRecord {
  id: number
  title?: string
  description?: string
  /** Gold eggs for answering it. */
  reward?: number
  questions: SurveyQuestion[]
  is_submitted?: boolean
}

/** What the page that proves a task shows beside the task itself. */
export type VerifyAssets = {
  title: string
  reward_integral: number
  merchant_id: number
  merchant_task_id: number
  qr_image?: string
  auth_platform?: string
  task_config?: TaskConfig | string
  requirements?: TaskConfig | string
}

/** How the check of a submission went. */
export interface TaskReviewStatus {
  record_id: number
  task_id: number
  user_task_status: number
  reject_reason?: string
  audit_time?: string
  submit_time?: string
}

/** What one member did with one task. */
export interface TaskActivityRecord {
  id: number
  type?: string
  user?: { id?: number; nickname?: string; avatar?: string }
  nickname?: string
  user_id?: number
  time?: string
  created_at?: string
  task?: { id?: number; title?: string; description?: string }
  task_id?: number
  task_title?: string
  desc?: string
  likes?: number
  comments?: number
  is_liked?: Flag
  reward?: number
  reward_integral?: number
}

/** A task, or a member by what they did, on one of the ranking's boards. */
export interface TaskRankingEntry {
  id: number | string
  /** Only tasks have a title. */
  title?: string
  nickname?: string
  name?: string
  avatar?: string
  user?: unknown
  /** The task's own. */
  image?: string
  type?: string
  participants?: number
  /** Of how many last days they are; without it of all. */
  participants_days?: number
  completed_tasks?: number
  earned_points?: number
  completion_rate?: number
  reward_integral?: number
  reward?: number
  reward_unit?: string
  points?: number
  efficiency_rate?: number | string
  avg_completion_time?: string
  score?: number
  total_reward?: number
}

export interface RankedMember {
  id: number
  nickname: string
  avatar?: string
  count: number
  points: number
  me?: boolean
}
/** What "week", "month" and "total" answer: the first three apart. */
export interface TaskRankingBoard {
  top3: RankedMember[]
  list: RankedMember[]
  myRank: number
  my_entry?: RankedMember | null
}

const claims = new Map<string, Promise<{ reward_integral?: number }>>()
const finalFailures = new Map<string, unknown>()

/** Two taps, or two screens, cost one request; a record that can never be paid costs none after the first refusal. */
function claimReward(
  recordId: Id,
  { showLoading }: { showLoading?: boolean } = {},
): Promise<{ reward_integral?: number; integral?: number; points?: number }> {
  const id = String(recordId ?? '').trim()
  if (!id || id === '0')
    return Promise.reject(
      Object.assign(new Error(t('request.noTaskRecord')), { statusCode: TASK_REFUSED.missing, bizCode: TASK_REFUSED.missing }),
    )
  if (finalFailures.has(id)) return Promise.reject(finalFailures.get(id))
  if (!claims.has(id))
    claims.set(
      id,
      sendClaim(id, showLoading).finally(() => claims.delete(id)),
    )
  return claims.get(id)!
}

async function sendClaim(id: string, showLoading?: boolean): Promise<{ reward_integral?: number; integral?: number; points?: number }> {
  try {
    return await requestClient.request({
      url: encodePath`/unified/records/${id}/claim-reward`,
      method: 'POST',
      silentBizError: true,
      showLoading,
    })
  } catch (error) {
    if (isRefused(error, ...TASK_CLAIM_FINAL_CODES)) finalFailures.set(id, error)
    throw error
  }
}

/** Tells the brand's web pages how long the member stayed there. */
async function manualVerifyTask(brandId: Id, taskId: Id, pageDuration = 0): Promise<TaskVerification> {
  const path = encodePath`/h5web/api/brand/${brandId}/tasks/${taskId}/manual-verify`
  try {
    return await h5webPost(path, { page_duration: pageDuration }, t('request.checkFailed'))
  } catch (error) {
    throw error instanceof Error ? error : new Error((error as { errMsg?: string }).errMsg || t('request.networkFailed'))
  }
}

/** Tasks: finding them, joining, proving, being paid. */
export const taskApi = {
  /** `open_total` leaves out those that are over, which stand last. */
  getTaskList: (query?: TaskQuery) => requestClient.get<PagedList<TaskRecord> & { open_total?: number }>('/tasks', query),
  /** Nothing here is cached, so asking for a fresh answer changes nothing. */
  // eslint-disable-next-line @typescript-eslint/no-unused-vars
  getTaskDetail: (taskId: Id, fresh = false) => requestClient.get<TaskRecord>(encodePath`/tasks/detail/${taskId}`),
  getUnifiedTasks: (query?: TaskQuery) => requestClient.get<PagedList<TaskRecord>>('/unified/tasks', query),
  getTaskCategories: () => requestClient.get<TaskCategory[]>('/tasks/categories'),
  getBanners: () => requestClient.get<{ id: number; image: string; url?: string }[]>('/tasks/banners'),
  getTopics: (query?: TaskQuery) => requestClient.get<PagedList<TopicRecord>>('/topics', query),
  getRecommendedTasks: (query?: TaskQuery) => requestClient.get<PagedList<TaskRecord>>('/tasks/recommended', query),
  getHotTasks: (query?: TaskQuery) => requestClient.get<PagedList<TaskRecord>>('/tasks/hot', query),
  getExchangeTasks: (query?: TaskQuery) => requestClient.get<PagedList<TaskRecord>>('/task-exchange/scene-tasks', query),
  getTaskActivities: (query?: TaskQuery) => requestClient.get<PagedList<TaskActivityRecord>>('/tasks/activities', query),
  getTaskRankings: (query?: TaskQuery) => requestClient.get<PagedList<TaskRankingEntry> | TaskRankingBoard>('/task/ranking', query),

  // Taking part
  applyTask: (body: { task_id: Id }) => requestClient.post<Done>('/tasks/apply', body),
  claimTask: (taskId: Id) => requestClient.post<Done>(encodePath`/tasks/${taskId}/claim`),
  submitTask: (taskId: Id, body: object) => requestClient.post<Done>(encodePath`/tasks/${taskId}/submit`, body),
  appealTask: (body: { task_id: Id; record_id: Id; reason: string; images: string[] }) => requestClient.post<Done>('/task/appeal', body),
  setTaskReminder: (taskId: Id, reminderTime: string) =>
    requestClient.post<Done>(encodePath`/tasks/${taskId}/reminder`, { reminder_time: reminderTime }),
  getSurveys: (query?: PageQuery & { page_size?: number }) =>
    requestClient.get<PagedList<Omit<SurveyRecord, 'questions'>>>('/surveys', query),
  getSurveyDetail: (surveyId: Id) => requestClient.get<SurveyRecord>(encodePath`/survey/${surveyId}`),
  submitSurvey: (surveyId: Id, body: object) => requestClient.post<{ reward?: number }>(encodePath`/survey/${surveyId}/submit`, body),

  // Proof and reward
  getVerifyAssets: (taskId: Id) => requestClient.get<VerifyAssets>(encodePath`/tasks/${taskId}/verify-assets`),
  /** `silentFail`: nobody has asked for the check. */
  verifyTask: (taskId: Id, body: object, silentFail = false) =>
    requestClient.request<TaskVerification>({ url: encodePath`/tasks/${taskId}/verify`, method: 'POST', data: body, silentFail }),
  /** Asked by the app itself: what it brings comes as news. */
  verifyStay: (taskId: Id) =>
    requestClient.request<TaskVerification>({
      url: encodePath`/tasks/${taskId}/verify`,
      method: 'POST',
      data: { verify_mode: 'browse_auto', scroll_percent: 100, by_itself: 1 },
      showLoading: false,
      silentFail: true,
    }),
  /** On the way to the page: nobody waits for it or hears of it. */
  browseReport: (taskId: Id, body: { page_url?: string }) =>
    requestClient.request<Done>({
      url: encodePath`/tasks/${taskId}/browse-report`,
      method: 'POST',
      data: body,
      showLoading: false,
      silentFail: true,
    }),
  submitProof: (taskId: Id, body: object) => requestClient.post<Partial<TaskVerification>>(encodePath`/tasks/${taskId}/proof`, body),
  recordTaskShare: (taskId: Id, body: { platform?: string }) => requestClient.post<Done>(encodePath`/tasks/${taskId}/share-record`, body),
  manualVerifyTask,
  claimReward,

  // Comments
  getTaskComments: (taskId: Id, query?: PageQuery) =>
    requestClient.get<PagedList<TaskComment>>(encodePath`/tasks/${taskId}/comments`, query),
  addTaskComment: (taskId: Id, body: object) => requestClient.post<Done>(encodePath`/tasks/${taskId}/comments`, body),
  likeTaskComment: (taskId: Id, commentId: Id) =>
    requestClient.post<{ liked: boolean; like_count: number }>(encodePath`/tasks/${taskId}/comments/${commentId}/like`),
  getTaskCommentPermission: (taskId: Id) =>
    requestClient.get<{ can_comment: boolean; reason?: string }>(encodePath`/tasks/${taskId}/comment-permission`),

  // The member's own tasks
  getMyTasks: (query?: TaskQuery) => requestClient.get<MyTasks>('/user/tasks', query),
  getUserTasks: (query?: TaskQuery) => requestClient.get<MyTasks>('/user/tasks', query),
  getUserTaskStats: async () => {
    const answer = await requestClient.get<TaskStats & { stats?: TaskStats }>('/user/tasks/stats')
    return answer?.stats ?? answer
  },
  getRecentCompletedTasks: (query?: TaskQuery) =>
    requestClient.get<{ list: { id: number; title: string; completed_at: string; reward: number; reward_unit?: string }[] }>(
      '/user/tasks/recent-completed',
      query,
    ),
  getTaskSubmissions: (query?: TaskQuery) => requestClient.get('/task/submissions', query),
  getTaskReviewStatus: (recordId: Id) => requestClient.get<TaskReviewStatus>(encodePath`/task-records/${recordId}/audit-status`),
  getTaskAnalytics: (query?: { period?: string }) => requestClient.get<TaskAnalytics>('/analytics/task-completion', query),
}
