/**
 * What a list is searched for. Further pages belong to the words that brought the first one, and while the list is read by itself
 * nobody has asked for half a word that is being typed.
 */
import { ref } from 'vue'

export function useSoughtWords() {
  const keyword = ref('')
  let sought = ''
  function soughtFor(page: number, isQuiet: boolean): string {
    if (page === 1 && !isQuiet) sought = keyword.value.trim()
    return sought
  }
  return { keyword, soughtFor }
}
