/** How far customers have come. */
import type { CustomerStatus, SalesCustomer } from '@/api/modules/salesperson'
import { hasOwn } from '@/utils/fields'
import { t, type TextKeys } from '@/utils/i18n'

const NAMES: Record<CustomerStatus, TextKeys['salesmanCustomersPage']> = { new: 'filterNew', regular: 'filterRegular', vip: 'filterVip' }
export const STATUSES = Object.keys(NAMES) as CustomerStatus[]

/** Undefined where nobody says so. */
export const hasOrdered = ({ has_ordered, first_order_at }: Partial<SalesCustomer> = {}): boolean | undefined =>
  has_ordered ?? (first_order_at ? true : undefined)

export const statusName = (status = ''): string =>
  hasOwn(NAMES, status) ? t(`salesmanCustomersPage.${NAMES[status as CustomerStatus]}`) : '–'
