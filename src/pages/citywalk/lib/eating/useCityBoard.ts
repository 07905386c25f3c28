/** The board of one city, of hotels or of rental shops; the city that was chosen last counts. */
import { ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { rankApi, type RankEntriesPage, type RankEntry, type RankSubject, type RankSubjectType } from '@/api/modules/rank'
import { useRecord } from '@/composables/useRecord'
import { normalizeCityName } from '@/subjects/walks/city-name'
import { encrypted } from '@/subjects/walks/encrypted'
import { numberOf, rowsOf, textOf } from '@/utils/fields'
import './texts'

const MOST = 30

export interface PlacedSubject {
  id: number
  name: string
  category: string
  zone_name: string
  rating: number
  rating_count: number
  city: string
  cover: string
  cover_label: string
  /** In yuan; 0 where nobody says one. */
  price: number
  /** Wherein nobody else is as good. */
  reason: string
}

/** "上海市" and "上海" are the same. */
const plainCity = (name = '') => name.trim().replace(/(?:特别行政区|自治区|地区|市)$/, '')

/** What the badges of a board say, in the order in which it matters to somebody who chooses. */
const REASONS = ['review', 'position', 'zone_heat', 'interaction']

/** Only what belongs there: positions close up over the rest. */
export function subjectsOf(entries: Partial<RankEntry>[], type: RankSubjectType, city: string): PlacedSubject[] {
  const ratingOf = (subject?: Partial<RankSubject> | null) => numberOf(subject?.rating)
  const best = Math.max(...entries.map(({ subject }) => ratingOf(subject)))
  return entries.flatMap(({ subject, subject_type, badges }) => {
    const { id } = subject ?? {}
    const [name, of] = [textOf(subject?.name), textOf(subject?.city)]
    const kind = subject?.type || subject_type
    if (!id || !name || (kind && kind !== type) || plainCity(of) !== plainCity(city)) return []
    const rating = ratingOf(subject)
    const row = {
      id,
      name,
      category: textOf(subject?.category),
      zone_name: textOf(subject?.zone_name),
      rating,
      rating_count: numberOf(subject?.rating_count),
      city: of,
      cover: textOf(subject?.cover, type === 'mobility' && subject?.zone_cover),
    }
    const first = REASONS.find(
      (reason) =>
        rowsOf(badges).some(({ code, is_first }) => code === reason && is_first) &&
        // A single review may be better still, though the board counts only several.
        (reason !== 'review' || rating === best),
    )
    // Guests rate a rental shop, and keep a hotel.
    const reason = first === 'interaction' ? (type === 'mobility' ? 'reviews' : 'marks') : (first ?? '')
    return [{ ...row, cover_label: textOf(subject?.cover_label), price: numberOf(subject?.avg_price), reason }]
  })
}

/** Without a list of its own, a board offers the cities that the server names. */
export function useCityBoard(board: string, type: RankSubjectType, first: string, fixed?: string[]) {
  const city = ref(first)
  const cities = ref(fixed ?? [first])
  const { record, state, open, reload } = useRecord(async (scope: string) => {
    const answer = encrypted(bodyOf(await rankApi.getRankEntries({ board, scope, limit: MOST }))) as Partial<RankEntriesPage>
    const offered = rowsOf(answer.scopes)
      .map(({ scope_key }) => scope_key)
      .filter(Boolean)
    if (!fixed && offered.length && scope === city.value) cities.value = [...new Set([scope, ...offered])]
    return subjectsOf(rowsOf(extractList(answer)) as RankEntry[], type, scope)
  })
  function choose(name: unknown): void {
    if (name === city.value) return
    city.value = String(name)
    void open(city.value)
  }
  /** A link names its city. The walks lead here from more cities than the board may have. */
  function start({ city: linkedCity }: { city?: string }): Promise<void> {
    const name = normalizeCityName(linkedCity)
    city.value = name && (!fixed || fixed.includes(name)) ? name : first
    return open(city.value)
  }
  return { city, cities, rows: record, state, start, choose, reload }
}
