/**
 * The campus channel: a partner shows brands to the students of a school. Whose channel it is, at which school and by which
 * code somebody came travels in the addresses of its pages.
 */
import { randomText } from '@/utils/request-key'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

export interface CampusPlace {
  partnerId?: number
  schoolId?: number
  channelCode?: string
}

/** An entry of the channel's bar; those of a server menu have a `link_type`. */
export interface CampusNavItem {
  key?: string
  link_type?: string
  name?: string
  path?: string
  url_mini?: string
  icon_type?: string
}

export const CAMPUS_CODE_KEY = 'velquor_campus_channel_code'
export const CAMPUS_VISITOR_ID_KEY = 'velquor_campus_visitor_id'
export const getCampusNavCacheKey = (partnerId: number, schoolId: number): string => `velquor_campus_nav_${partnerId}_${schoolId}`

const isMissing = (value: unknown) =>
  value === undefined || value === null || value === 'undefined' || value === 'null' || Number.isNaN(value)

/** Counts visitors who have no account; a device that keeps nothing counts as one of many. */
function visitorId(): string {
  const knownId = String(readStorageSafe(CAMPUS_VISITOR_ID_KEY, ''))
  if (knownId) return knownId
  const id = `cv_${Date.now().toString(36)}_${randomText()}`
  return writeStorageSafe(CAMPUS_VISITOR_ID_KEY, id) ? id : 'cv_anonymous'
}

export const storedCampusCode = (): string => String(readStorageSafe(CAMPUS_CODE_KEY, ''))

/** What each call of the channel says besides its own. */
export function withCampusChannelParams(query: object = {}): Record<string, unknown> {
  const { visitor_id, channel_code, ...ownParams } = Object.fromEntries(
    Object.entries(query ?? {}).filter(([, value]) => !isMissing(value)),
  )
  return { ...ownParams, visitor_id: visitor_id || visitorId(), channel_code: channel_code || storedCampusCode() }
}

/** The code that came with an address is kept, for pages that are opened without one. */
export function resolveCampusChannelCode({ channel_code = '' }: { channel_code?: string }): string {
  // Half of a sign could stand in no address, and would be kept.
  const code = [...channel_code].slice(0, 64).join('')
  if (code && code !== storedCampusCode()) writeStorageSafe(CAMPUS_CODE_KEY, code)
  return code || storedCampusCode()
}

export const buildCampusChannelQuery = ({ partnerId = 0, schoolId = 0, channelCode, source }: CampusPlace & { source?: string }): string =>
  [
    partnerId > 0 && `partner_id=${partnerId}`,
    schoolId > 0 && `school_id=${schoolId}`,
    channelCode && `channel_code=${encodeURIComponent(channelCode)}`,
    source && `src=${source}`,
  ]
    .filter(Boolean)
    .join('&')

/** The pages that friends may open, with the name under which each reads what it shows. */
const SHARED = {
  brand: 'brand-detail?id=',
  brands: 'brand-wall',
  cases: 'cases',
  case: 'case-detail?id=',
  exchange: 'exchange',
  task: 'brand-task?task_id=',
  activity: 'activity-detail?id=',
  claim: 'gift-code?claim_id=',
  home: 'partner-home',
}
export type CampusShareKind = keyof typeof SHARED

/** What has to be named, and isn't, gives the channel's home. */
export function buildCampusSharePath(kind: CampusShareKind, { id = 0, ...place }: CampusPlace & { id?: number }): string {
  const needsId = SHARED[kind].endsWith('=')
  const page = needsId ? (id > 0 ? `${SHARED[kind]}${id}&` : `${SHARED.home}?`) : `${SHARED[kind]}?`
  return `/pages/campus/${page}${buildCampusChannelQuery({ ...place, source: 'share' })}`
}

export function extractCampusNavItems(record?: { navigation?: CampusNavItem[]; menus?: CampusNavItem[] } | null): CampusNavItem[] {
  return [record?.navigation, record?.menus].find(Array.isArray) ?? []
}
