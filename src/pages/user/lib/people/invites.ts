/** What the server tells about invitations, with names and values as older ones write them. */
import type { InviteStats, InviteListItem } from '@/api/modules/user'
import { numberIn, numberOf, textOf, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { sayDay } from '@/utils/say-time'
import { resolveImageUrl } from '@/utils/server-address'

export function countsOf(stats?: Partial<InviteStats>) {
  const counts: Foreign<InviteStats> = stats ?? {}
  return {
    total: numberIn(counts, 'total', 'total_invited'),
    registered: numberIn(counts, 'registered', 'total_invited'),
    completed: numberOf(counts.completed),
    pending: numberOf(counts.pending),
  }
}

export function friendOf(friend: object) {
  const { id, avatar, name, date, invited_at, status, statusText, status_text }: Foreign<InviteListItem> = friend
  return {
    id: numberOf(id),
    avatar: resolveImageUrl(avatar),
    name: textOf(name) || t('invitePage.friend'),
    day: sayDay(textOf(date, invited_at)),
    isCompleted: status === 'completed',
    state: textOf(statusText, status_text) || t('invitePage.toComplete'),
  }
}
