/** Offers the notice "your parcel has left", before the page that shows its way. Whatever happens, the page opens. */
import {
  clearSubscribeCooldown,
  getSubscribeCooldown,
  getSubscribeTemplates,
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

export async function offerShippingNotice(): Promise<void> {
  try {
    const answer = await requestClient.request<NoticeStatus | null>({ url: '/subscribe/status', data: { scene: SCENE }, silentFail: true })
    const { subscribed, need_renew, renew_tmpl_ids } = bodyOf(answer)
    if (subscribed && !need_renew) return clearSubscribeCooldown(SCENE)
    if (getSubscribeCooldown(SCENE)) return
    const { list } = await getSubscribeTemplates()
    const all = list.filter(({ scene, type }) => scene === SCENE || type === SCENE).map(({ tmpl_id }) => String(tmpl_id))
    const renewed = all.filter((id) => renew_tmpl_ids?.map(String).includes(id))
    const ids = renewed.length ? renewed : all
    if (!ids.length) return
    const { accepted } = await requestSubscribeTemplates(ids, SCENE)
    if (accepted.length) clearSubscribeCooldown(SCENE)
    else markSubscribeRequested(SCENE)
  } catch {
    /* a notice is an offer, nothing more */
  }
}
