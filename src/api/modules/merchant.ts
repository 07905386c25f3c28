import type { Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** What a member says about a merchant. The merchant centre reads the same under other names. */
export interface MerchantReview {
  id: number
  user_name?: string
  user?: { nickname?: string; avatar?: string }
  /** 0 to 5. */
  score?: number
  rating?: number
  content?: string
  comment?: string
  images?: string[]
  tags?: string[]
  reply?: string
  created_at?: string
}

/** `rate_distribution` says which part of all gave 1 to 5, in percent. */
export interface MerchantRating {
  avg_score?: number | string
  rate_distribution?: Record<string, number>
}

/** What a member handed in for a task: 0 waits for the merchant, 1 was accepted, 2 was not. */
export interface TaskApplication {
  id: number
  status: number
  user_id: number
  user_nickname: string
  user_avatar: string
  user_level: number
  task_id: number
  task_title: string
  task_type: string
  task_description: string
  reward_amount: number
  created_at: string
  submission_content: string
  images: string[]
  links: string[]
  appeal_reason: string
  appeal_images: string[]
  reviewed_at: string
  reviewer_name: string
  review_notes: string
}

/** What else the member did for this merchant. */
export interface ApplicationHistory {
  total_participations: number
  /** Percent. */
  approval_rate: number
  last_participation: string
}

export interface ReviewCounts {
  pending: number
  approved: number
  rejected: number
  today?: number
}

/** The same answer tells how guests rate the merchant; `rating_distribution` counts who gave 1 to 5 stars. */
export interface ReviewStats extends ReviewCounts {
  /** Whose figures these are: the caller's own. */
  brand_id?: number
  average_rating: number
  total_count: number
  rating_distribution: Record<string, number>
}

export interface AuditItem {
  id: number
  type: 'product' | 'coupon' | 'task' | 'activity'
  typeName: string
  title: string
  content: string
  images?: string[]
  user_name: string
  submit_time: string
}

export interface MerchantTask {
  id: number
  title: string
  task_type: string
  reward_amount?: number
  /** Places, and how many of them are taken. */
  target_count: number
  taken_count: number
  pending_count: number
  approved_count: number
  status: 'active' | 'paused' | 'scheduled' | 'ended'
  start_time: string
  end_time: string
}

type Metric = 'tasks' | 'applications' | 'approval' | 'rewards'
export interface MerchantTaskStatistics {
  core_metrics: { total_tasks: number; total_applications: number; approval_rate: number; total_rewards: number } & Record<
    `${Metric}_trend`,
    string
  > &
    Record<`${Metric}_change`, number>
  type_distribution: {
    name: string
    color: string
    count: number
    applications: number
    approvals?: number
    rewards?: number
    percent: number
  }[]
  top_tasks: { id: number; title: string; task_type: string; applications: number; approvals: number; rewards: number }[]
  user_analysis: { active_users: number; new_users: number; repeat_rate: number; avg_participations: number }
}

/** What a company tells about itself to join. Only who applied gets it back, with the ID number masked. */
export interface CompanyForm {
  company_name: string
  credit_code: string
  /** 1 to 6; empty until one is chosen. */
  company_type: number | ''
  company_type_name: string
  registered_capital: string
  establishment_date: string
  business_start_date: string
  business_end_date: string
  registered_address: string
  business_scope: string
  legal_person_name: string
  legal_person_id: string
  id_card_front: string
  id_card_back: string
  contact_person: string
  contact_phone: string
  contact_email: string
  backup_phone: string
  company_website: string
}

/** Empty for members without a brand who have not begun to apply either. */
export interface MerchantInfo extends Partial<CompanyForm> {
  id?: number
  brand_id?: number
  name?: string
  logo?: string
  level_name?: string
  level_info?: { level: number; name: string; level_name?: string }
  rating?: number
  sales?: number
  address?: string
  phone?: string
  businessHours?: string
  parking?: string
  reviewCount?: number
  /** What guests say most often. */
  reviewTags?: { name: string; count: number }[]
  isOpen?: boolean
  latitude?: number
  longitude?: number
  /** Nobody has said exactly where it is. */
  isGuess?: boolean
}

/** How an application stands: 0 is being looked at, 1 was accepted, 2 was not. Without the status nothing was sent in. */
export interface MerchantApplication {
  application_status?: number
  created_at?: string
  company_name?: string
  legal_person?: string
  contact_phone?: string
  audit_notes?: string
}

export interface MerchantPaper {
  id?: string
  name: string
  desc?: string
  required?: boolean
  image?: string
}

/** What it takes to join, and how far the member is with it. */
export interface MerchantRequirements {
  papers: MerchantPaper[]
  has_company: boolean
  has_papers: boolean
  province: string
  city: string
  district: string
  /** The region of the city where the member is. */
  home?: { province: string; city: string }
}

export interface MerchantDashboard {
  today_orders: number
  /** In yuan. */
  today_revenue: number
  /** Many shops sell for gold eggs alone. */
  today_eggs: number
  today_visitors: number
  month_orders: number
  month_revenue: number
  month_eggs: number
  month_products: number
  /** Since the shop opened. */
  total_orders: number
  total_revenue: number
  task_count: number
  /** Those that tell guests their address and phone. */
  reachable_stores?: number
  /**
   * Of kind "parcels", "work" or "reviews", with the time of the oldest; of the queue and bookings also with its store and day.
   * "closing" has the day on which the shop goes with its owner's account.
   * What is done at the counter names the brand: the owner may work for others too.
   */
  waiting: {
    kind: string
    count: number
    /** Empty for a shop that closes, stores that have paused, and top-ups that lack eggs. */ since: string
    brand_id?: number
    store_id?: number
    day?: string
  }[]
}

/** A task on which something waits for the merchant. */
export interface PendingTask {
  id: number
  title: string
  description?: string
  status?: number | string
}
export interface LowStockProduct {
  id: number
  name: string
  stock?: number
}

/** Brands rise by the number of members who follow them. */
export interface MerchantGrowth {
  level: number
  level_name: string
  fans: number
  /** How many the next level takes; 0 on the highest. */
  next_fans?: number
  rating: number
  task_count: number
}

export interface MerchantFinance {
  month_revenue: number
  month_eggs?: number
  month_orders: number
  today_revenue: number
  today_eggs: number
  to_send?: number
  /** The owner's alone. */
  eggs?: number
  /** Set aside for tasks that run, and not earned by anybody yet. */
  eggs_in_tasks?: number
}

/** A product of the merchant's own catalogue. Prices are in yuan, but `points_price` in gold eggs. */
export interface MerchantProduct {
  id: number
  name: string
  /** The name of an icon, for a product without a picture. */
  icon?: string
  category_id: number
  category_name: string
  description: string
  points_price: number
  market_price: number
  price: number
  /** What members pay beside the eggs. */
  cash_price?: number
  /** What members see. */
  image?: string
  stock: number
  /** From how few pieces on the merchant is warned. */
  low_stock_alert: number
  sales: number
  sales_count: number
  /** 0 for no limit. */
  limit_per_person: number
  /** 1 on the shelf, 0 off it. */
  status: number
  is_recommend: number
  sort_order: number
  images: string[]
}

/** All products, whatever part of them the list shows. */
export interface StockFigures {
  total: number
  low_stock: number
  out_of_stock: number
  /** In yuan. */
  total_value: number
}

export interface ProductCategory {
  id: number
  name: string
  icon?: string
  count?: number
  // Only in some answers, or the same under other names
  category_id?: unknown
  category_name?: unknown
  product_type?: unknown
  product_count?: unknown
  physical_count?: unknown
  benefit_count?: unknown
  children?: unknown
}

/** An order that the shop sends, or has sent. */
export interface DeliverOrder {
  id: number
  order_no: string
  created_at: string
  products: { name: string; spec: string; quantity: number; image?: string }[]
  receiver_name: string
  receiver_phone: string
  receiver_address: string
  /** Gold eggs, and beside them money in yuan. */
  total_points?: number
  total_amount: number | string
  /** What the buyer asks for, and what the shop noted when it sent it. */
  buyer_remark?: string
  remark?: string
  /** Goes out for goods that came back. */
  is_exchange?: boolean
  /** In the list of what came back: numbers of `api/codes`, and the buyer's own words. */
  after_sale?: { service: number; reason: number; status: number; description: string }
  state?: 'pending' | 'shipped' | 'completed' | 'refunding' | 'refunded'
  is_sent?: boolean
  logistics_name?: string
  tracking_no?: string
}

/** What waits, what was sent today and this month, what is on its way back, and whatever the shop ever had. */
export type DeliveryCounts = Record<'pending' | 'today' | 'total' | 'returns' | 'all', number>

/** How the shop does today, this week or this month. */
export interface ShopFigures {
  views: number
  visitors: number
  orders: number
  /** Percent. */
  conversionRate: number
  /** In yuan, and beside it gold eggs. */
  revenue: number
  eggs: number
  avgOrder: number
  /** Since the same stretch of the time before, in percent. */
  changes: Record<'revenue' | 'orders' | 'visitors', number>
  /** The last seven days, today last. */
  days: { label: string; orders: number }[]
  top_products: { name: string; sales: number }[]
}

type Trend = 'up' | 'down' | 'flat'
/** What it is, how it moved since the time before, and by how many percent. */
type Moving<Name extends string> = Record<`${Name}_trend`, Trend> & Record<`${Name}_change`, number>

export interface ShopDashboard {
  core_metrics: Record<'total_revenue' | 'total_eggs' | 'total_orders' | 'active_users' | 'conversion_rate', number> &
    Moving<'revenue' | 'orders' | 'users' | 'conversion'>
  task_metrics: Record<'completion_rate' | 'avg_reward' | 'user_engagement' | 'roi', number>
  top_products: { id: number; name: string; sales: number; amount?: number; eggs?: number }[]
  user_levels: { name: string; count: number }[]
  user_activity: Record<'high' | 'medium' | 'low', number>
  revenue_data: Record<'today' | 'week' | 'month', number> & Moving<'today' | 'week' | 'month'>
  revenue_sources: { name: string; amount: number }[]
}

export interface ShopEvent {
  timestamp: number
  event_name: string
  user_id?: string
  properties?: { page_name?: string }
}

/** What guests do around the shop's goods. Times are in milliseconds. */
export interface ShopEvents {
  overview: Partial<Record<'todayEvents' | 'totalEvents' | 'sessionDuration', number>>
  events: { name: string; count: number }[]
  pages: { name: string; views: number; avgStayTime: number }[]
  recent: ShopEvent[]
}

export interface DailyTodo {
  id: number
  title: string
  description: string
  priority: string
  completed: boolean
  type: string
  audit_type?: string
}

export interface ProductStats extends Record<'total' | 'onSale' | 'offShelve' | 'lowStock', number> {
  brand_id?: number
  /** What guests pay in gold eggs goes to the platform, and the shop posts what they take. */
  takes_eggs_back?: boolean
}

export interface DailyReport {
  metrics: Record<
    `${'sales' | 'order' | 'user' | 'integral'}_trend` | 'total_sales' | 'order_count' | 'paid_users' | 'integral_used',
    number
  >
  todos: DailyTodo[]
  product_ranking: { id: number; name: string; sales: number; amount: number; eggs?: number; trend: number }[]
  sales_trend_data: { label: string; value: number }[]
  /** What was paid back later is missing on the day of the payment. */
  takes_off_refunds?: boolean
  /** Whether and when the report comes as a message. */
  settings: { auto_push: boolean; push_time: string }
}

/** Empty for those without a brand. */
export interface BrandCertificate {
  brand_id?: number
  name?: string
  validDate?: string
  certNo?: string
  certDate?: string
  type?: string
  level?: string
  fans?: number
}

/** Who waits at the doors of the shop's stores. */
export interface ShopQueue {
  list: { id: number; queue_no: string; party_size: number; store_name: string; status_text: string; waits: number }[]
}

/** What both the merchant pages and the workbench call. */
const shared = {
  // The merchant
  applyMerchant: (body: object) => requestClient.post<{ message: string }>('/merchant/apply', body),
  resubmitMerchantApply: (body: object) => requestClient.post<{ message: string }>('/merchant/apply/resubmit', body),
  getMerchantApplyStatus: () => requestClient.request<MerchantApplication>({ url: '/merchant/apply/status' }),
  getMerchantAgreement: () =>
    requestClient.get<{ content?: string; company_name?: string; legal_person_name?: string; ip?: string }>('/merchant/apply/agreement'),
  getMerchantRequirements: (query?: object) => requestClient.get<MerchantRequirements>('/merchant/apply/requirements', query),
  getMerchantInfo: () => requestClient.request<MerchantInfo>({ url: '/merchant/info' }),
  getMerchantDashboard: () => requestClient.get<MerchantDashboard>('/merchant/dashboard'),
  getMerchantDetail: (merchantId: Id) => requestClient.get(encodePath`/merchants/${merchantId}`),
  getMerchantStats: (merchantId: Id) => requestClient.get(encodePath`/merchants/${merchantId}/stats`),
  getMerchantProducts: (merchantId: Id, query?: object) => requestClient.get(encodePath`/merchants/${merchantId}/products`, query),
  getMerchantGrowthInfo: () => requestClient.get<MerchantGrowth>('/merchant/growth/info'),
  getMerchantFinanceInfo: () => requestClient.get<MerchantFinance>('/merchant/finance/info'),
  getPendingTasks: () => requestClient.get<PendingTask[]>('/merchant/pending-tasks'),
  getLowStockProducts: () => requestClient.get<LowStockProduct[]>('/merchant/low-stock-products'),
  completeTodo: (body: object) => requestClient.post('/merchant/analytics/todo/complete', body),
  updateMerchantSettings: (body: Partial<DailyReport['settings']>) =>
    requestClient.post<DailyReport['settings']>('/merchant/analytics/settings', body),

  // Tasks, applications and audits
  getMerchantTasks: (query?: object) => requestClient.get<PagedList<MerchantTask>>('/merchant/tasks', query),
  createTask: (body: object) => requestClient.post<Partial<MerchantTask>>('/merchant/tasks', body),
  getTaskCategories: () => requestClient.get('/merchant/task-categories'),
  getMerchantTaskCategories: () => requestClient.get('/merchant/task-categories'),
  /**
   * The owner reads the balance, others of the shop only whether it is less than `total_budget`. `most_reason` says why a reward
   * can't be higher than `most_reward`, where that is worth knowing.
   */
  getTaskAgreement: (query?: { total_budget?: number }) =>
    requestClient.get<{ content: string; balance?: number; is_short?: boolean; most_reward?: number; most_reason?: string }>(
      '/merchant/task-agreement',
      query,
    ),
  getMerchantTaskStats: () => requestClient.get('/merchant/task-stats'),
  getTaskStatistics: (query?: object) => requestClient.get<MerchantTaskStatistics>('/merchant/task-statistics', query),
  exportTaskData: (body: object) => requestClient.post('/merchant/task-statistics/export', body),
  getTaskApplications: (query?: object) => requestClient.get<PagedList<TaskApplication>>('/merchant/task-applications', query),
  getApplicationDetail: (applicationId: Id) =>
    requestClient.get<{ application: TaskApplication; user_history: ApplicationHistory }>(
      encodePath`/merchant/task-applications/${applicationId}`,
    ),
  approveApplication: (applicationId: Id, notes = '') =>
    requestClient.post(encodePath`/merchant/task-applications/${applicationId}/approve`, { notes }),
  rejectApplication: (applicationId: Id, notes = '') =>
    requestClient.post(encodePath`/merchant/task-applications/${applicationId}/reject`, { notes }),
  getReviewStats: () => requestClient.get('/merchant/review-stats'),
  getMerchantReviewStats: () => requestClient.get<ReviewStats>('/merchant/review-stats'),
  getTaskAuditQueue: (query?: object) => requestClient.get('/merchant/tasks/audit-queue', query),
  auditTaskItem: (taskId: Id, body: object) => requestClient.post(encodePath`/merchant/tasks/${taskId}/audit`, body),
  batchAuditTasks: (body: object) => requestClient.post('/merchant/tasks/batch-audit', body),
  getTrialPendingList: (query?: object) => requestClient.get('/merchant/trial-applications/pending', query),
  auditTrialItem: (applicationId: Id, body: object) =>
    requestClient.post(encodePath`/merchant/trial-applications/${applicationId}/audit`, body),
  batchAuditTrials: (body: object) => requestClient.post('/merchant/trial-applications/batch-audit', body),
  getTrialReportPendingList: (query?: object) => requestClient.get('/merchant/trial-reports/pending', query),
  auditReportItem: (reportId: Id, body: object) => requestClient.post(encodePath`/merchant/trial-reports/${reportId}/audit`, body),
  batchAuditReports: (body: object) => requestClient.post('/merchant/trial-reports/batch-audit', body),
  getQuickAuditList: (query?: object) => requestClient.get('/merchant/quick-audit/list', query),
  getQuickAuditStats: () => requestClient.get('/merchant/quick-audit/stats'),
  batchApproveQuickAudit: (body: object) => requestClient.post('/merchant/quick-audit/batch-approve', body),
  batchRejectQuickAudit: (body: object) => requestClient.post('/merchant/quick-audit/batch-reject', body),

  // Products and stock
  getCurrentMerchantProducts: (query?: object) => requestClient.get<PagedList<MerchantProduct> & StockFigures>('/merchant/products', query),
  getProductCategories: () => requestClient.get<{ list: ProductCategory[] }>('/merchant/product-categories'),
  createProduct: (body: object) => requestClient.post<{ id: number }>('/merchant/products', body),
  getProductDetail: (productId: Id) => requestClient.get<MerchantProduct>(encodePath`/merchant/products/${productId}`),
  updateProduct: (productId: Id, body: object) => requestClient.put(encodePath`/merchant/products/${productId}`, body),
  updateProductStatus: (productId: Id, status: number) => requestClient.put(encodePath`/merchant/products/${productId}/status`, { status }),
  getProductStats: () => requestClient.get<ProductStats>('/merchant/product-stats'),
  getInventoryList: (query?: object) => requestClient.get('/merchant/inventory', query),
  getInventoryStats: () => requestClient.get('/merchant/inventory/stats'),
  adjustStock: (inventoryId: Id, body: object) => requestClient.post(encodePath`/merchant/inventory/${inventoryId}/adjust`, body),

  // Orders and delivery
  getOrderList: (query?: object) => requestClient.get('/merchant/orders', query),
  getOrderStats: () => requestClient.get('/merchant/orders/stats'),
  processOrder: (orderId: Id, body: object) => requestClient.post(encodePath`/merchant/orders/${orderId}/process`, body),
  shipOrder: (orderId: Id, body: object) => requestClient.post(encodePath`/merchant/orders/${orderId}/ship`, body),
  submitDelivery: (orderId: Id, body: object) => requestClient.post(encodePath`/merchant/orders/${orderId}/ship`, body),
  getDeliveryDetail: (orderId: Id) => requestClient.get(encodePath`/merchant/orders/${orderId}/delivery`),
  getLogisticsTrack: (orderId: Id) => requestClient.get(encodePath`/merchant/orders/${orderId}/logistics`),
  getLogisticsDetail: (logisticsId: Id) => requestClient.get(encodePath`/merchant/logistics/${logisticsId}`),
  getDeliverList: (query?: object) => requestClient.get<PagedList<DeliverOrder>>('/merchant/orders/deliver-list', query),
  getDeliveryStats: () => requestClient.get<DeliveryCounts>('/merchant/orders/delivery-stats'),
  submitDeliver: (body: object) => requestClient.post('/merchant/orders/deliver', body),
  batchDeliver: (body: object) => requestClient.post<{ count: number }>('/merchant/orders/batch-deliver', body),
  searchByBarcode: (barcode: string) => requestClient.get('/merchant/orders/search-by-barcode', { barcode }),

  // Figures
  /** A period asks how the shop does, a range what guests did there. */
  getAnalyticsDashboard: <Answer extends ShopDashboard | ShopEvents>(query?: object) =>
    requestClient.get<Answer>('/merchant/analytics/dashboard', query),
  exportAnalyticsData: (body: object) => requestClient.post('/merchant/analytics/export', body),
  getDailyReport: (query?: object) => requestClient.get<DailyReport>('/merchant/analytics/daily-report', query),
  exportDailyReport: (body: object) => requestClient.post('/merchant/analytics/daily-report/export', body),
}

/** The merchant centre: onboarding, tasks and audits, goods, stock, orders and figures. */
export const merchantApi = {
  ...shared,
  applySettlement: (body: object) => requestClient.post('/merchant/apply', body),
  getOnboardingGuide: (query?: object) => requestClient.get<MerchantRequirements>('/merchant/apply/requirements', query),
  getQualificationList: (query?: object) =>
    requestClient.get<{ enterprise?: MerchantPaper[]; brand?: MerchantPaper[]; extra?: string[] }>('/merchant/qualifications', query),
  submitQualification: (body: object) => requestClient.post<{ message: string }>('/merchant/qualifications', body),
  /** Whoever has no shop gets an empty record; the same below. */
  getBrandCert: (query?: object) => requestClient.request<BrandCertificate>({ url: '/merchant/brand-cert', data: query }),
  getFoodCategories: (query?: object) => requestClient.get<{ list?: ProductCategory[] }>('/merchant/product-categories', query),
  getFoodProducts: (query?: object) => requestClient.get<{ list?: MerchantProduct[] }>('/merchant/products', query),
  getQueueList: (query?: object) => requestClient.get<ShopQueue>('/merchant/queue/list', query),
  getQueueStats: (query?: object) =>
    requestClient.request<Partial<Record<'waiting' | 'called' | 'today' | 'brand_id', number>>>({
      url: '/merchant/queue/stats',
      data: query,
    }),
  callQueue: (queueId: Id) => requestClient.post(encodePath`/merchant/queue/${queueId}/call`),
  cancelQueue: (queueId: Id) => requestClient.post(encodePath`/merchant/queue/${queueId}/cancel`),
  finishQueue: (queueId: Id) => requestClient.post(encodePath`/merchant/queue/${queueId}/finish`),
  getMerchantReviews: (query?: PageQuery & { merchant_id?: Id; filter?: string }) =>
    requestClient.get<PagedList<MerchantReview> & { stats?: MerchantRating }>('/merchant/reviews', query),
  replyMerchantReview: (reviewId: Id, content: string) => requestClient.post(encodePath`/merchant/reviews/${reviewId}/reply`, { content }),
  getAuditList: (query?: object) => requestClient.get<{ list: AuditItem[] }>('/merchant/quick-audit/list', query),
  /** The page shows where they are missing. */
  getAuditStats: (query?: object) =>
    requestClient.request<ReviewCounts>({ url: '/merchant/quick-audit/stats', data: query, silentFail: true }),
  batchApproveAudit: (ids: Id[]) => requestClient.post('/merchant/quick-audit/batch-approve', { ids }),
  batchRejectAudit: (ids: Id[], reason: string) => requestClient.post('/merchant/quick-audit/batch-reject', { ids, reason }),
  getAnalytics: (query?: { span?: string }) => requestClient.get<ShopFigures>('/merchant/analytics/dashboard', query),
  publishTask: (body: object) => requestClient.post('/merchant/tasks', body),
  approveAudit: (applicationId: Id) => requestClient.post(encodePath`/merchant/task-applications/${applicationId}/approve`),
  rejectAudit: (applicationId: Id, reason: string) =>
    requestClient.post(encodePath`/merchant/task-applications/${applicationId}/reject`, { reason }),
}

/** The workbench's view of the same server family: it can also pause a task. */
export const merchantApiModule = Object.freeze({
  ...shared,
  pauseTask: (taskId: Id) => requestClient.post(encodePath`/merchant/tasks/${taskId}/pause`),
  resumeTask: (taskId: Id) => requestClient.post(encodePath`/merchant/tasks/${taskId}/resume`),
  getTaskStats: shared.getMerchantTaskStats,
  merchantApi,
})
