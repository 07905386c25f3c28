/** The entries of the channel's bar: those that the server gives, or seven of ours. */
import { buildCampusChannelQuery, storedCampusCode, type CampusNavItem, type CampusPlace } from '@/subjects/campus/campus-channel'
import { t } from '@/utils/i18n'
import { appendQuery } from '@/utils/query'
import { keysOf } from '@/utils/tables'
import './texts'

/** In the order of the bar. */
const PAGES = {
  home: 'partner-home',
  brands: 'brand-wall',
  cases: 'cases',
  benefits: 'brand-wall?section=benefits',
  tasks: 'brand-wall?section=tasks',
  exchange: 'exchange',
  me: 'home',
}

/**
 * Holds our own keys and the server's campus_ link types alike, because campusEntries uses either
 * as the key of an entry.
 */
const ICONS = new Map(
  Object.entries({
    home: 'home-filled',
    brands: 'shop-filled',
    cases: 'star-filled',
    benefits: 'gift-filled',
    tasks: 'flag-filled',
    exchange: 'wallet-filled',
    me: 'person-filled',
    campus_home: 'home-filled',
    campus_brands: 'shop-filled',
    campus_cases: 'star-filled',
    campus_exchange: 'wallet-filled',
    campus_profile: 'person-filled',
  }),
)

export interface CampusEntry {
  key: string
  name: string
  path: string
  icon: string
}

/**
 * A single item with a link_type makes the server's list the whole bar, in its own order.
 * Otherwise the bar has our seven entries, and the server can only replace some of them by key. A
 * missing or malformed list counts as empty.
 */
export function campusEntries(menus: CampusNavItem[] | undefined, { partnerId, schoolId }: CampusPlace): CampusEntry[] {
  const menuItems = Array.isArray(menus) ? menus : []
  const entry = ({ key = '', name, path, icon_type }: CampusNavItem): CampusEntry => ({
    key,
    name: name || t('campusNav.menu'),
    path: path ?? '',
    icon: icon_type || ICONS.get(key) || 'more-filled',
  })
  // Items without any address are dropped before numbering, so `menu-0` is the first that remains.
  // If none remains the bar is empty; our seven do not step in.
  if (menuItems.some(({ link_type }) => link_type))
    return menuItems
      .filter(({ path, url_mini }) => path || url_mini)
      .map((item, index) => entry({ ...item, key: item.link_type || item.key || `menu-${index}`, path: item.path || item.url_mini }))
  const query = buildCampusChannelQuery({ partnerId, schoolId, channelCode: storedCampusCode() })
  // An item with the same key replaces ours whole: without a path it gets an empty one, not our
  // page. Items with other keys are left out.
  return keysOf(PAGES).map((key) =>
    entry(
      menuItems.find((item) => item.key === key) ?? {
        key,
        name: t(`campusNav.${key}`),
        path: appendQuery(`/pages/campus/${PAGES[key]}`, query),
      },
    ),
  )
}
