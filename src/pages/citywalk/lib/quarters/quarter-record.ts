/** One quarter as its page shows it, whatever an answer leaves out. */
import { bodyOf, extractList } from '@/api/helpers'
import type {
  CitywalkSpotKind,
  CitywalkZoneDetail,
  SpotTicket,
  WalkLine,
  ZoneEvent,
  ZoneFeedItem,
  ZoneLine,
  ZoneSpot,
} from '@/api/modules/citywalk'
import { encrypted } from '@/subjects/walks/encrypted'
import { withoutTokens } from '@/utils/emoji/table'
import { numberIn, recordOf, rowsOf, textIn, textOf } from '@/utils/fields'

export const LINES: WalkLine[] = ['half_day', 'full_day', 'night']

const spotIn = (kind: CitywalkSpotKind) => (row: Partial<ZoneSpot>) =>
  ({
    ...row,
    kind,
    lat: numberIn(row, 'lat'),
    lng: numberIn(row, 'lng'),
    address: textIn(row, 'address'),
    image: textIn(row, 'image'),
    intro: textIn(row, 'intro'),
    themes: Array.isArray(row.themes) ? row.themes : [],
  }) as ZoneSpot

/** Kind by kind, as a list of groups or under the names of the kinds. */
function groupsIn(spots: unknown): CitywalkZoneDetail['spots'] {
  const groups: [string, unknown][] = Array.isArray(spots)
    ? rowsOf(spots as { kind?: unknown; list?: unknown }[]).map(({ kind, list }) => [textOf(kind), list])
    : Object.entries(recordOf(spots))
  return groups
    .map(([kind, list]) => ({ kind: kind as CitywalkSpotKind, list: rowsOf(list as ZoneSpot[]).map(spotIn(kind as CitywalkSpotKind)) }))
    .filter(({ list }) => list.length)
}

/** Nothing where the answer names no quarter. */
export function quarterIn(answer: unknown): CitywalkZoneDetail | undefined {
  const rawQuarter = encrypted(bodyOf(answer as CitywalkZoneDetail))
  const zone_key = textIn(rawQuarter, 'zone_key')
  if (!zone_key) return undefined
  const { events, tickets } = recordOf(rawQuarter.venue_info)
  const lines = recordOf(rawQuarter.lines)
  const lineIn = (name: WalkLine) => ({ ...lines[name], points: rowsOf(lines[name]?.points) }) as ZoneLine
  return {
    ...(rawQuarter as CitywalkZoneDetail),
    zone_key,
    venue_info: { events: rowsOf(events) as ZoneEvent[], tickets: rowsOf(tickets) as SpotTicket[] },
    lines: Object.fromEntries(LINES.map((name) => [name, lineIn(name)])) as CitywalkZoneDetail['lines'],
    spots: groupsIn(rawQuarter.spots),
  }
}

/** What members did there. */
export const feedIn = (answer: unknown): ZoneFeedItem[] =>
  rowsOf(encrypted(extractList<ZoneFeedItem>(answer))).map((item) => ({
    ...item,
    content: withoutTokens(textOf(item.content)),
    images: Array.isArray(item.images) ? item.images.filter(Boolean) : [],
    related: rowsOf(item.related),
  }))
