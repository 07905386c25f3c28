/**
 * Campaigns behind the codes that shops put on tables, at tills and at stands. Whoever scans one takes part once; after a
 * task, and where staff have to see the guest after that, the benefits are theirs.
 */
import { REFUSED } from '@/api/codes'
import type { ParticipationDetail, SceneBenefit, SceneCampaign, SceneRow, SceneType } from '@/api/modules/scene'
import { CAMPAIGN_OVER, SCENE_STEP } from '@/api/codes/scene'
import { isTended, OWN_SHOPS } from '../brands/left-alone'
import { benefitById, benefitsLeft, claimBenefit, hasBenefit } from '../coupons/brand-benefits'
import { defineCounterCode, newCounterCode } from '../coupons/counter-codes'
import { conditionOf, worthOf } from '../coupons/coupon-record'
import { checkClaim, claimCoupon, couponById, hasHadCoupon } from '../coupons/coupons'
import { book, hadReward, isBooked } from '../eggs/ledger'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { obstacle } from '../refusal'
import { SAMPLE_SCENES } from '../samples/scenes'
import { worksFor } from '../staff/staff'
import { DAY, MINUTE, timeText } from '../time'
import { isClosed } from '../brands/brands'

export interface Scene extends RowOf<typeof TABLES, 'scene_campaign'> {
  scene_type: SceneType
}
export type Guest = RowOf<typeof TABLES, 'scene_participation'>

/** So long a code for the shop's reward is good. */
const REWARD_CODE_MS = 30 * MINUTE

/** By the number on its code. */
export const sceneAt = (db: Database, qrCodeId: number) =>
  db.one<Scene>('SELECT * FROM scene_campaign WHERE qr_code_id = :qrCodeId', { qrCodeId })

export const guestOf = (db: Database, { id }: Scene, memberId: number) =>
  db.one<Guest>('SELECT * FROM scene_participation WHERE campaign_id = :id AND member_id = :memberId', { id, memberId })

export function checkRuns({ ends_at }: Scene, now: number): void {
  if (ends_at <= now) refuse(CAMPAIGN_OVER, '这个活动已经结束')
}

/** However often somebody scans, and whichever way they came. */
export function joinScene(db: Database, scene: Scene, memberId: number, now: number): Guest {
  checkRuns(scene, now)
  db.run('INSERT OR IGNORE INTO scene_participation (campaign_id, member_id, created_at) VALUES (:id, :memberId, :now)', {
    id: scene.id,
    memberId,
    now,
  })
  return guestOf(db, scene, memberId)!
}

/** The first task is what the campaign asks for. */
export function completeAction(db: Database, scene: Scene, memberId: number, now: number): void {
  const { id, action_completed_at } = joinScene(db, scene, memberId, now)
  if (action_completed_at) return
  const code = scene.staff_verifies ? { verify_code: newCounterCode(db, now) } : {}
  db.update('scene_participation', id, { action_completed_at: now, ...code })
}

/** Whether its people have to see the guest. Where nobody looks after the brand there are none. */
const needsStaff = (db: Database, { staff_verifies, brand_id }: Scene): boolean => !!staff_verifies && isTended(db, brand_id)

const stepOf = ({ benefits_issued_at, staff_verified_at, action_completed_at }: Guest): number =>
  benefits_issued_at
    ? SCENE_STEP.issued
    : staff_verified_at
      ? SCENE_STEP.verified
      : action_completed_at
        ? SCENE_STEP.acted
        : SCENE_STEP.joined

/** A new code for what the shop hands over, good for a while; the one before ends. */
export function rewardCode(db: Database, { id, reward_given_at }: Guest, now: number) {
  if (reward_given_at) refuse(REFUSED.notClaimable, '这份奖励已经领过了')
  const [code, until] = [newCounterCode(db, now), now + REWARD_CODE_MS]
  db.update('scene_participation', id, { reward_code: code, reward_until: until })
  return { verify_code: code, verify_until: timeText(until) }
}

