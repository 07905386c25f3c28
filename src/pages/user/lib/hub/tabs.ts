/** What a creator finds in the hub: ways to the pages for creators, and their own work by progress. */
import { type TextKeys, type KeyPart } from '@/utils/i18n'
import type { Ground, Thing } from '@/utils/thing-pictures'
import { canOpen, type PagePath } from '@/utils/navigation'

export const HUB_TABS = [
  { key: 'accepted', label: 'darenHubPage.accepted', status: 2, empty: 'darenHubPage.noAccepted' },
  { key: 'pending_submit', label: 'darenHubPage.pendingSubmit', status: 1, empty: 'darenHubPage.noPendingSubmit' },
  { key: 'settled', label: 'darenHubPage.settled', status: 3, empty: 'darenHubPage.noSettled' },
] as const
export type HubTab = (typeof HUB_TABS)[number]

interface Service {
  key: TextKeys['darenHubPage'] & KeyPart<'darenHubPage', '', 'Note'>
  thing: Thing
  ground: Ground
  /** The first of them that there is. */
  pages: PagePath[]
}

const SERVICES: Service[] = [
  { key: 'announcements', thing: 'loudspeaker', ground: 'sand', pages: ['/pages/user/announcement/my'] },
  { key: 'applications', thing: 'clipboard', ground: 'pond', pages: ['/pages/user/announcement/my'] },
  { key: 'earnings', thing: 'money-bag', ground: 'clay', pages: ['/pages/daren/commission', '/pages/daren/earnings'] },
  { key: 'campus', thing: 'graduation-cap', ground: 'sky', pages: ['/pages/campus/supply-items'] },
  { key: 'promotion', thing: 'handshake', ground: 'plum', pages: ['/pages/campus/my-earnings'] },
  { key: 'square', thing: 'round-pushpin', ground: 'moss', pages: ['/pages/task/announcement/index'] },
  { key: 'network', thing: 'handshake', ground: 'clay', pages: ['/pages/daren/network'] },
  { key: 'cards', thing: 'identification-card', ground: 'sand', pages: ['/pages/daren/daren-card/list'] },
]

export const hubServices = () => SERVICES.filter(({ pages }) => pages.some(canOpen))

/** The rest of the programme, which only creators have a use for. */
const WAYS: { key: TextKeys['darenHubPage']; icon: string; page: PagePath }[] = [
  { key: 'cooperations', icon: 'briefcase', page: '/pages/daren/cooperations' },
  { key: 'tasks', icon: 'task', page: '/pages/daren/exclusive-tasks' },
  { key: 'statistics', icon: 'chart', page: '/pages/daren/dashboard' },
  { key: 'levels', icon: 'medal', page: '/pages/daren/level' },
  { key: 'ranking', icon: 'trophy', page: '/pages/daren/ranking' },
]

export const hubWays = () => WAYS.filter(({ page }) => canOpen(page))
