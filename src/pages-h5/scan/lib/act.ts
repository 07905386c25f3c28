/** What a tap on a page behind a printed code needs: a login first, then words while the server works, and afterwards. */
import { isRefused, REFUSED } from '@/api/codes'
import type { VenueCallResult } from '@/api/types'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, noticeDialog, showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openPage } from '@/utils/navigation'
import { isAlreadyTold, whileLoading } from '@/utils/request'

/** Visitors read why they should log in. The login page leads back to this one. */
export async function mayAct(note: string, yes = t('common.ok')): Promise<boolean> {
  if (getAccessToken()) return true
  if (await confirmDialog({ title: t('common.tip'), note, yes, no: t('common.cancel') })) void openPage('/pages/login/index')
  return false
}

interface Words {
  /** Stands over the page meanwhile; a button that says so itself needs none. */
  busy?: string
  /** When the server refuses without a word, and when it cannot be reached. */
  refused: string
  failed?: string
  log: string
  /** Reads the page anew when the price has changed: else the old one is offered, and refused, for ever. */
  reread?: () => Promise<void>
}

/** Resolves with what the server answers, or with nothing after saying why not. For calls whose failures the client leaves to the page. */
export async function askServer<Data extends object>(
  call: () => Promise<VenueCallResult<Data>>,
  { busy, refused, failed = refused, log, reread }: Words,
): Promise<Partial<Data> | undefined> {
  try {
    const { code, data, message, msg }: Partial<VenueCallResult<Data>> = (await (busy ? whileLoading(busy, call) : call())) ?? {}
    if (code === 0) return data ?? {}
    showToast(message || msg || refused)
    if (isRefused({ code }, REFUSED.priceChanged)) await reread?.()
  } catch (error) {
    logger.error(log, error)
    if (!isAlreadyTold(error)) showToast(failed)
  }
  return undefined
}

export const tellReward = (reward: unknown) =>
  noticeDialog({ title: t('scanPage.checkedIn'), note: t('scanPage.checkInReward', { n: numberOf(reward) }), ok: t('common.ok') })