defineCounterCode((db, code, now) => {
  const guest = db.one<Guest>('SELECT * FROM scene_participation WHERE verify_code = :code OR reward_code = :code', { code })
  if (!guest) return undefined
  const { brand_id, store_id, name } = db.one<Scene>('SELECT * FROM scene_campaign WHERE id = :campaign_id', guest)!
  const isReward = guest.reward_code === code
  const usedAt = isReward ? guest.reward_given_at : guest.staff_verified_at
  const status = usedAt ? 'used' : isReward && guest.reward_until <= now ? 'expired' : 'available'
  return {
    type: 'scene',
    action: 'scene_verify',
    status,
    brand_id,
    store_id,
    member_id: guest.member_id,
    worth: 0,
    title: isReward ? rewardName(db, guest.campaign_id) : name,
    reason: status === 'expired' ? '这个码已经过期，请顾客刷新后再扫' : '这个码已经用过了',
    // Where nobody looks after the brand there is no staff either.
    by_member: !isTended(db, brand_id),
    // Whoever hands something over has seen the guest.
    use: () =>
      db.update('scene_participation', guest.id, {
        staff_verified_at: guest.staff_verified_at ?? now,
        ...(isReward && { reward_given_at: now }),
      }),
  }
})

const rewardName = (db: Database, id: number) =>
  db.value<string>("SELECT title FROM hub_module WHERE campaign_id = :id AND type = 'physical_reward'", { id })!

/** What a member has already does not come again, nor does what has run out: the rest is given. */
export function claimBenefits(db: Database, memberId: number, id: number, now: number): number {
  return db.transaction(() => {
    const { guest, scene } = ownGuest(db, memberId, id)
    if (guest.benefits_issued_at) return guest.issued
    const isSeen = needsStaff(db, scene)
    if (stepOf(guest) < (isSeen ? SCENE_STEP.verified : SCENE_STEP.acted))
      refuse(REFUSED.notClaimable, isSeen ? '请先让店员核销' : '先做一个小任务，再来领取')
    const issued = [giveEggs, giveCoupon, giveBenefit].filter((give) => give(db, scene, memberId, now)).length
    if (!issued && benefitsOf(db, scene, guest).some(({ is_gone }) => is_gone)) refuse(REFUSED.notClaimable, '这份权益已经领完了')
    db.update('scene_participation', id, { benefits_issued_at: now, issued })
    return issued
  })
}

type Give = (db: Database, scene: Scene, memberId: number, now: number) => boolean

/** Not the shop's own people, nor once more whoever comes back with a new account. */
export const mayEarn = (db: Database, { brand_id }: Scene, memberId: number, event: string): boolean =>
  !worksFor(db, memberId, brand_id) && !hadReward(db, memberId, `${event}:${memberId}`)

/** Returns what came of it. */
export function payGuest(
  db: Database,
  scene: Scene,
  memberId: number,
  reward: { amount: number; title: string; event: string },
  now: number,
) {
  const { amount, title, event } = reward
  if (!amount || !mayEarn(db, scene, memberId, event)) return 0
  book(db, { memberId, amount, kind: 'activity', title, source: `${event}:${memberId}`, brandId: scene.brand_id, bound: true }, now)
  return amount
}

const eggsEvent = ({ id }: Scene) => `scene-benefits:${id}`
const giveEggs: Give = (db, scene, memberId, now) => {
  const reward = { amount: scene.eggs, title: `到店活动「${scene.name}」`, event: eggsEvent(scene) }
  return payGuest(db, scene, memberId, reward, now) > 0
}
/** Whether there is one for this member, or for a visitor who logs in. */
export const isCouponOpen = (db: Database, id: number, memberId: number): boolean =>
  !obstacle(() => checkClaim(db, couponById(db, id), memberId))
const giveCoupon: Give = (db, { coupon_id }, memberId, now) => {
  if (!coupon_id || !isCouponOpen(db, coupon_id, memberId)) return false
  claimCoupon(db, coupon_id, memberId, now)
  return true
}
const holdsBenefit = (db: Database, { benefit_id }: Scene, memberId: number) =>
  !!benefit_id && hasBenefit(db, benefitById(db, benefit_id), memberId)
