/** Cards of what a city has to offer, and where they lead. */
import type { UniversityRecord } from '@/api/modules/campus'
import type { CitywalkZone } from '@/api/modules/citywalk'
import { numberOf, textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { schoolShortName } from '@/subjects/campus/schools'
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
    fallback: schoolShortName(textOf(school_name)),
  }
}

const ROUTES: Record<string, (card: PlaceCard) => string> = {
  zone: ({ zone_key, id }) => `/pages/citywalk/detail?key=${encodeURIComponent(zone_key || id)}`,
  food: ({ id }) => `/pages/citywalk/food-shop?id=${encodeURIComponent(id)}`,
  university: ({ univ_key, id }) => `/pages/campus/detail?key=${encodeURIComponent(univ_key || id)}`,
}
export const placeRoute = (card: PlaceCard): string =>
  (new Map(Object.entries(ROUTES)).get(card.type) ?? (({ id }) => `/pages/citywalk/spot?id=${encodeURIComponent(id)}`))(card)
