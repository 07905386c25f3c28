/** The ways from a staff member's own page, each with what the next one reads from its address. */
import type { StaffMember } from '@/api/modules/staff'
import { numberOf } from '@/utils/fields'
import { canOpen, openPage, pageUrl, type PagePath } from '@/utils/navigation'
import { showToast } from '@/utils/dialog'
import { t, type TextKeys } from '@/utils/i18n'
import { FLOOR, OFFICE, openTo, QUICK } from './workbench'

type Place = 'merchant_id' | 'brand_id' | 'store_id'
const BRAND: Place[] = ['brand_id']
const STORE: Place[] = ['brand_id', 'store_id']

/** Those that aren't named read the brand and the store. */
const READS: Record<string, Place[]> = {
  '/pages/staff/dashboard': ['merchant_id', 'brand_id'],
  '/pages/staff/dining-orders': ['merchant_id', 'brand_id', 'store_id'],
  '/pages/staff/members': BRAND,
  '/pages/staff/stores': BRAND,
  '/pages/staff/combos': BRAND,
  '/pages/staff/coin-gift': ['merchant_id'],
  '/pages/salesman/index': [],
}
const DISHES = '/pages/venue/brand/member-dishes'
const BENEFITS = '/pages/venue/brand/benefit'

export interface HomeEntry {
  id: string
  icon: string
  title: string
  path: PagePath
}

const named = (id: TextKeys['staffIndexPage'], icon: string, path: PagePath): HomeEntry => ({
  id,
  icon,
  path,
  title: t(`staffIndexPage.${id}`),
})

export const quickEntries = (permissions: string[]): HomeEntry[] =>
  openTo(permissions, QUICK).map(({ id, icon, path }) => ({ id, icon, path, title: t(`staffOperationsPage.${id}`) }))

/** Customers of their own have those who work in one store. */
export const toolEntries = (permissions: string[], storeId: number): HomeEntry[] =>
  [
    ...openTo(permissions, [...FLOOR, ...OFFICE]).map(({ id, icon, path }) => ({ id, icon, path, title: t(`staffOperationsPage.${id}`) })),
    // The server decides who has eggs to give.
    named('coinGift', 'gift', '/pages/staff/coin-gift'),
    ...(storeId ? [named('sales', 'trend-up', '/pages/salesman/index')] : []),
    named('memberDishes', 'coffee', DISHES),
    named('benefits', 'heart', BENEFITS),
    named('operations', 'more', '/pages/staff/operations'),
  ].filter(({ path }) => canOpen(path))

export function openEntry({ path }: HomeEntry, profile: StaffMember): void {
  const ofBrand = path === DISHES || path === BENEFITS
  if (ofBrand && !numberOf(profile.brand_id)) return showToast(t('staffIndexPage.errNoBrand'))
  // The page of the benefits reads both, whatever is known.
  if (path === BENEFITS)
    return void openPage(pageUrl(BENEFITS, { brand_id: profile.brand_id, merchant_id: numberOf(profile.merchant_id) }), { missing: '' })
  const reads = path === DISHES ? BRAND : (READS[path] ?? STORE)
  const query = Object.fromEntries(reads.map((name) => [name, numberOf(profile[name]) || '']))
  void openPage(pageUrl(path as PagePath, query), { missing: '' })
}