const giveBenefit: Give = (db, scene, memberId, now) => {
  if (!scene.benefit_id || holdsBenefit(db, scene, memberId)) return false
  const benefit = benefitById(db, scene.benefit_id)
  return benefitsLeft(db, benefit) > 0 && claimBenefit(db, benefit, memberId, now)
}

export function couponTag(db: Database, id: number) {
  const coupon = couponById(db, id)
  const { value, unit } = worthOf(coupon)
  return {
    name: coupon.name,
    discount: unit === '元' ? `¥${value}` : `${value}${unit}`,
    condition: conditionOf(coupon),
    isShare: unit === '折',
  }
}

/** Of a guest who has collected theirs, what did not come then has gone, whatever there is today. */
function benefitsOf(db: Database, scene: Scene, guest?: Guest): SceneBenefit[] {
  const { eggs, coupon_id, benefit_id } = scene
  const memberId = guest?.member_id ?? 0
  const coupon = coupon_id ? couponTag(db, coupon_id) : undefined
  const benefit = benefit_id ? benefitById(db, benefit_id) : undefined
  const gone = (hasIt: boolean, runOut: () => boolean) => !hasIt && (!!guest?.benefits_issued_at || runOut()) && { is_gone: true }
  return [
    ...(eggs
      ? [
          {
            type: 'integral' as const,
            label: '金蛋',
            value: `+${eggs}`,
            ...gone(isBooked(db, `${eggsEvent(scene)}:${memberId}`), () => !mayEarn(db, scene, memberId, eggsEvent(scene))),
          },
        ]
      : []),
    ...(coupon
      ? [
          {
            type: coupon.isShare ? ('discount' as const) : ('coupon' as const),
            label: coupon.name,
            value: coupon.discount,
            ...gone(hasHadCoupon(db, coupon_id, memberId), () => !isCouponOpen(db, coupon_id, memberId)),
          },
        ]
      : []),
    ...(benefit
      ? [
          {
            type: 'gift' as const,
            label: benefit.title,
            value: '',
            ...gone(holdsBenefit(db, scene, memberId), () => benefitsLeft(db, benefit) <= 0),
          },
        ]
      : []),
  ]
}

export function sceneRecord(db: Database, scene: Scene, guest?: Guest): SceneCampaign {
  const { name, description, qr_code_id, scene_type } = scene
  const benefits = benefitsOf(db, scene, guest)
  return {
    name,
    description,
    qr_code_id,
    scene_type,
    staff_verify_required: needsStaff(db, scene),
    ...(benefits.length && { benefit_package: { benefits } }),
  }
}

/** In a shop that has closed nobody can see the guest any more, and beside the eggs there is only what the guest holds already. */
const withoutShop = (db: Database, scene: Scene, memberId: number): Scene => ({
  ...scene,
  staff_verifies: 0,
  coupon_id: hasHadCoupon(db, scene.coupon_id, memberId) ? scene.coupon_id : 0,
  benefit_id: holdsBenefit(db, scene, memberId) ? scene.benefit_id : 0,
})

