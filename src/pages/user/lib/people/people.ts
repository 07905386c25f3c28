/** How people and what they follow are put into words. */
import type { FollowedMember } from '@/api/modules/user'
import { hasChinese } from '@/utils/chinese'
import { textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'

/** Somebody without a name is still a friend. */
export const friendRecord = (member: FollowedMember & { name?: string; user_id?: number }): FollowedMember => ({
  ...member,
  id: member.id ?? member.user_id,
  nickname: textOf(member.nickname, member.name) || t('friendsPage.friend'),
})

export const NO_LETTER = '#'
export const LETTERS = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ', NO_LETTER]

/** The first characters, in the order of their sound, of each letter that Chinese names begin with. */
const SOUNDS = '阿A八B嚓C哒D妸E发F旮G哈H讥J咔K垃L妈M拏N噢O妑P七Q呥R仨S他T屲W夕X丫Y帀Z'

/** The letter that a name begins with, also a Chinese one: 老周 stands under L. */
function letterOf(name: string): string {
  const first = Array.from(name)[0]!
  if (/[a-z]/i.test(first)) return first.toUpperCase()
  if (!hasChinese(first) || typeof Intl === 'undefined') return NO_LETTER
  const { compare } = new Intl.Collator('zh-CN-u-co-pinyin')
  let letter = NO_LETTER
  for (let at = 0; at < SOUNDS.length && compare(SOUNDS[at]!, first) <= 0; at += 2) letter = SOUNDS[at + 1]!
  return letter
}

/** By the first letter of the name; whatever has none stands together under "#", before them. */
export function groupByLetter(friends: FollowedMember[]): [letter: string, friends: FollowedMember[]][] {
  const groups = new Map<string, FollowedMember[]>()
  for (const friend of friends) {
    const letter = letterOf(friend.nickname)
    groups.set(letter, [...(groups.get(letter) ?? []), friend])
  }
  return [...groups].sort(([a], [b]) => (a < b ? -1 : 1))
}
