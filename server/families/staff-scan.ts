/** Who works for a brand, and what the codes are that members show them at the counter. */
import type { staffApi, StaffBrandProfile, StaffScanResolution } from '@/api/modules/staff'
import { ORDER } from '../../src/api/codes'
import { activityById } from '../domain/activities'
import type { HeldBenefit } from '../domain/brand-benefits'
import { passFor } from '../domain/brand-passes'
import type { Brand } from '../domain/brands'
import { heldStatus } from '../domain/coupon-record'
import { type Order } from '../domain/orders'
import { codeStatus, registrationByCode } from '../domain/registrations'
import { answers, defineFamily, refuse, type Call } from '../family'

/**
 * The order by id keeps the first brand the same from call to call; profile names it as brand_id
 * when none was asked for.
 */
const ownBrands = ({ db, memberId }: Call) => db.all<Brand>('SELECT * FROM brand WHERE owner_id = :memberId ORDER BY id', { memberId })

/** Asked about one brand, it speaks of that one only: its owner has no say in the others. */
function profile(call: Call): StaffBrandProfile & { brand_id: number; brands: object[] } {
  // 0 stands for no brand asked about, and then all brands of the member stay in.
  const asked = call.input.integer('brand_id', 0, 0)
  // The filter runs over the member's own brands, so asking about another's brand is no error: the
  // list is empty, is_staff false and brand_id 0.
  const brands = ownBrands(call).filter(({ id }) => !asked || id === asked)
  return {
    is_staff: brands.length > 0,
    role: brands.length ? 'owner' : '',
    permissions: brands.length ? ['*'] : [],
    brand_id: brands[0]?.id ?? 0,
    brands: brands.map(({ id, name, logo }) => ({ id, name, logo })),
  }
}

/**
 * Tries the code as a member pass, a benefit, an activity registration and an order, in that
 * order. A hit counts only if its brand is among the caller's; otherwise the search goes on, and
 * at the end a stranger's code gets the same answer as one that does not exist.
 */
function resolve(call: Call): StaffScanResolution {
  const brands = ownBrands(call)
  // This stands before the code is read, so a member without a brand gets 403 whatever the code
  // is.
  if (!brands.length) refuse(403, '只有店员可以核销')
  const code = call.input.text('code', undefined, 500)
  const pass = passFor(call.db, code, call.now)
  if (pass && brands.some(({ id }) => id === pass.brand_id))
    return { type: 'member_pass', status: 'available', actions: [], brand_id: pass.brand_id }
  // A held benefit does not carry its brand, so the brand comes from the benefit it was taken
  // from.
  const benefit = call.db.one<HeldBenefit & { brand_id: number }>(
    'SELECT h.*, b.brand_id FROM held_benefit h JOIN brand_benefit b ON b.id = h.benefit_id WHERE h.code = :code',
    { code },
  )
  if (benefit && brands.some(({ id }) => id === benefit.brand_id)) {
    const status = heldStatus(benefit, call.now)
    return { type: 'benefit', status, actions: status === 'available' ? ['redeem'] : [], brand_id: benefit.brand_id }
  }
  const registration = registrationByCode(call.db, code)
  // A registration knows only its activity, and the brand is read from there. Without a
  // registration host takes on the missing value, so the activity is not looked up.
  const host = registration && activityById(call.db, registration.activity_id).brand_id
  if (registration && brands.some(({ id }) => id === host)) {
    const status = codeStatus(registration, call.now)
    return { type: 'activity', status, actions: status === 'available' ? ['check_in'] : [], brand_id: host }
  }
  // Orders can hold an empty code, and those must not match an empty scan.
  const order = call.db.one<Order>("SELECT * FROM purchase WHERE code = :code AND code <> ''", { code })
  // A code of another brand is none of theirs, and what it is for neither.
  if (!order || !brands.some(({ id }) => id === order.brand_id)) return { type: 'unknown', message: '没有找到这个核销码' }
  // used_at is looked at first: a used order reads used whatever its status. An unused one is
  // available only when paid, and everything else is blocked and offers no action.
  const status = order.used_at ? 'used' : order.status === ORDER.paid ? 'available' : 'blocked'
  return { type: 'redeem', status, actions: status === 'available' ? ['redeem'] : [], brand_id: order.brand_id }
}

export default defineFamily({
  routes: {
    'GET /staff/brand/me': answers<typeof staffApi.getStaffBrandProfile>(profile),
    'POST /staff/brand/scan-resolve': answers<typeof staffApi.resolveStaffScan>(resolve),
  },
})
