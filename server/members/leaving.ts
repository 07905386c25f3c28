/** How an account ends, whoever asks for it: the member, or somebody who takes its login over. */
import { REFUSED } from '@/api/codes'
import { allFamilies, familiesToEnd, type Database, type Fate } from '../family'
import { refuse, Refusal } from '../refusal'
import { rememberMember } from './former-logins'
import type { Member } from './members'

/** Refuses while something of the member's would be lost. */
export const mustHoldNothing = (db: Database, memberId: number, now: number) =>
  allFamilies().forEach(({ beforeLeave }) => beforeLeave?.(db, memberId, now))

export function mayLeave(db: Database, memberId: number, now: number): boolean {
  try {
    mustHoldNothing(db, memberId, now)
    return true
  } catch (error) {
    if (error instanceof Refusal) return false
    throw error
  }
}

/** For what goes with the account and isn't paid back: nobody pays for it while the account waits to be closed. */
export function mustStay(db: Database, memberId: number): void {
  if (db.has('SELECT 1 FROM account_deletion WHERE member_id = :memberId AND ended_at = 0', { memberId }))
    refuse(REFUSED.badRequest, '你申请了注销账号，先到隐私设置撤回申请，再付款')
}

function meet(db: Database, table: string, fate: Fate, memberId: number, now: number): void {
  if (fate === 'keep') return
  if (fate === 'delete') db.run(`DELETE FROM ${table} WHERE member_id = :memberId`, { memberId })
  else if (typeof fate === 'function') fate(db, memberId, now)
  else {
    const changes = Object.keys(fate).map((field) => `${field} = :${field}`)
    db.run(`UPDATE ${table} SET ${changes.join(', ')} WHERE member_id = :memberId`, { ...fate, memberId })
  }
}

/** `heir` is the account that goes on with its logins. */
export function erase(db: Database, memberId: number, now: number, heir?: number): void {
  rememberMember(db, memberId, now, heir)
  closeShops(db, memberId, now)
  for (const { onLeave } of familiesToEnd()) onLeave?.(db, memberId, now)
  for (const { personal } of familiesToEnd())
    for (const [table, fate] of Object.entries(personal ?? {})) meet(db, table, fate, memberId, now)
}

/** Where joining itself leaves rows, by the field with their time. */
const WITH_JOINING = { ledger: 'created_at', action: 'created_at', growth_log: 'created_at', participation: 'joined_at' }
/** What the app keeps for itself, and whoever only looked around leaves behind. */
const BY_ITSELF = [
  ...[
    'egg_total',
    'egg_debt',
    'reward_news',
    'notification',
    'notice_wish',
    'push_end',
    'push_device',
    'subscribe_setting',
    'ladder_claim',
  ],
  ...['session_token', 'host_session', 'answered_request', 'past_login', 'former_login', 'former_claim', 'former_reward'],
  ...['page_event', 'product_view', 'post_view', 'offer_look', 'campus_job_view', 'announcement_read'],
]

/** An account that nobody would miss: no other way in, nothing done, had or held. */
export function isUnused(db: Database, { id, phone, wechat_id, apple_id, created_at }: Member): boolean {
  if (phone || (wechat_id && apple_id)) return false
  if (
    Object.entries(WITH_JOINING).some(([table, at]) =>
      db.has(`SELECT 1 FROM ${table} WHERE member_id = :id AND ${at} > :created_at`, { id, created_at }),
    )
  )
    return false
  return !allFamilies()
    .flatMap(({ personal }) => Object.keys(personal ?? {}))
    .filter((table) => !(table in WITH_JOINING) && !BY_ITSELF.includes(table))
    .filter((table) => db.has("SELECT 1 FROM pragma_table_info(:table) WHERE name = 'member_id'", { table }))
    .some((table) => db.has(`SELECT 1 FROM ${table} WHERE member_id = :id`, { id }))
}

/**
 * A shop whose owner leaves for good closes. It stays under the owner's number: were it nobody's, the platform would play its
 * people and pay once more for what the shop had paid for. What ends with it each family names with `onShopClosed`.
 */
export function closeShops(db: Database, ownerId: number, now: number): void {
  for (const { id } of db.all<{ id: number }>('SELECT id FROM brand WHERE owner_id = :ownerId', { ownerId }))
    for (const { onShopClosed } of familiesToEnd()) onShopClosed?.(db, id, now)
}
