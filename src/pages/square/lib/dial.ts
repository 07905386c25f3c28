import { callPlatform } from '@/utils/platform'

/** Stores write their number as they like: "(020) 8888-6666 转 2". */
export function dial(phone: string | number): void {
  callPlatform('makePhoneCall', { phoneNumber: String(phone).replace(/[^\d+()-]/g, '') }).catch(() => {})
}
