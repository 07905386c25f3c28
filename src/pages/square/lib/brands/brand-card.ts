/** What stands on the card of a brand or place, and the colour that stands in for a missing logo. */
import type { SquareBrandEntry } from '@/api/modules/square'
import { figureIn, textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'

/**
 * An entry without source fields, with id 7, becomes brand-brand_main-7. The source stands in the
 * key because two sources may use the same number; useBrandDirectory hands this function to its
 * paged list as keyOf.
 */
export const entryKey = ({ source_type, source_id, id }: SquareBrandEntry): string =>
  `brand-${source_type || 'brand_main'}-${source_id || id}`

const COLOURS: Record<string, [from: string, to: string]> = {
  商场: ['#2563EB', '#38BDF8'],
  景点: ['#059669', '#84CC16'],
  酒店: ['#7C3AED', '#C084FC'],
  餐饮: ['#EA580C', '#FBBF24'],
  服饰: ['#DB2777', '#FB7185'],
  零售: ['#0891B2', '#22D3EE'],
  美妆: ['#E11D48', '#FDA4AF'],
  生活服务: ['#4F46E5', '#818CF8'],
}
const SPARE_COLOURS: [from: string, to: string][] = [
  ['#4B3FE3', '#7864FF'],
  ['#EDAA45', '#FF8C42'],
  ['#15A877', '#5FC000'],
  ['#00B6F5', '#64B4FF'],
  ['#DB2777', '#FB7185'],
]

/** The same name always gets the same one. */
function spareColour(brand?: string | null): [from: string, to: string] {
  const name = brand ?? ''
  let hash = 0
  // The shift keeps the hash an unsigned 32-bit number. Without it the hash could turn negative,
  // and so could the remainder that picks the pair. 'A' is 65, and 65 % 5 is 0, the first pair; a
  // null or empty name also ends at 0.
  for (let at = 0; at < name.length; at++) hash = (Math.imul(hash, 31) + name.charCodeAt(at)) >>> 0
  return SPARE_COLOURS[hash % SPARE_COLOURS.length]!
}

export function logoColour(entry: SquareBrandEntry): string {
  const kind =
    entry.source_type === 'citywalk_food_brand' ? '餐饮' : String(entry.category || entry.industry || entry.business_category || '')
  // After an exact match, the first name in the order of COLOURS that occurs within the kind wins:
  // 连锁餐饮 takes the colour of 餐饮. An empty kind contains none of them and falls through to the
  // colour drawn from the name.
  const knownKind = Object.keys(COLOURS).find((name) => name === kind) ?? Object.keys(COLOURS).find((name) => kind.includes(name))
  const [from, to] = knownKind ? COLOURS[knownKind]! : spareColour(entry.name)
  return `linear-gradient(135deg, ${from}, ${to})`
}

const ALL_BRANDS = '全部品牌'

export function taglineOf({ industry, business_category, intro, category }: SquareBrandEntry): string {
  const line = [industry, business_category]
    .map((word) => word?.trim())
    .filter(Boolean)
    .join(' · ')
  // Category is the last resort, used when industry, business_category and intro are all blank
  // after trimming.
  const ownKind = textOf(category)
  const about = intro?.trim() ?? ''
  if (line && about) return t('squareBrandsPage.tagline', { kind: line, intro: about })
  return line || about || (ownKind === ALL_BRANDS ? '' : ownKind)
}

export function countsOf(entry: SquareBrandEntry): string {
  const [tasks, benefits, stores] = [figureIn(entry, 'task_count'), figureIn(entry, 'benefit_count'), figureIn(entry, 'store_count')]
  // One count above zero is enough to show both, so 0 tasks and 3 benefits reads "任务 0 · 权益 3". A
  // count that is undefined is left out, and stores are told only when neither of these is above
  // zero.
  if (tasks || benefits)
    return [
      tasks !== undefined && t('squareBrandsPage.taskCount', { n: tasks }),
      benefits !== undefined && t('squareBrandsPage.benefitCount', { n: benefits }),
    ]
      .filter(Boolean)
      .join(' · ')
  return stores ? t('squareBrandsPage.storeCount', { n: stores }) : ''
}
