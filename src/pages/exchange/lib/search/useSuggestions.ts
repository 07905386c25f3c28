/** What comes up while a member types. */
import { reactive, toRefs } from 'vue'
import { extractList } from '@/api/helpers'
import { campusApi } from '@/api/modules/campus'
import { citywalkApi } from '@/api/modules/citywalk'
import { searchApi, type SearchCenter, type SearchSuggestions } from '@/api/modules/search'
import { cityState } from '@/stores/city'
import { isPlainObject, type PlainRecord, type Foreign } from '@/utils/fields'
import { within } from '@/utils/within'
import { normalizeCitywalkGroups, universitiesOf, type CitywalkResultGroup, type SearchUniversity } from './places'
import { normalizeSearchBrand, normalizeSuggestions, type SearchBrand, type SearchSuggestion } from './results'

/** Schools are found among the universities, not among products. */
const SCHOOL_WORDS = /大学|学院|高校|学校|职业|专科|本科/
const EMPTY_SHOWN_MS = 1200

const nothing = () => ({
  suggestions: [] as SearchSuggestion[],
  brands: [] as SearchBrand[],
  centers: [] as SearchCenter[],
  groups: [] as CitywalkResultGroup[],
  universities: [] as SearchUniversity[],
})

export const recordsOf = <Row = PlainRecord,>(rows: unknown) => extractList(rows).filter(isPlainObject) as Row[]

export function useSuggestions(later: (delay: number, step: () => unknown) => () => void) {
  const found = reactive({ ...nothing(), isPanelVisible: false })
  let runs = 0
  let keepPanel = () => {}

  async function loadSuggestions(keyword: string): Promise<void> {
    const run = ++runs
    const near = cityState.result.city
    const [answer, places, schools] = await Promise.all([
      SCHOOL_WORDS.test(keyword) ? undefined : within(1500, searchApi.getSuggestions({ keyword, scope: 'exchange' })),
      within(2200, citywalkApi.searchCitywalk({ keyword, limit: 6, near })),
      within(3000, campusApi.getUniversities({ keyword, limit: 3, near })),
    ])
    if (run !== runs) return
    const body: Foreign<SearchSuggestions> = answer ?? {}
    const lists = {
      suggestions: normalizeSuggestions(body.list ?? body.suggestions),
      brands: recordsOf(body.brands).map(normalizeSearchBrand),
      centers: recordsOf<SearchCenter>(body.centers),
      groups: normalizeCitywalkGroups(places?.groups, 6),
      universities: universitiesOf(extractList(schools).slice(0, 3)),
    }
    keepPanel()
    Object.assign(found, lists, { isPanelVisible: true })
    if (!Object.values(lists).some(({ length }) => length))
      keepPanel = later(EMPTY_SHOWN_MS, () => {
        found.isPanelVisible = false
      })
  }

  /** Ends the run as well: its late answer must not cover what the member looks at by then. */
  function close(): void {
    runs++
    keepPanel()
    found.isPanelVisible = false
  }

  return { ...toRefs(found), loadSuggestions, close }
}
