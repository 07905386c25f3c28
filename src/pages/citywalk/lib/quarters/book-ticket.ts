/** A ticket is booked by its name in WeChat, or bought at an address. */
import type { SpotTicket } from '@/api/modules/citywalk'
import { copyText } from '@/utils/clipboard'
import { t } from '@/utils/i18n'
import { openLink } from '@/utils/open-link'
import './texts'

export const reserve = (name: string) => void copyText(name, t('citywalkDetail.reserveCopied'))
export const buy = (url: string) => void openLink(url)

export const canBook = ({ reserve_name, buy_url }: SpotTicket): boolean => !!(reserve_name || buy_url)

export function bookTicket({ reserve_name, buy_url }: SpotTicket): void {
  if (reserve_name) reserve(reserve_name)
  else if (buy_url) buy(buy_url)
}
