/** What the server tells about invitations, with names and values as older ones write them. */
import type { InviteStats, InviteListItem } from '@/api/modules/user'
import { figureIn, numberOf, textOf, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { sayDay } from '@/utils/say-time'
import { resolveImageUrl } from '@/utils/server-address'

/** What it does not tell is unknown, not 0. */
export function countsOf(stats?: Partial<InviteStats>) {
  const counts: Foreign<InviteStats> = stats ?? {}
  const invited = figureIn(counts, 'total_invited')
  return {
    total: figureIn(counts, 'total') ?? invited,
    registered: figureIn(counts, 'registered') ?? invited,
    completed: figureIn(counts, 'completed'),
    pending: figureIn(counts, 'pending'),
  }
}

export function friendOf(friend: object) {
  const { user_id, avatar, name, date, invited_at, status, statusText, status_text }: Foreign<InviteListItem> = friend
  return {
    id: numberOf(user_id),
    avatar: resolveImageUrl(avatar),
    name: textOf(name) || t('invitePage.friend'),
    day: sayDay(textOf(date, invited_at)),
    isCompleted: status === 'completed',
    state: textOf(statusText, status_text) || t('invitePage.toComplete'),
  }
}
