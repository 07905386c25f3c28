import type { Done } from '@/api/types'
import { requestClient } from '@/utils/request'
import type { SessionBundle } from './session'

/** Logging in by text message. */
export const authApi = {
  sendSmsCode: (body: { phone: string }) => requestClient.post<Done>('/auth/send-sms-code', body),
  phoneLogin: (body: { phone: string; code: string; invite_code?: string }) => requestClient.post<SessionBundle>('/auth/phone-login', body),
}
