/** Whoever opens a link to goods that somebody recommends may log in later: the last code is kept for a week until then. */
import { campusSupplyApi } from '@/api/modules/campus-supply'
import { onAppShow } from '@/utils/app-hooks'
import { getAccessToken, onSessionSaved } from '@/utils/auth'
import { serverNow } from '@/utils/server-time'
import { isRefusal } from '@/utils/request'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

const KEY = 'campus_goods_code'
const WEEK_S = 7 * 86_400
/** The platform names the same address each time the app comes back. */
let seen = ''

async function tellPromoter(): Promise<void> {
  const { code = '', at = 0 } = readStorageSafe<{ code?: string; at?: number }>(KEY, {})
  if (!code || !getAccessToken()) return
  const ago = Math.max(0, Math.floor((serverNow() - at) / 1000))
  try {
    if (ago < WEEK_S) await campusSupplyApi.visit(code, ago)
  } catch (error) {
    // Without an answer it is told again; a refusal is an answer.
    if (!isRefusal(error)) return
  }
  // Another link may have been opened meanwhile.
  if (readStorageSafe<{ code?: string }>(KEY, {}).code === code) removeStorageSafe(KEY)
}

onAppShow((options) => {
  const { goods_code = '' } = (options as { query?: { goods_code?: string } } | undefined)?.query ?? {}
  if (goods_code && goods_code !== seen) writeStorageSafe(KEY, { code: goods_code, at: serverNow() })
  seen = goods_code
  return tellPromoter()
})
onSessionSaved(tellPromoter)
