/** Whoever opens links to goods that somebody recommends may log in later: their codes are kept for a week until then. */
import { campusSupplyApi } from '@/api/modules/campus-supply'
import { onAppShow } from '@/utils/app-hooks'
import { getAccessToken, onSessionSaved } from '@/utils/auth'
import { serverNow } from '@/utils/server-time'
import { isRefusal } from '@/utils/request'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { queryIn } from '../opened-link'

interface Lead {
  code: string
  at: number
}

const KEY = 'campus_goods_code'
const WEEK_S = 7 * 86_400
/** The platform names the same address each time the app comes back. */
let seen = ''

/** Phones may still hold a single one from before. */
const keptLeads = () => [readStorageSafe<Lead | Lead[]>(KEY, [])].flat()

async function tellPromoter({ code, at }: Lead): Promise<void> {
  const ago = Math.max(0, Math.floor((serverNow() - at) / 1000))
  try {
    if (ago < WEEK_S) await campusSupplyApi.visit(code, ago)
  } catch (error) {
    // Without an answer it is told again; a refusal is an answer.
    if (!isRefusal(error)) return
  }
  // The same link may have been opened again meanwhile.
  const isOther = (lead: Lead) => lead.code !== code || lead.at !== at
  writeStorageSafe(KEY, keptLeads().filter(isOther))
}

const tellAll = async () => void (getAccessToken() && (await Promise.all(keptLeads().map(tellPromoter))))

onAppShow((options) => {
  const { goods_code = '' } = queryIn(options)
  if (goods_code && goods_code !== seen)
    writeStorageSafe(KEY, [...keptLeads().filter(({ code }) => code !== goods_code), { code: goods_code, at: serverNow() }])
  seen = goods_code
  return tellAll()
})
onSessionSaved(tellAll)
