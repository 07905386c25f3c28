/** What lies around a school, as far as anybody knows: figures, places, and whose they are. */
import { SURROUNDINGS, type NearbyPlace, type SurroundingCounts, type UniversityNearby } from '@/api/modules/university'
import { numberOf, rowsOf } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'

const say = textsOf('campus')
type Kind = (typeof SURROUNDINGS)[number]

/**
 * Keyed by `Kind`, which comes from `SURROUNDINGS`: a kind added there won't compile until it has
 * a label here.
 */
const LABELS: Record<Kind, TextKeys['campus']> = {
  mall: 'malls',
  market: 'markets',
  convenience: 'conv',
  metro: 'metro',
  bus: 'busStop',
  school: 'nearSchools',
}

export interface CountTile {
  key: Kind
  label: string
  value: string | number
  /** Lent by the quarter next to the school, or unknown. */
  isDim: boolean
}
/** A kind that nobody has counted has no tile; a lent 0 says nothing. */
export const tilesOf = (counts: SurroundingCounts, isOwn = true): CountTile[] =>
  SURROUNDINGS.flatMap((key) => {
    const count = counts[key]
    if (count === undefined || count === null) return []
    // For `{ mall: 4, metro: 0, bus: null }` that is lent, mall shows a dim 4, metro a dim dash,
    // and bus has no tile. As the school's own figures, metro would show 0.
    return [{ key, label: say(LABELS[key]), value: isOwn || count > 0 ? count : '—', isDim: !isOwn }]
  })

export interface PlaceGroup {
  key: Kind
  title: string
  icon: string
  places: NearbyPlace[]
}

export function surroundingsOf(answer: UniversityNearby) {
  const { counts, nearby, traffic, poi_collected, nearest_zone: zone } = answer
  // One set is taken whole, never mixed: an empty `counts` object still wins over those of
  // `nearby`.
  const figures = counts ?? nearby?.counts ?? {}
  // The server's word decides if it gives one. Without it, a single own count above 0 is enough;
  // the counts in `nearby` don't matter here.
  const isOwn = typeof poi_collected === 'boolean' ? poi_collected : SURROUNDINGS.some((key) => numberOf(counts?.[key]) > 0)
  // The order here is the order on the page. Stops come from `traffic`, the others from the chosen
  // figures; markets and conveniences aren't cut short.
  const groups: PlaceGroup[] = (
    [
      { key: 'mall' as const, title: 'nearbyMalls', icon: 'shop', places: rowsOf(figures.top_malls).slice(0, 5) },
      { key: 'market' as const, title: 'markets', icon: 'shop', places: rowsOf(figures.top_markets) },
      { key: 'convenience' as const, title: 'conv', icon: 'shop', places: rowsOf(figures.top_conveniences) },
      { key: 'metro' as const, title: 'metro', icon: 'train', places: rowsOf(traffic?.metro).slice(0, 3) },
      { key: 'bus' as const, title: 'busStop', icon: 'bus', places: rowsOf(traffic?.bus_top).slice(0, 3) },
      { key: 'school' as const, title: 'nearSchools', icon: 'graduation', places: rowsOf(figures.nearby_schools).slice(0, 6) },
    ] as const
  )
    .filter(({ places }) => places.length)
    .map((group) => ({ ...group, title: say(group.title) }))

  // May be true for a school's own figures too, so it means something only after `isOwn` has been
  // ruled out, as both uses below do.
  const isLent = rowsOf(nearby?.top_malls).length > 0 || groups.length > 0 || SURROUNDINGS.some((key) => numberOf(counts?.[key]) > 0)
  const zoneName = zone?.name || zone?.zone_name
  // Own figures need no banner. Lent ones name their quarter, or speak of it in general if it has
  // no name; with neither, the banner says that nothing was collected.
  const banner = isOwn
    ? ''
    : isLent
      ? say('lent', { name: zoneName ? say('quoted', { name: zoneName }) : say('lentQuarter') })
      : say('notCollected')
  return {
    tiles: tilesOf(figures, isOwn),
    groups,
    banner,
    nothing: groups.length ? '' : say(isOwn ? 'nothingNear' : isLent ? 'nothingLent' : 'nearbyUnknown'),
  }
}
