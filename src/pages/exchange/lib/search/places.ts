/** Universities and places of a city walk that the search finds, and where they lead. */
import type { UniversityRecord } from '@/api/modules/campus'
import type { PlaceItem } from '@/api/modules/citywalk'
import { hasOwn, isPlainObject, numberIn, rowsOf, textIn, type FieldOf, type Foreign } from '@/utils/fields'
import { sayRegion, t, type TextKeys } from '@/utils/i18n'
import { canOpen, pageUrl } from '@/utils/navigation'
import { normalizeLevelTags } from '@/subjects/campus/schools'
import { pictureIn } from './results'

export interface SearchUniversity {
  id: string
  univ_key: string
  type: 'university'
  title: string
  subtitle: string
  image: string
  icon: string
  levelTags: string[]
  zone: { zone_key: string; name: string; city: string; district: string; distance_m: number | null }
  [field: string]: unknown
}

function normalizeSearchUniversity(record: Foreign<UniversityRecord>): SearchUniversity[] {
  const key = textIn(record, 'univ_key', 'key', 'school_code', 'school_id', 'id')
  const title = textIn(record, 'school_name', 'name').trim()
  if (!key || !title) return []
  const [city, district, schoolType] = (['city', 'district', 'school_type'] as const).map((name) => textIn(record, name).trim()) as [
    string,
    string,
    string,
  ]
  const next = isPlainObject(record.nearest_zone) ? record.nearest_zone : undefined
  return [
    {
      ...record,
      id: key,
      univ_key: key,
      type: 'university',
      title,
      subtitle: [sayRegion(city, district), schoolType].filter(Boolean).join(' · '),
      image: pictureIn(record, 'logo', 'cover_image'),
      icon: 'graduation',
      levelTags: normalizeLevelTags(record.level_tags),
      zone: {
        zone_key: textIn(next, 'zone_key'),
        name: textIn(next, 'name'),
        city: textIn(next, 'city') || city,
        district: textIn(next, 'district') || district,
        distance_m: String(next?.distance_m ?? '') ? numberIn(next, 'distance_m') : null,
      },
    },
  ]
}
export const universityRoute = ({ univ_key }: Pick<SearchUniversity, 'univ_key'>) => pageUrl('/pages/campus/detail', { key: univ_key })
export const universitiesOf = (rows: unknown) =>
  rowsOf(rows)
    .flatMap(normalizeSearchUniversity)
    .filter((school) => canOpen(universityRoute(school)))

const PLACE_KINDS: Record<string, { icon: string; labelKey: TextKeys['exchangeSearchPage'] }> = {
  city: { icon: 'building', labelKey: 'citywalkTypeCity' },
  district: { icon: 'map', labelKey: 'citywalkTypeDistrict' },
  mall: { icon: 'shop', labelKey: 'citywalkTypeMall' },
  sight: { icon: 'camera', labelKey: 'citywalkTypeSight' },
  spot: { icon: 'camera', labelKey: 'citywalkTypeSight' },
  street: { icon: 'shop', labelKey: 'citywalkTypeStreet' },
  metro: { icon: 'bus', labelKey: 'citywalkTypeMetro' },
  hotel: { icon: 'bed', labelKey: 'citywalkTypeHotel' },
  food: { icon: 'bowl', labelKey: 'citywalkTypeFood' },
}
const QUARTER = { icon: 'location', labelKey: 'citywalkTypeZone' } as const
const kindOf = (type: string) => (hasOwn(PLACE_KINDS, type) ? PLACE_KINDS[type]! : QUARTER)
const kindLabel = (type: string) => t(`exchangeSearchPage.${kindOf(type).labelKey}`)

export interface CitywalkItem {
  type: string
  typeText: string
  icon: string
  image: string
  title?: string
  subtitle?: string
  [field: string]: unknown
}
export interface CitywalkResultGroup {
  key: string
  label: string
  count: number
  items: CitywalkItem[]
}

export function citywalkItem(record: Partial<PlaceItem>, groupType: string): CitywalkItem {
  const type = textIn(record, 'type') || groupType
  const knownType = hasOwn(PLACE_KINDS, type) ? type : groupType
  return { ...record, type, typeText: kindLabel(knownType), icon: kindOf(knownType).icon, image: pictureIn(record, 'image') }
}

export function normalizeCitywalkGroups(groups: unknown, limit: number): CitywalkResultGroup[] {
  return rowsOf(groups)
    .map((group) => {
      const key = textIn(group, 'key')
      const items = rowsOf(group.items)
        .slice(0, limit)
        .map((item) => citywalkItem(item, key))
        .filter((item) => canOpen(citywalkRoute(item)))
      return { key, label: kindLabel(key), items, count: Number(group.count ?? items.length) || 0 }
    })
    .filter(({ items }) => items.length)
}

/** Where a place leads; nowhere without a type. */
export function citywalkRoute(item: Foreign<PlaceItem> | null | undefined): string {
  if (!item?.type) return ''
  const value = (...names: FieldOf<PlaceItem>[]) => encodeURIComponent(textIn(item, ...names))
  switch (item.type) {
    case 'city':
      return `/pages/citywalk/index?city=${value('city')}`
    case 'district':
      return `/pages/citywalk/index?city=${value('city')}&keyword=${value('district', 'title')}`
    case 'zone':
      return `/pages/citywalk/detail?key=${value('zone_key', 'id')}`
    case 'food':
      return `/pages/citywalk/food-shop?id=${value('id')}`
    default:
      return `/pages/citywalk/spot?id=${value('id')}`
  }
}
