/**
 * Whoever opens a friend's link or a salesperson's code may join much later: both are kept at the first sight, at the start,
 * when the app comes back through a link, and when one is scanned in the app itself.
 */
import { distributionApi } from '@/api/modules/distribution'
import { salespersonApi } from '@/api/modules/salesperson'
import { onAppLaunch, onAppShow } from '@/utils/app-hooks'
import { getAccessToken, onSessionSaved } from '@/utils/auth'
import {
  captureInviteCode,
  dropInviteCode,
  getStoredInviteCode,
  reportActivityInvite,
  reportKeptActivityInvite,
} from '@/subjects/members/invite'
import { isRefusal } from '@/utils/request'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { queryIn, type LinkQuery } from './opened-link'

const SALES_KEY = 'sales_key'
/** The platform names the same address each time the app comes back. */
let seen = ''

/** A code that is nobody's, as after a slip in typing, must not keep the place of a friend's. */
async function tellVisit(invite_code: string): Promise<void> {
  const kept_code = getStoredInviteCode()
  const { is_kept_known } = (await distributionApi.trackVisit({ invite_code, kept_code })) ?? {}
  if (is_kept_known !== false || kept_code === invite_code) return
  dropInviteCode()
  captureInviteCode({ invite_code })
}

/** Whoever is logged in becomes a customer; for a guest the key waits. A refusal is an answer too. */
async function tellSalesperson(): Promise<void> {
  const key = readStorageSafe(SALES_KEY, '')
  if (!key) return
  let isDone = !!getAccessToken()
  try {
    const { is_known, is_member } = (await salespersonApi.scan(key)) ?? {}
    // Whose login has run out is a guest to the server, and learns it later. An old code must not keep the place of the next one.
    isDone = is_known === false || (isDone && is_member !== false)
  } catch (error) {
    if (!isRefusal(error)) return
    isDone = true
  }
  if (isDone) removeStorageSafe(SALES_KEY)
}

/** The first salesperson stays. */
async function keepSalesKey(key: string): Promise<void> {
  await tellSalesperson()
  if (readStorageSafe(SALES_KEY, '')) return
  writeStorageSafe(SALES_KEY, key)
  await tellSalesperson()
}

/** By a link from outside, or by a code that was scanned in the app. */
function follow(query: LinkQuery, isNew = true) {
  captureInviteCode({ query })
  if (query.atype) void reportActivityInvite(query)
  if (isNew && query.invite_code) tellVisit(query.invite_code).catch(() => {})
  if (isNew && query.sales_key) return keepSalesKey(query.sales_key)
  // What got no answer is told again.
  if (isNew || getAccessToken()) return tellSalesperson()
}

onAppShow((options) => {
  const query = queryIn(options)
  const { invite_code = '', sales_key = '' } = query
  const isNew = seen !== invite_code + sales_key
  seen = invite_code + sales_key
  return follow(query, isNew)
})
onAppLaunch(() => uni.$on('link:scanned', (query: LinkQuery) => follow(query)))
onSessionSaved(tellSalesperson)
onSessionSaved(reportKeptActivityInvite)
