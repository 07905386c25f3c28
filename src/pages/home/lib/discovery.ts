/** Cards of what a city has to offer, and where they lead. */
import type { UniversityRecord } from '@/api/modules/campus'
import type { CitywalkZone } from '@/api/modules/citywalk'
import { figureIn, numberOf, textOf } from '@/utils/fields'
import { sayRegion, t } from '@/utils/i18n'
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
  /** The same as `meta`, where it is too long for one line. */
  facts?: string[]
  image?: string
  heat?: number
  imageMode?: 'aspectFit'
  /** Stands where there is no picture. */
  fallback?: string
  /** A drawing behind the sign of a school. */
  scene?: string
}

const joined = (...parts: (string | undefined | false)[]) => parts.filter(Boolean).join(' · ')

/** Servers name what they count in the singular or the plural. */
function zoneCount(counts: CitywalkZone['counts'], kind: 'mall' | 'sight' | 'hotel') {
  const n = figureIn(counts, `${kind}s`, kind)
  return n === undefined ? undefined : t(`homePage.${kind}s`, { n })
}

export const zoneCard = ({ zone_key, name, city, district, counts, cover_image, heat }: CitywalkZone): PlaceCard => ({
  type: 'zone',
  id: zone_key,
  zone_key,
  title: name,
  subtitle: sayRegion(city, district),
  meta: joined(...(['mall', 'sight', 'hotel'] as const).map((kind) => zoneCount(counts, kind))),
  image: resolveImageUrl(cover_image),
  heat: numberOf(heat),
})

/** Kinds of schools, as the server says them in both languages, and how such a campus looks. */
const CAMPUSES: [kinds: RegExp, scene: string][] = [
  [/理工|tech/i, 'tech'],
  [/农林|医药|agri|medic/i, 'nature'],
  [/艺术|^arts/i, 'art'],
]
const campusOf = (category: unknown) => CAMPUSES.find(([kinds]) => kinds.test(textOf(category)))?.[1] ?? 'general'

export function universityCard(university: UniversityRecord & { school_logo?: string }): PlaceCard {
  const { univ_key, school_id, school_name, city, district, school_type, student_total, nearest_zone, logo, school_logo } = university
  const facts = [joined(school_type, nearest_zone?.name), student_total ? t('homePage.students', { n: student_total }) : ''].filter(Boolean)
  return {
    type: 'university',
    id: univ_key || school_id!,
    univ_key,
    title: school_name,
    subtitle: sayRegion(city, district),
    meta: joined(...facts),
    facts,
    image: resolveImageUrl(logo || school_logo),
    imageMode: 'aspectFit',
    fallback: schoolShortName(textOf(school_name)),
    scene: `/static/images/schools/${campusOf(university.category)}.png`,
  }
}

const ROUTES: Record<string, (card: PlaceCard) => string> = {
  zone: ({ zone_key, id }) => `/pages/citywalk/detail?key=${encodeURIComponent(zone_key || id)}`,
  food: ({ id }) => `/pages/citywalk/food-shop?id=${encodeURIComponent(id)}`,
  university: ({ univ_key, id }) => `/pages/campus/detail?key=${encodeURIComponent(univ_key || id)}`,
}
export const placeRoute = (card: PlaceCard): string =>
  (new Map(Object.entries(ROUTES)).get(card.type) ?? (({ id }) => `/pages/citywalk/spot?id=${encodeURIComponent(id)}`))(card)
