/** Cards of what a city has to offer, and where they lead. */
import type { UniversityRecord } from '@/api/modules/campus'
import type { CitywalkZone } from '@/api/modules/citywalk'
import { numberOf, textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'

export interface PlaceCard {
  type: string
  id: number | string
  zone_key?: string
  univ_key?: string
  title: string
  subtitle?: string
  meta?: string
  image?: string
  heat?: number
  imageMode?: 'aspectFit'
  /** Stands where there is no picture. */
  fallback?: string
}

const joined = (...parts: (string | undefined | false)[]) => parts.filter(Boolean).join(' · ')

export const zoneCard = ({ zone_key, name, city, district, counts, cover_image, heat }: CitywalkZone): PlaceCard => ({
  type: 'zone',
  id: zone_key,
  zone_key,
  title: name,
  subtitle: joined(city, district),
  meta: joined(
    t('homePage.malls', { n: counts?.malls || 0 }),
    t('homePage.sights', { n: counts?.sights || 0 }),
    t('homePage.hotels', { n: counts?.hotels || 0 }),
  ),
  image: resolveImageUrl(cover_image),
  heat: numberOf(heat),
})

const REGIONS = '中国 中华 中央 国家 北京 上海 天津 重庆 广州 广东 深圳 华南 华中 华东 华北 西北 西南 东北 中南 首都 暨南 国立'.split(' ')
const KINDS = /大学|学院|职业技术|职业|高等专科学校|学校/g
const firstTwo = (text: string) => Array.from(text).slice(0, 2).join('')

/** Two characters that stand for a school without a picture. */
export function shortSchoolName(name: string): string {
  if (!name) return t('homePage.university')
  const bare = name.replace(/（[^）]*）|\([^)]*\)/g, '')
  const region = REGIONS.find((word) => bare.startsWith(word))
  const local = (region && bare.slice(region.length)) || bare
  return firstTwo(local.replace(KINDS, '')) || firstTwo(name)
}

export function universityCard(university: UniversityRecord & { school_logo?: string }): PlaceCard {
  const { univ_key, school_id, school_name, city, district, school_type, student_total, nearest_zone, logo, school_logo } = university
  return {
    type: 'university',
    id: univ_key || school_id!,
    univ_key,
    title: school_name,
    subtitle: joined(city, district),
    meta: joined(school_type, nearest_zone?.name, !!student_total && t('homePage.students', { n: student_total })),
    image: resolveImageUrl(logo || school_logo),
    imageMode: 'aspectFit',
    fallback: shortSchoolName(textOf(school_name)),
  }
}

const ROUTES: Record<string, (card: PlaceCard) => string> = {
  zone: ({ zone_key, id }) => `/pages/citywalk/detail?key=${encodeURIComponent(zone_key || id)}`,
  food: ({ id }) => `/pages/citywalk/food-shop?id=${encodeURIComponent(id)}`,
  university: ({ univ_key, id }) => `/pages/campus/detail?key=${encodeURIComponent(univ_key || id)}`,
}
export const placeRoute = (card: PlaceCard): string =>
  (new Map(Object.entries(ROUTES)).get(card.type) ?? (({ id }) => `/pages/citywalk/spot?id=${encodeURIComponent(id)}`))(card)