/** Somebody else's is answered like one that doesn't exist. */
function ownGuest(db: Database, memberId: number, id: number) {
  const guest =
    db.one<Guest>('SELECT * FROM scene_participation WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
    refuse(REFUSED.notThere, '没有找到这次参与')
  const scene = db.one<Scene>('SELECT * FROM scene_campaign WHERE id = :campaign_id', guest)!
  const isLeft = isClosed(db, scene.brand_id)
  return { guest, isLeft, scene: isLeft ? withoutShop(db, scene, memberId) : scene }
}

export const sceneRow = (db: Database, row: Guest & Scene): SceneRow => ({
  id: row.id,
  campaign_name: row.name,
  scene_type: row.scene_type,
  action_status: stepOf(row),
  created_at: timeText(row.created_at),
  ...(row.verify_code && needsStaff(db, row) && { verify_code: row.verify_code }),
})

export function participationRecord(db: Database, memberId: number, id: number, now: number): ParticipationDetail {
  const { guest, isLeft, scene } = ownGuest(db, memberId, id)
  const isOpen = !guest.benefits_issued_at
  const closed_reason = isOpen && (isLeft ? '这家店已经关了' : !guest.action_completed_at && obstacle(() => checkRuns(scene, now)))
  const { action_status, created_at, verify_code } = sceneRow(db, { ...scene, ...guest })
  const timeOf = (name: 'action_completed_at' | 'staff_verified_at' | 'benefits_issued_at') =>
    guest[name] && { [name]: timeText(guest[name]) }
  return {
    campaign: sceneRecord(db, scene, guest),
    participation: {
      action_status,
      created_at,
      verify_code,
      ...(closed_reason && { closed_reason }),
      ...timeOf('action_completed_at'),
      ...timeOf('staff_verified_at'),
      ...timeOf('benefits_issued_at'),
    },
  }
}

const TABLES = `
  CREATE TABLE scene_campaign (
    id INTEGER PRIMARY KEY, qr_code_id INTEGER NOT NULL UNIQUE, brand_id INTEGER NOT NULL, store_id INTEGER NOT NULL, scene_type TEXT NOT NULL,
    name TEXT NOT NULL, title TEXT NOT NULL, description TEXT NOT NULL, staff_verifies INTEGER NOT NULL, eggs INTEGER NOT NULL,
    coupon_id INTEGER NOT NULL, benefit_id INTEGER NOT NULL, ends_at INTEGER NOT NULL);
  CREATE TABLE scene_participation (
    id INTEGER PRIMARY KEY AUTOINCREMENT, campaign_id INTEGER NOT NULL, member_id INTEGER NOT NULL, verify_code TEXT NOT NULL DEFAULT '',
    reward_code TEXT NOT NULL DEFAULT '', reward_until INTEGER NOT NULL DEFAULT 0, issued INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL,
    action_completed_at INTEGER, staff_verified_at INTEGER, reward_given_at INTEGER, benefits_issued_at INTEGER, UNIQUE (campaign_id, member_id));
  CREATE INDEX scene_participation_member ON scene_participation (member_id, created_at);
  CREATE INDEX scene_participation_verify ON scene_participation (verify_code);
  CREATE INDEX scene_participation_reward ON scene_participation (reward_code);
`

export default defineFamily({
  tables: TABLES,
  personal: { scene_participation: 'delete' },
  once: { scene_reward: 'SELECT campaign_id AS id FROM scene_participation WHERE member_id = :memberId AND reward_given_at IS NOT NULL' },
  // Nobody is there any more to take its codes.
  onShopClosed: (db, brandId, now) => {
    db.run('UPDATE scene_campaign SET ends_at = MIN(ends_at, :now) WHERE brand_id = :brandId', { brandId, now })
    db.run(
      `UPDATE scene_participation SET verify_code = '', reward_code = '', reward_until = 0
      WHERE campaign_id IN (SELECT id FROM scene_campaign WHERE brand_id = :brandId)`,
      { brandId },
    )
  },
  renews: { scene_campaign: `ends_at > :now OR brand_id IN ${OWN_SHOPS}` },
  firstData: (now) => ({
    scene_campaign: SAMPLE_SCENES.map(({ ends, ...scene }) => ({ ...scene, ends_at: now + ends * DAY })),
    scene_participation: [
      {
        id: 1,
        campaign_id: 4,
        member_id: 1,
        issued: 1,
        created_at: now - 12 * DAY,
        action_completed_at: now - 12 * DAY,
        benefits_issued_at: now - 12 * DAY,
      },
      { id: 2, campaign_id: 3, member_id: 1, created_at: now - 2 * DAY, action_completed_at: now - 2 * DAY, verify_code: '530000040017' },
      { id: 3, campaign_id: 1, member_id: 2, created_at: now - 5 * DAY, action_completed_at: now - 5 * DAY, verify_code: '530000070022' },
      { id: 4, campaign_id: 1, member_id: 3, created_at: now - DAY },
    ],
  }),
})
