/** Messages that the host delivers for the app: which there are, and what the member wants of them. */
import type { Done, Flag } from '@/api/types'
import { requestClient } from '@/utils/request'
import type { ServerTemplate } from './types'

/** The code with which a member follows the service account. */
export interface OaBindQr {
  following: Flag
  qr_ready: Flag
  reason?: string
  qr_image?: string
}
/** How the phone tells of news, and when it is silent. */
export interface PushHours {
  dnd_mode: Flag
  /** "HH:mm" */
  dnd_start_time: string
  dnd_end_time: string
  sound_enabled: Flag
  vibrate_enabled: Flag
}
export interface SubscribeSettings extends Partial<PushHours> {
  settings: { tmpl_id: string; enabled: Flag; scene?: string }[]
}
export interface SubscribeSettingsRecord extends Partial<PushHours> {
  /** `quota` tells how many messages may still come. */
  settings: { tmpl_id: string; enabled?: Flag | string; quota?: number }[]
}

const SILENT = { showLoading: false, silentBizError: true, silentFail: true }

export const subscribeApi = {
  getSubscribeTemplates: () => requestClient.get<{ list: ServerTemplate[] }>('/subscribe/templates'),
  /** Silent: the card that asks stays away when there is no code. */
  getOaBindQr: () => requestClient.get<OaBindQr>('/subscribe/oa/bind-qr', {}, true, true),
  getSubscribeSettings: () => requestClient.request<SubscribeSettingsRecord>({ url: '/subscribe/settings', ...SILENT }),
  /** The page tells of a failure itself: a switch that springs back needs a reason. */
  updateSubscribeSettings: (body: SubscribeSettings) =>
    requestClient.request<Done>({ url: '/subscribe/settings', method: 'PUT', data: body, ...SILENT }),
}

export const { getSubscribeTemplates, getOaBindQr, updateSubscribeSettings } = subscribeApi
export * from './benefits'
export * from './consent'
