/** One route book: what is in it, how it stands with its readers, and the member's own mark. */
import { computed, reactive, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { routeBookApi, type BookFigures } from '@/api/modules/route-book'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { isBlank, numberOf } from '@/utils/fields'
import { useLoginFirst } from '../quarters/login-first'
import { figuresOf, routeBookOf } from './book-record'
import { sayOfBook as say } from './route-book'

export function useRouteBook() {
  const key = ref('')
  const social = reactive({ ...figuresOf({}), favOn: false })
  const mayAct = useLoginFirst()
  /** Reading it again is no further visit. */
  let seen = ''

  /** The member's own mark stays. An answer that only says "done" has the book read again. */
  function takeFigures(figures: Partial<BookFigures>): void {
    if (figures.comments || figures.rated !== undefined) Object.assign(social, figuresOf(figures))
    else void reload()
  }

  const {
    record,
    state,
    open: load,
    reload,
  } = useRecord(async (of: string) => {
    const answer = await orMissing(routeBookApi.getRouteBook(of, of !== seen), REFUSED.notThere)
    if (!answer || isBlank(bodyOf(answer))) return undefined
    seen = of
    const book = routeBookOf(answer)
    const { fav_on, ...figures } = book.social
    Object.assign(social, figures, { favOn: fav_on })
    return book
  })

  async function open(of: string): Promise<void> {
    key.value = of
    if (of) await load(of)
    else state.value = 'missing'
  }

  const { run: toggleFavorite } = useAction(async () => {
    if (!mayAct(say('loginFirst'))) return
    const { count, on = !social.favOn } = bodyOf(await routeBookApi.toggleFavorite(key.value))
    Object.assign(social, { fav: numberOf(count, social.fav + (on ? 1 : -1)), favOn: !!on })
    showToast(say(on ? 'saved' : 'unsaved'))
  })

  const places = computed(() =>
    (record.value?.stops ?? [])
      .filter(({ lat, lng }) => lat && lng)
      .map(({ seq, name, lat, lng }) => ({ id: seq, name, mark: seq, latitude: lat, longitude: lng })),
  )
  return { key, record, state, social, places, open, reload, takeFigures, toggleFavorite, mayAct }
}
