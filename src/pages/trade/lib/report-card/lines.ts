/** The icon beside each line of a report card. */
import { hasOwn } from '@/utils/fields'

const LOOKS = {
  cash: { icon: 'wallet', colour: '#F97316' },
  points: { icon: 'gift', colour: '#F59E0B' },
  redeemable: { icon: 'gift-filled', colour: '#16A34A' },
  nearby: { icon: 'location-filled', colour: '#0EA5E9' },
  recommended: { icon: 'star-filled', colour: '#4B3FE3' },
}
const OTHER = { icon: 'checkbox-filled', colour: '#64748B' }

export const lookOfLine = (key: string) => (hasOwn(LOOKS, key) ? LOOKS[key as keyof typeof LOOKS] : OTHER)
