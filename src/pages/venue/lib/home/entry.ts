/** Which brand the home page shows: links, tasks, campus pages and printed codes all name it in ways of their own. */
import { readBrandScene } from '@/subjects/brands/theme/scene'
import { wholeNumber } from '@/subjects/brands/theme/stored'

type Query = Record<string, string | undefined>

export interface BrandEntry {
  /** Only one of the two is set: a home page named by the address wins. */
  homepageId: number
  brandId: number
  /** A parcel's code does not lead here, but to the eggs that wait for its buyer. */
  claim?: number
  /** The part of the page to begin at. */
  section: string
}

const present = (query: Query, ...names: string[]) => names.map((name) => query[name]).find(Boolean)
const numberOf = (query: Query, ...names: string[]) => Math.max(0, wholeNumber(present(query, ...names)))

export function readBrandEntry(query: Query): BrandEntry {
  const scene = readBrandScene(query.scene)
  const ids = [
    ['homepageId', numberOf(query, 'homepage_id', 'homepageId', 'brandId')],
    ['brandId', numberOf(query, 'id', 'brand_id')],
    ['homepageId', scene.homepageId],
    ['brandId', scene.brandId],
  ] as const
  const [name, id] = ids.find(([, id]) => id) ?? ['brandId', 0]
  return {
    homepageId: 0,
    brandId: 0,
    [name]: id,
    claim: scene.claim,
    section: query.section ?? '',
  }
}
