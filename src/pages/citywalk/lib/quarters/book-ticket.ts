/** A ticket is booked by its name in WeChat, or bought at an address. */
import type { SpotTicket } from '@/api/modules/citywalk'
import { copyText } from '@/utils/clipboard'
import { t } from '@/utils/i18n'
import { openLink } from '@/utils/open-link'
import './texts'

export const canBook = ({ reserve_name, buy_url }: SpotTicket): boolean => !!(reserve_name || buy_url)

export function bookTicket({ reserve_name, buy_url }: SpotTicket): void {
  if (reserve_name) void copyText(reserve_name, t('citywalkDetail.reserveCopied'))
  else if (buy_url) void openLink(buy_url)
}
