/** How far customers have come. */
import type { CustomerStatus } from '@/api/modules/salesperson'
import { hasOwn } from '@/utils/fields'
import { t, type TextKeys } from '@/utils/i18n'

const NAMES: Record<CustomerStatus, TextKeys['salesmanCustomersPage']> = { new: 'filterNew', regular: 'filterRegular', vip: 'filterVip' }
export const STATUSES = Object.keys(NAMES) as CustomerStatus[]

export const statusName = (status = ''): string =>
  hasOwn(NAMES, status) ? t(`salesmanCustomersPage.${NAMES[status as CustomerStatus]}`) : '–'
