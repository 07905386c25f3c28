/** How people and what they follow are put into words. */
import type { FollowedMember } from '@/api/modules/user'
import { initialOf, NO_LETTER } from '@/utils/initials'
import { textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'

/** Somebody without a name is still a friend. */
export const friendRecord = (member: FollowedMember & { name?: string; user_id?: number }): FollowedMember => ({
  ...member,
  id: member.id ?? member.user_id,
  nickname: textOf(member.nickname, member.name) || t('friendsPage.friend'),
})

export const LETTERS = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ', NO_LETTER]

/** By the first letter of the name; whatever has none stands together under "#", before them. */
export function groupByLetter(friends: FollowedMember[]): [letter: string, friends: FollowedMember[]][] {
  const groups = new Map<string, FollowedMember[]>()
  for (const friend of friends) {
    const letter = friend.initial || initialOf(friend.nickname)
    groups.set(letter, [...(groups.get(letter) ?? []), friend])
  }
  return [...groups].sort(([a], [b]) => (a < b ? -1 : 1))
}
