/** The entries of the member's menu: those that the server publishes, or else those of the areas. */
import { menuWays } from '@/generated/entries'
import { glyphs } from '@/generated/glyphs'
import type { MenuGroup, MenuRole } from '@/utils/entries'
import { flagIn, hasOwn } from '@/utils/fields'
import { type TextKey, sayIfKnown } from '@/utils/i18n'
import { canOpen } from '@/utils/navigation'
import { normalizeModuleItems, type ModuleMap } from '@/utils/page-config'
import type { UserCard } from './card'

export interface MenuEntry {
  key: string
  icon: string
  title: string
  /** Key of a text that follows the language; the server may name one too. */
  label: string
  badge: string
  badgeKey: string
  link: string
  only?: MenuRole
  /** Under this heading it stands as a small picture; without one it is a row. */
  group?: MenuGroup
}

const GROUPS: Record<MenuGroup, TextKey> = {
  mine: 'userGroup.mine',
  out: 'userGroup.out',
  circle: 'userGroup.circle',
  earning: 'userGroup.earning',
}

/** What the areas name. */
export const DEFAULT_MENU: MenuEntry[] = menuWays.map(({ key, icon, link, only, ...place }) => ({
  key,
  icon,
  title: '',
  label: `userHome.${key}`,
  badge: '',
  badgeKey: key,
  link,
  only,
  group: 'group' in place ? place.group : undefined,
}))

const KEYWORD_ICONS: [word: string, icon: string][] = [
  ['钱包', 'wallet'],
  ['订单', 'package'],
  ['券', 'ticket'],
  ['任务', 'task'],
  ['邀请', 'personadd'],
  ['收藏', 'star'],
  ['地址', 'location'],
  ['设置', 'gear'],
  ['商家', 'shop'],
  ['客服', 'headphones'],
  ['帮助', 'help'],
  ['会员', 'vip'],
  ['消息', 'notification'],
  ['好友', 'staff'],
  ['足迹', 'footprints'],
  ['学', 'graduation'],
  ['城市', 'map'],
  ['游戏', 'game'],
]

const SPARE_ICONS = ['bookmark', 'flag', 'compass', 'globe', 'sparkle', 'grid', 'link', 'paperclip', 'bars']

const knownIcon = (name: unknown) => (typeof name === 'string' && hasOwn(glyphs, name) ? name : 'list')
const isPicture = (icon: string) => /^(https?:)?\/\/|^\/(static|images)/.test(icon)

export const titleOf = ({ title, label }: MenuEntry) => title || sayIfKnown(label)

/** The small pictures by their headings. */
export const groupsOf = (entries: MenuEntry[]) =>
  (Object.keys(GROUPS) as MenuGroup[])
    .map((name) => ({ name, title: GROUPS[name], entries: entries.filter(({ group }) => group === name) }))
    .filter((group) => group.entries.length)

export function buildMenuEntries(
  modules: ModuleMap | undefined,
  moduleCode: string,
  defaults: MenuEntry[],
  card: Pick<UserCard, 'merchantVerified' | 'isStaff' | 'isModerator'>,
): MenuEntry[] {
  const has: Record<MenuRole, boolean> = { merchant: card.merchantVerified, staff: card.isStaff, moderator: card.isModerator }
  const roles = Object.keys(has) as MenuRole[]
  const items = normalizeModuleItems(modules && hasOwn(modules, moduleCode) ? modules[moduleCode]?.items : undefined)
  if (!items.length) return defaults.filter(({ only, link }) => (!only || has[only]) && canOpen(link))
  return items
    .filter(
      ({ extra, link }) =>
        roles.every((role) => !flagIn(extra, `${role}_only`) || has[role]) && (!link.startsWith('/pages') || canOpen(link)),
    )
    .map(({ id, title, link, extra }, index) => ({
      key: String(extra.key ?? id ?? `menu-${index}`).trim(),
      icon: knownIcon(extra.icon),
      title: flagIn(extra, 'use_default_i18n') && extra.i18n_key ? sayIfKnown(String(extra.i18n_key), title) : title,
      label: String(extra.i18n_key ?? ''),
      badge: String(extra.badge_text ?? ''),
      badgeKey: String(extra.badge_key ?? ''),
      link,
      group: extra.tile ? (defaults.find(({ key }) => key === extra.key)?.group ?? 'mine') : undefined,
    }))
}

/** No two entries look alike: the later one gets an icon that fits its words, or a spare one. */
export function assignMenuIcons(entries: MenuEntry[]): MenuEntry[] {
  const givenIcons = new Set<string>()
  return entries.map((item) => {
    const words = titleOf(item)
    const ownIcon = item.icon && !givenIcons.has(item.icon) && !isPicture(item.icon) ? item.icon : undefined
    const icon =
      ownIcon ??
      KEYWORD_ICONS.find(([word, name]) => words.includes(word) && !givenIcons.has(name))?.[1] ??
      SPARE_ICONS.find((name) => !givenIcons.has(name)) ??
      'list'
    givenIcons.add(icon)
    return { ...item, icon }
  })
}
