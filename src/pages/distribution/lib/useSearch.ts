/** Narrows a list while one types; once the search is confirmed, the server looks through all there is. */
import { ref } from 'vue'
import { finderOf } from '@/utils/chinese'
import { maskPhone } from '@/utils/phone'

export function useSearch() {
  const keyword = ref('')
  /** What the shown rows were asked for. */
  const askedKeyword = ref('')

  const confirm = () => {
    askedKeyword.value = keyword.value.trim()
  }

  /** What the server found stands, also where the word is in none of the row's texts here. */
  function narrow<T>(rows: T[], textsOf: (row: T) => string[]): T[] {
    const typed = keyword.value.trim()
    if (!typed || typed === askedKeyword.value) return rows
    // Of a phone number the rows may know only the ends.
    const finders = [typed, maskPhone(typed)].map(finderOf)
    return rows.filter((row) => finders.some((holdsWord) => textsOf(row).some(holdsWord)))
  }

  return { keyword, askedKeyword, confirm, narrow }
}
