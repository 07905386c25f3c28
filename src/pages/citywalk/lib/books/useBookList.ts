/** All route books of a city, in the order that was chosen last. */
import { ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { citywalkApi, type CitywalkGuide } from '@/api/modules/citywalk'
import { useListPage } from '@/composables/useListPage'
import { normalizeCityName } from '@/subjects/walks/city-name'
import { numberIn } from '@/utils/fields'
import { booksIn } from './book-record'

export const BOOK_ORDERS = ['issue', 'comprehensive', 'views', 'downloads', 'favorites'] as const
export type BookOrder = (typeof BOOK_ORDERS)[number]

const USUAL_CITY = '广州'
const PAGE = 20
const MOST_PAGES = 20

/** They are few, and whoever compares them wants them all. */
export async function loadBooks(city: string, sort: string): Promise<{ list: CitywalkGuide[]; total: number }> {
  const list: CitywalkGuide[] = []
  let total = 0
  for (let page = 1; page <= MOST_PAGES; page++) {
    const answer = await citywalkApi.getCitywalkGuides({ city, page, limit: PAGE, sort })
    const found = booksIn(answer)
    total = Math.max(total, numberIn(bodyOf(answer), 'total'))
    list.push(...found)
    if (!found.length || list.length >= total) break
  }
  return { list, total: total || list.length }
}

export function useBookList() {
  const city = ref(USUAL_CITY)
  const name = ref(USUAL_CITY)
  const order = ref<BookOrder>('issue')
  const list = useListPage<CitywalkGuide>(() => loadBooks(city.value, order.value), {
    open: (query) => {
      city.value = query.city || USUAL_CITY
      name.value = normalizeCityName(city.value) || city.value
    },
    keyOf: ({ guide_key, id }) => guide_key || id,
    hasMore: () => false,
  })
  function sortBy(next: BookOrder): void {
    if (next === order.value) return
    order.value = next
    void list.reset()
  }
  return { ...list, city, name, order, sortBy }
}
