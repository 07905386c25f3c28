/** Brands, fans and cooperations as rows of one kind. */
import { extractList } from '@/api/helpers'
import type { CooperationRecord, CreatorStatistics, FollowedBrand } from '@/api/modules/daren'
import { t, type TextKey } from '@/utils/i18n'
import { textIn } from '@/utils/fields'
import { pageUrl } from '@/utils/navigation'
import { sayDay } from '@/utils/say-time'
import { cooperationOf } from '../cooperations/cooperation'

export type NetworkTab = 'followed' | 'fans' | 'history'

export interface NetworkRow {
  id: number
  name: string
  picture?: string
  note?: string
  /** People are round, brands are not. */
  isBrand?: boolean
  /** The page of whoever it is. */
  to: string
  /** Of a cooperation. */
  status?: string
  tone?: string
  reward?: number | string
  /** It is named in yuan and paid in gold eggs. */
  isInEggs?: boolean
}

const STATUSES: Record<string, [text: TextKey, tone: string]> = {
  pending: ['darenNetworkPage.statusPending', 'is-warn'],
  negotiating: ['darenCooperationsPage.negotiating', 'is-warn'],
  active: ['darenNetworkPage.statusActive', 'is-info'],
  completed: ['darenNetworkPage.statusCompleted', 'is-good'],
  rejected: ['darenNetworkPage.statusRejected', ''],
  cancelled: ['darenCooperationsPage.cancelled', ''],
}

const ofBrand = (brand: FollowedBrand): NetworkRow => ({
  id: brand.id,
  name: textIn(brand, 'name', 'brand_name') || t('darenNetworkPage.someBrand'),
  picture: brand.logo,
  note: textIn(brand, 'description', 'intro'),
  isBrand: true,
  to: pageUrl('/pages/venue/brand/index', { id: brand.id }),
})

const ofFan = ({ id, nickname, remark, avatar }: NonNullable<CreatorStatistics['fans_list']>[number]): NetworkRow => ({
  id,
  name: nickname || t('darenNetworkPage.someFan'),
  picture: avatar,
  note: remark,
  to: pageUrl('/pages/user/user-profile/index', { id }),
})

function ofCooperation(record: CooperationRecord): NetworkRow {
  const { id, merchant_name, merchant_logo, status, status_text, reward, pays_eggs_only, created_at } = cooperationOf(record)
  const [text, tone] = STATUSES[status] ?? []
  return {
    id,
    name: merchant_name || t('darenNetworkPage.someShop'),
    picture: merchant_logo,
    note: sayDay(created_at),
    isBrand: true,
    to: pageUrl('/pages/daren/cooperation-detail', { id }),
    status: text ? t(text) : status_text || status,
    tone,
    reward,
    isInEggs: pays_eggs_only,
  }
}

/** The fans come whole, inside the figures about them. */
export function rowsIn(tab: NetworkTab, answer: unknown): NetworkRow[] {
  if (tab === 'followed') return extractList<FollowedBrand>(answer).map(ofBrand)
  if (tab === 'history') return extractList<CooperationRecord>(answer).map(ofCooperation)
  const { data, fans_list } = (answer ?? {}) as CreatorStatistics & { data?: CreatorStatistics }
  return (data?.fans_list ?? fans_list ?? []).map(ofFan)
}
