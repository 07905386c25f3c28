/** What the small tasks behind a shop's code look like, and where those lead that are done on another page. */
import type { HubModule } from '@/api/modules/hub'
import { showToast } from '@/utils/dialog'
import { hasOwn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { openLink } from '@/utils/open-link'

interface Kind {
  icon: string
  colour: string
  /** Without one, the server does the task. */
  go?: (module: HubModule) => unknown
}

function followLink({ config }: HubModule) {
  const url = config?.url?.trim()
  return url ? openLink(url) : showToast(t('hubPage.noLink'))
}

const KINDS: Record<string, Kind> = {
  favorite: { icon: 'star-filled', colour: '#FAAD14' },
  follow_oa: { icon: 'eye-filled', colour: '#52C41A' },
  follow_wework: { icon: 'chat-filled', colour: '#1890FF' },
  coupon: { icon: 'gift-filled', colour: '#FF4D4F' },
  task_list: { icon: 'checkbox-filled', colour: '#FA8C16', go: ({ brand_id }) => openPage(pageUrl('/pages/task/brand', { brand_id })) },
  exchange: { icon: 'cart-filled', colour: '#722ED1', go: () => openPage('/pages/tab-exchange/index') },
  member: { icon: 'person-filled', colour: '#13C2C2', go: () => openPage('/pages/user-extra/member/index') },
  review: { icon: 'compose', colour: '#EB2F96' },
  checkin: { icon: 'location-filled', colour: '#52C41A' },
  browse: { icon: 'search', colour: '#8C8C8C' },
  custom_link: { icon: 'link', colour: '#1890FF', go: followLink },
  physical_reward: { icon: 'gift-filled', colour: '#D48806' },
  points: { icon: 'wallet-filled', colour: '#FAAD14' },
  signup: { icon: 'compose', colour: '#52C41A' },
  share: { icon: 'redo', colour: '#1890FF' },
}
const OTHER: Kind = { icon: 'gift-filled', colour: '#8C8C8C' }

export const kindOf = ({ type }: HubModule): Kind => (hasOwn(KINDS, type) ? KINDS[type]! : OTHER)
