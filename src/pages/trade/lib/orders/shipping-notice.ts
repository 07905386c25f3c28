/**
 * Offers the notice "your parcel has left", before the page that shows its way. Whatever happens, the page opens.
 * The host only listens to a tap, and a request in between loses it: what is to be known is read before.
 */
import {
  clearSubscribeCooldown,
  getSubscribeCooldown,
  loadSubscribeTemplates,
  markSubscribeRequested,
  requestSubscribeTemplates,
  SUBSCRIBE_EVENT_TYPES,
} from '@/api/modules/subscribe'
import { requestClient } from '@/utils/request'
import { bodyOf } from '@/api/helpers'

const SCENE = SUBSCRIBE_EVENT_TYPES.LOGISTICS_UPDATE

interface NoticeStatus {
  subscribed?: boolean
  need_renew?: boolean
  renew_tmpl_ids?: string[]
}

/** What the host would ask for; nothing while the member has it already. */
let wantedTemplates: string[] = []

export async function readShippingNotice(): Promise<void> {
  wantedTemplates = []
  try {
    const answer = await requestClient.request<NoticeStatus | null>({ url: '/subscribe/status', data: { scene: SCENE }, silentFail: true })
    const { subscribed, need_renew, renew_tmpl_ids } = bodyOf(answer)
    if (subscribed && !need_renew) return clearSubscribeCooldown(SCENE)
    const all = (await loadSubscribeTemplates()).filter(({ scene }) => scene === SCENE).map(({ tmpl_id }) => tmpl_id)
    const renewed = all.filter((id) => renew_tmpl_ids?.map(String).includes(id))
    wantedTemplates = renewed.length ? renewed : all
  } catch {
    /* a notice is an offer, nothing more */
  }
}

export async function offerShippingNotice(): Promise<void> {
  if (!wantedTemplates.length || getSubscribeCooldown(SCENE)) return
  const { accepted, declined, banByUser } = await requestSubscribeTemplates(wantedTemplates, SCENE)
  if (accepted.length) {
    wantedTemplates = []
    clearSubscribeCooldown(SCENE)
  } else if (declined.length || banByUser.length) markSubscribeRequested(SCENE)
}
