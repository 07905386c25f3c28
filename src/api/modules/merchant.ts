import type { Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** What a member says about a merchant. The merchant centre reads the same under other names. */
export interface MerchantReview {
  id: number
  user_name?: string
  user?: { nickname?: string }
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

/** What both the merchant pages and the workbench call. */
const shared = {
  // The merchant
  applyMerchant: (body: object) => requestClient.post('/merchant/apply', body),
  resubmitMerchantApply: (body: object) => requestClient.post('/merchant/apply/resubmit', body),
  getMerchantApplyStatus: () => requestClient.get('/merchant/apply/status'),
  getMerchantAgreement: () => requestClient.get('/merchant/apply/agreement'),
  getMerchantRequirements: () => requestClient.get('/merchant/apply/requirements'),
  getMerchantInfo: () => requestClient.get('/merchant/info'),
  getMerchantDashboard: () => requestClient.get('/merchant/dashboard'),
  getMerchantDetail: (merchantId: Id) => requestClient.get(encodePath`/merchants/${merchantId}`),
  getMerchantStats: (merchantId: Id) => requestClient.get(encodePath`/merchants/${merchantId}/stats`),
  getMerchantProducts: (merchantId: Id, query?: object) => requestClient.get(encodePath`/merchants/${merchantId}/products`, query),
  getMerchantGrowthInfo: () => requestClient.get('/merchant/growth/info'),
  getMerchantFinanceInfo: () => requestClient.get('/merchant/finance/info'),
  getPendingTasks: () => requestClient.get('/merchant/pending-tasks'),
  getLowStockProducts: () => requestClient.get('/merchant/low-stock-products'),
  completeTodo: (body: object) => requestClient.post('/merchant/analytics/todo/complete', body),
  updateMerchantSettings: (body: object) => requestClient.post('/merchant/analytics/settings', body),

  // Tasks, applications and audits
  getMerchantTasks: (query?: object) => requestClient.get('/merchant/tasks', query),
  createTask: (body: object) => requestClient.post('/merchant/tasks', body),
  getTaskCategories: () => requestClient.get('/merchant/task-categories'),
  getMerchantTaskCategories: () => requestClient.get('/merchant/task-categories'),
  getTaskAgreement: () => requestClient.get('/merchant/task-agreement'),
  getMerchantTaskStats: () => requestClient.get('/merchant/task-stats'),
  getTaskStatistics: (query?: object) => requestClient.get('/merchant/task-statistics', query),
  exportTaskData: (body: object) => requestClient.post('/merchant/task-statistics/export', body),
  getTaskApplications: (query?: object) => requestClient.get('/merchant/task-applications', query),
  getApplicationDetail: (applicationId: Id) => requestClient.get(encodePath`/merchant/task-applications/${applicationId}`),
  approveApplication: (applicationId: Id, notes = '') =>
    requestClient.post(encodePath`/merchant/task-applications/${applicationId}/approve`, { notes }),
  rejectApplication: (applicationId: Id, notes = '') =>
    requestClient.post(encodePath`/merchant/task-applications/${applicationId}/reject`, { notes }),
  getReviewStats: () => requestClient.get('/merchant/review-stats'),
  getMerchantReviewStats: () => requestClient.get('/merchant/review-stats'),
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
  getCurrentMerchantProducts: (query?: object) => requestClient.get('/merchant/products', query),
  getProductCategories: () => requestClient.get('/merchant/product-categories'),
  createProduct: (body: object) => requestClient.post('/merchant/products', body),
  getProductDetail: (productId: Id) => requestClient.get(encodePath`/merchant/products/${productId}`),
  updateProduct: (productId: Id, body: object) => requestClient.put(encodePath`/merchant/products/${productId}`, body),
  updateProductStatus: (productId: Id, status: number) => requestClient.put(encodePath`/merchant/products/${productId}/status`, { status }),
  getProductStats: () => requestClient.get('/merchant/product-stats'),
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
  getDeliverList: (query?: object) => requestClient.get('/merchant/orders/deliver-list', query),
  getDeliveryStats: () => requestClient.get('/merchant/orders/delivery-stats'),
  submitDeliver: (body: object) => requestClient.post('/merchant/orders/deliver', body),
  batchDeliver: (body: object) => requestClient.post('/merchant/orders/batch-deliver', body),
  searchByBarcode: (barcode: string) => requestClient.get('/merchant/orders/search-by-barcode', { barcode }),

  // Figures
  getAnalyticsDashboard: (query?: object) => requestClient.get('/merchant/analytics/dashboard', query),
  exportAnalyticsData: (body: object) => requestClient.post('/merchant/analytics/export', body),
  getDailyReport: (query?: object) => requestClient.get('/merchant/analytics/daily-report', query),
  exportDailyReport: (body: object) => requestClient.post('/merchant/analytics/daily-report/export', body),
}

/** The merchant centre: onboarding, tasks and audits, goods, stock, orders and figures. */
export const merchantApi = {
  ...shared,
  applySettlement: (body: object) => requestClient.post('/merchant/apply', body),
  getOnboardingGuide: (query?: object) => requestClient.get('/merchant/apply/requirements', query),
  getQualificationList: (query?: object) => requestClient.get('/merchant/qualifications', query),
  submitQualification: (body: object) => requestClient.post('/merchant/qualifications', body),
  getBrandCert: (query?: object) => requestClient.get('/merchant/brand-cert', query),
  getFoodCategories: (query?: object) => requestClient.get('/merchant/product-categories', query),
  getFoodProducts: (query?: object) => requestClient.get('/merchant/products', query),
  getQueueList: (query?: object) => requestClient.get('/merchant/queue/list', query),
  getQueueStats: (query?: object) => requestClient.get('/merchant/queue/stats', query),
  callQueue: (queueId: Id) => requestClient.post(encodePath`/merchant/queue/${queueId}/call`),
  cancelQueue: (queueId: Id) => requestClient.post(encodePath`/merchant/queue/${queueId}/cancel`),
  finishQueue: (queueId: Id) => requestClient.post(encodePath`/merchant/queue/${queueId}/finish`),
  getMerchantReviews: (query?: PageQuery & { merchant_id?: Id }) =>
    requestClient.get<PagedList<MerchantReview> & { stats?: MerchantRating }>('/merchant/reviews', query),
  replyMerchantReview: (reviewId: Id, content: string) => requestClient.post(encodePath`/merchant/reviews/${reviewId}/reply`, { content }),
  getAuditList: (query?: object) => requestClient.get('/merchant/quick-audit/list', query),
  getAuditStats: (query?: object) => requestClient.get('/merchant/quick-audit/stats', query),
  batchApproveAudit: (ids: Id[]) => requestClient.post('/merchant/quick-audit/batch-approve', { ids }),
  batchRejectAudit: (ids: Id[], reason: string) => requestClient.post('/merchant/quick-audit/batch-reject', { ids, reason }),
  getAnalytics: (query?: object) => requestClient.get('/merchant/analytics/dashboard', query),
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
