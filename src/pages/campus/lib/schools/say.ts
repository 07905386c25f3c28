/** How schools, their levels and their distances read on each page of the archive. */
import type { NearestZone, UniversityRecord } from '@/api/modules/campus'
import { numberOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { shortCount } from '@/utils/short-count'
import { normalizeLevelTags } from '@/subjects/campus/schools'

const say = textsOf('campus')

/** In metres; nothing for whatever is no distance. */
export function farOf(value: unknown): number | undefined {
  const metres = value === null || value === '' ? Number.NaN : Number(value)
  return Number.isFinite(metres) && metres >= 0 ? metres : undefined
}
export function sayFar(value: unknown, digits = 1): string {
  const metres = farOf(value)
  if (metres === undefined) return ''
  return metres < 1000 ? say('metres', { n: String(Math.round(metres)) }) : say('kilometres', { n: (metres / 1000).toFixed(digits) })
}

/** The quarter next to a school, and how far it is, once somebody has measured it. */
export function sayZone({ name, zone_name, distance_m: metres }: NearestZone): string {
  const zone = { name: name || zone_name || '' }
  const far = sayFar(metres)
  return farOf(metres) === 0 ? say('inZone', zone) : far ? say('zoneFar', { ...zone, far }) : zone.name
}

/** The highest level shines, others are quiet. */
export const levelTagClass = (tag: string): string =>
  /^985$/.test(tag) ? 'is-brand' : /^(?:211|双一流|Double First-Class)$/.test(tag) ? 'is-info' : ''
const typeClass = (type: string) => (/^(?:本科|Undergraduate)$/.test(type) ? 'is-good' : '')

export const tagsOf = ({ school_type, level_tags }: Pick<UniversityRecord, 'school_type' | 'level_tags'>) => [
  ...(school_type ? [{ name: school_type, look: typeClass(school_type) }] : []),
  ...normalizeLevelTags(level_tags).map((name) => ({ name, look: levelTagClass(name) })),
]

const isCounted = (count: unknown) => count !== undefined && count !== null

/** Of what stands around a school; what nobody has counted is left out. */
export function figuresOf({ student_total, counts }: UniversityRecord): string {
  if (!student_total && !counts) return ''
  const { mall, metro } = counts ?? {}
  return [
    student_total && say('students', { n: shortCount(student_total) }),
    isCounted(mall) && say('mallCount', { n: numberOf(mall) }),
    isCounted(metro) && say('metroCount', { n: numberOf(metro) }),
  ]
    .filter(Boolean)
    .join(' · ')
}
