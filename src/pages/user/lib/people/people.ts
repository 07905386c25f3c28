/** How people and what they follow are put into words. */
import type { FollowedMember } from '@/api/modules/user'
import { textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { dayText, parseServerTime, serverNow } from '@/utils/server-time'
import { levelLabel } from '../profile'

const NAMED_LEVELS = 6
export const memberLevelLabel = (level: number): string => (level > NAMED_LEVELS ? `LV${level}` : levelLabel(level))

const MINUTE = 60
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** When a brand was followed: "3 小时前", and the day itself after a month. */
export function followedTime(value: string, now = serverNow()): string {
  const time = parseServerTime(value)
  if (time === undefined) return ''
  const seconds = Math.floor((now - time) / 1000)
  if (seconds < MINUTE) return t('followsPage.timeJustNow')
  if (seconds < HOUR) return t('followsPage.timeMinutesAgo', { n: Math.floor(seconds / MINUTE) })
  if (seconds < DAY) return t('followsPage.timeHoursAgo', { n: Math.floor(seconds / HOUR) })
  if (seconds < 30 * DAY) return t('followsPage.timeDaysAgo', { n: Math.floor(seconds / DAY) })
  return dayText(time)
}

/** A friend as the list shows them: a letter stands for the picture. */
export interface FriendRecord {
  id: number
  name: string
  avatar: string
  level: string
}

export function friendRecord(member: FollowedMember & { name?: string }): FriendRecord {
  const name = textOf(member.nickname, member.name) || t('friendsPage.friend')
  const level = member.level_name || (member.user_level ? `Lv.${member.user_level}` : '')
  return { ...member, name, avatar: Array.from(name)[0]!, level }
}

export const NO_LETTER = '#'
export const LETTERS = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ', NO_LETTER]

/** By the first letter of the name; whatever begins in another way stands together under "#", before them. */
export function groupByLetter(friends: FriendRecord[]): [letter: string, friends: FriendRecord[]][] {
  const groups = new Map<string, FriendRecord[]>()
  for (const friend of friends) {
    const letter = /^[a-z]/i.test(friend.name) ? friend.name[0]!.toUpperCase() : NO_LETTER
    groups.set(letter, [...(groups.get(letter) ?? []), friend])
  }
  return [...groups].sort(([a], [b]) => (a < b ? -1 : 1))
}
