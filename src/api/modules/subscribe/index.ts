/** Messages that the host delivers for the app: which there are, and what the member wants of them. */
import type { Done, Flag } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface ServerTemplate {
  tmpl_id: string
  title?: string
  scene?: string
  type?: string
}
/** The code with which a member follows the service account. */
export interface OaBindQr {
  following: Flag
  qr_ready: Flag
  reason?: string
  qr_image?: string
}
export interface SubscribeSettings {
  settings: { tmpl_id: string; enabled: 0 | 1; scene?: string }[]
}

export const subscribeApi = {
  getSubscribeTemplates: () => requestClient.get<{ list: ServerTemplate[] }>('/subscribe/templates'),
  /** Silent: the card that asks stays away when there is no code. */
  getOaBindQr: () => requestClient.get<OaBindQr>('/subscribe/oa/bind-qr', {}, true, true),
  updateSubscribeSettings: (body: SubscribeSettings) => requestClient.put<Done>('/subscribe/settings', body),
}

export const { getSubscribeTemplates, getOaBindQr, updateSubscribeSettings } = subscribeApi
export * from './benefits'
export * from './consent'
