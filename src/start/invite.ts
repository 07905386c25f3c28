/**
 * Whoever opens a friend's link or a salesperson's code may join much later: both are kept at the first sight, at the start
 * and when the app comes back through a link.
 */
import { distributionApi } from '@/api/modules/distribution'
import { salespersonApi } from '@/api/modules/salesperson'
import { onAppShow } from '@/utils/app-hooks'
import { getAccessToken, onSessionSaved } from '@/utils/auth'
import {
  captureInviteCode,
  dropInviteCode,
  getStoredInviteCode,
  reportActivityInvite,
  reportKeptActivityInvite,
} from '@/subjects/members/invite'
import { parseQuery } from '@/utils/query'
import { isRefusal } from '@/utils/request'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { pageIn } from './opened-link'

interface Opened {
  query?: { invite_code?: string; sales_key?: string; atype?: string }
}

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
    // An old code must not keep the place of the next one.
    if ((await salespersonApi.scan(key))?.is_known === false) isDone = true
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

onAppShow((options) => {
  const page = pageIn(options)
  const { query = {} }: Opened = page ? { query: parseQuery(page.split('?')[1] ?? '') } : ((options ?? {}) as Opened)
  captureInviteCode({ query })
  if (query.atype) void reportActivityInvite(query)
  const { invite_code = '', sales_key = '' } = query
  const isNew = seen !== invite_code + sales_key
  seen = invite_code + sales_key
  if (isNew && invite_code) tellVisit(invite_code).catch(() => {})
  if (isNew && sales_key) return keepSalesKey(sales_key)
  // What got no answer is told again.
  if (isNew || getAccessToken()) return tellSalesperson()
})
onSessionSaved(tellSalesperson)
onSessionSaved(reportKeptActivityInvite)
