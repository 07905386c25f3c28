/** What the workbench leads to, and how it writes things. */
import type { TextKeys } from '@/utils/i18n'
import { formatCount } from '@/utils/gold-eggs'
import { numberOf } from '@/utils/fields'
import type { PagePath } from '@/utils/navigation'
import { dayText } from '@/utils/server-time'

/**
 * The grounds go round in six: sand, pond, sky, clay, moss, plum, then sand again. An entry put in
 * the middle breaks that order unless those after it move on by one colour. The paths are plain
 * literals here: unlike those in WAITING, nothing in this list holds them to PagePath, so a wrong
 * one shows up only where an entry is used.
 */
export const ENTRIES = [
  { key: 'create_task', label: 'createTask', icon: 'compose', ground: 'sand', to: '/pages/merchant/task-wizard' },
  { key: 'add_product', label: 'addProduct', icon: 'shop', ground: 'pond', to: '/pages/merchant/product-form' },
  { key: 'view_orders', label: 'orderManagement', icon: 'list', ground: 'sky', to: '/pages/merchant/order-management' },
  { key: 'data_analysis', label: 'dataAnalysis', icon: 'bars', ground: 'clay', to: '/pages/merchant/analytics' },
  { key: 'task_center', label: 'taskCenter', icon: 'flag-filled', ground: 'moss', to: '/pages/merchant/tasks' },
  { key: 'inventory', label: 'inventoryManagement', icon: 'cart-filled', ground: 'plum', to: '/pages/merchant/inventory-management' },
  { key: 'finance', label: 'financeCenter', icon: 'wallet-filled', ground: 'sand', to: '/pages/merchant/finance' },
  { key: 'marketing', label: 'marketingCenter', icon: 'notification-filled', ground: 'pond', to: '/pages/merchant/marketing' },
  { key: 'venues', label: 'venues', icon: 'armchair', ground: 'sky', to: '/pages/venue/list' },
  { key: 'quick_audit', label: 'quickAudit', icon: 'checkbox-filled', ground: 'clay', to: '/pages/merchant/quick-audit' },
  { key: 'task_statistics', label: 'taskStatistics', icon: 'chart', ground: 'moss', to: '/pages/merchant/task-statistics' },
  { key: 'growth', label: 'growth', icon: 'trend-up', ground: 'plum', to: '/pages/merchant/growth' },
  { key: 'private_domain', label: 'privateDomain', icon: 'person-filled', ground: 'sand', to: '/pages/social/private-domain/index' },
] as const

/** What waits for the people of a shop. */
export const WAITING: Record<string, { title: TextKeys['merchantHomePage']; icon: string; to: PagePath }> = {
  closing: { title: 'waitingClosing', icon: 'info', to: '/pages/user/privacy' },
  paused: { title: 'waitingPaused', icon: 'shop', to: '/pages/staff/stores' },
  eggs: { title: 'waitingEggs', icon: 'wallet', to: '/pages/user/wallet' },
  meals: { title: 'waitingMeals', icon: 'bowl', to: '/pages/staff/dining-orders' },
  receipts: { title: 'waitingReceipts', icon: 'receipt', to: '/pages/staff/dining-orders' },
  queue: { title: 'waitingQueue', icon: 'list', to: '/pages/staff/queue' },
  bookings: { title: 'waitingBookings', icon: 'calendar', to: '/pages/staff/reservations' },
  tables: { title: 'waitingTables', icon: 'armchair', to: '/pages/venue/orders?status=using' },
  parcels: { title: 'waitingParcels', icon: 'package', to: '/pages/merchant/mobile-delivery' },
  work: { title: 'waitingWork', icon: 'image', to: '/pages/merchant/application-review?status=pending' },
  chats: { title: 'waitingChats', icon: 'chatboxes', to: '/pages/user/message/index' },
  reviews: { title: 'waitingReviews', icon: 'chat', to: '/pages/merchant/review' },
}

/** How a new shop begins. */
export const FIRST_STEPS = [
  { count: 'reachable_stores', title: 'firstAddress', note: 'firstAddressNote', icon: 'location', to: '/pages/staff/stores' },
  { count: 'month_products', title: 'firstProduct', note: 'firstProductNote', icon: 'shop', to: '/pages/merchant/product-form' },
  { count: 'task_count', title: 'firstTask', note: 'firstTaskNote', icon: 'compose', to: '/pages/merchant/task-wizard' },
] as const

/**
 * The place in this list is the status number itself: 0 is pending, 1 ongoing, 2 completed, 3
 * paused, 4 cancelled. A state put in between would rename all that follow, so new ones belong at
 * the end. taskState finds 1 and "1" alike. A 7 is a digit but lies past the end, while null or
 * "12" fail the pattern and become -1; neither place holds anything, so both get the fallback. A
 * status of two digits would need another pattern.
 */
const TASK_STATES = [
  { label: 'taskStatusPending', tone: 'is-warn' },
  { label: 'taskStatusOngoing', tone: 'is-good' },
  { label: 'taskStatusCompleted', tone: '' },
  { label: 'taskStatusPaused', tone: 'is-info' },
  { label: 'taskStatusCancelled', tone: '' },
] as const

/** Numbers also come as text; an unknown one is simply to be done. */
export const taskState = (status: unknown) =>
  TASK_STATES[/^\d$/.test(String(status)) ? Number(status) : -1] ?? ({ label: 'taskStatusTodo', tone: '' } as const)

/** 1000.5 → "1,000.5": what its label calls money needs no sign; a dash for what is not known yet. */
export function moneyFigure(amount: unknown, digits = 3): string {
  // Only undefined means not known yet. A 0 is a figure like others and is written as "0", and
  // null goes on to numberOf.
  if (amount === undefined) return '–'
  // toFixed rounds to at most the wanted digits, and Number then takes off the zeros it padded
  // with: 1000.5 becomes "1000.500", then 1000.5, and splits into "1000" and "5". 20 becomes
  // "20.000", then 20, and has no decimals at all. With digits at 2, 3.456 ends as "3.46".
  const [whole, decimals] = String(Number(numberOf(amount).toFixed(digits))).split('.')
  // Only the whole part is grouped, so no comma can get among the decimals. Without decimals the
  // point is left out too.
  return formatCount(whole) + (decimals ? `.${decimals}` : '')
}

/** 1286 → "1,286"; a dash for what nobody counts. */
export const countFigure = (count: unknown): string => (count === undefined ? '–' : formatCount(count))

/** Month and day: "03/07". */
export const today = (): string => dayText().slice(5).replace('-', '/')
