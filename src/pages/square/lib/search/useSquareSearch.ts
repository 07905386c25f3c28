/** One word, searched on the whole square, with suggestions while it is typed. */
import { computed, reactive, toRefs } from 'vue'
import { squareApi, type SquareSearchResults, type SquareSuggestion } from '@/api/modules/square'
import { onSessionChanged } from '@/composables/useSessionChange'
import { showToast } from '@/utils/dialog'
import { hasOwn, recordOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { readSuggestions, SEARCH_TYPES, searchGroups } from './results'

/** So long nobody types before suggestions are asked for. */
const PAUSE_MS = 260
const LEAST_LETTERS = 2

export function useSquareSearch(later: (delay: number, step: () => unknown) => () => void) {
  const search = reactive({
    keyword: '',
    selectedType: 'all',
    searching: false,
    /** What stands below belongs to a search, not to what is being typed. */
    searched: false,
    failed: false,
    results: {} as SquareSearchResults,
    suggestions: [] as Partial<SquareSuggestion>[],
    suggestionsVisible: false,
  })
  const word = () => search.keyword.trim()
  /** Rises with all that makes suggestions on their way stale. */
  let requestGeneration = 0
  let searches = 0
  let cancelPause = () => {}

  function holdSuggestions(): void {
    requestGeneration++
    cancelPause()
  }
  function dropSuggestions(): void {
    holdSuggestions()
    Object.assign(search, { suggestions: [], suggestionsVisible: false })
  }
  function leaveResults(): void {
    searches++
    Object.assign(search, { searching: false, searched: false, failed: false, results: {} })
  }

  /** Then the page stays as it is, with all that it offers. */
  function isTooShort(text: string): boolean {
    const isShort = text.trim().length < LEAST_LETTERS
    if (isShort) showToast(t('squareSearchPage.minKeyword'))
    return isShort
  }

  async function find(): Promise<void> {
    const run = ++searches
    try {
      const answer = await squareApi.search({ q: word(), type: search.selectedType, page: 1, per_page: 20 })
      if (run === searches) Object.assign(search, { failed: false, results: recordOf(answer?.results) })
    } catch (error) {
      if (run !== searches) return
      logger.warn('广场搜索失败:', error)
      if (search.searching) Object.assign(search, { failed: true, results: {} })
    } finally {
      if (run === searches) search.searching = false
    }
  }
  async function runSearch(): Promise<void> {
    if (isTooShort(word())) return
    dropSuggestions()
    Object.assign(search, { searching: true, searched: true, failed: false })
    await find()
  }
  // Prices, and what asks for a login, depend on who reads them. Until they come, the rows stay.
  onSessionChanged(() => search.searched && find())

  async function suggest(): Promise<void> {
    const generation = ++requestGeneration
    const suggestions = await squareApi.suggest(word()).then(readSuggestions, () => [])
    if (generation === requestGeneration) Object.assign(search, { suggestions, suggestionsVisible: suggestions.length > 0 })
  }

  function type(text: string): void {
    search.keyword = text
    if (!word() || search.searched) leaveResults()
    if (!word()) return dropSuggestions()
    holdSuggestions()
    cancelPause = later(PAUSE_MS, suggest)
  }
  /** Into the field: what was suggested for its word comes up again. */
  function enter(): void {
    if (!word()) return
    if (search.suggestions.length) search.suggestionsVisible = true
    else {
      cancelPause()
      void suggest()
    }
  }

  function searchFor(text: string): void {
    if (isTooShort(text)) return
    dropSuggestions()
    search.keyword = text
    void runSearch()
  }
  function chooseSuggestion({ term = '', search_term, type: kind = '' }: Partial<SquareSuggestion>): void {
    search.selectedType = hasOwn(SEARCH_TYPES, kind) ? kind : 'all'
    search.suggestionsVisible = false
    searchFor(search_term || term.split(' ')[0] || search.keyword)
  }
  function chooseType(kind: string): void {
    if (kind === search.selectedType) return
    search.selectedType = kind
    search.suggestionsVisible = false
    if (search.searched) void runSearch()
  }
  /** Speech is heard with pauses, which are no part of the word. */
  function hear(text: string): void {
    const heard = text.replace(/\s+/g, '')
    if (heard) searchFor(heard)
  }

  const groups = computed(() => searchGroups(search.results))
  return { ...toRefs(search), groups, type, enter, runSearch, searchFor, chooseSuggestion, chooseType, hear }
}
