/** One route book: what is in it, how it stands with its readers, and the member's own mark. */
import { computed, reactive, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { routeBookApi, type BookFigures, type RouteBook } from '@/api/modules/route-book'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { useLoginFirst } from '../quarters/login-first'
import { sayOfBook as say } from './route-book'

const NO_FIGURES: BookFigures = { view: 0, fav: 0, download: 0, score: 0, rated: 0, helpful: 0, unhelpful: 0, tip_egg: 0, comments: [] }

export function useRouteBook() {
  const key = ref('')
  const social = reactive({ ...NO_FIGURES, favOn: false })
  const mayAct = useLoginFirst()
  /** Reading it again is no further visit. */
  let seen = ''

  /** What an answer leaves out is nothing; the member's own mark stays. */
  const takeFigures = (figures: Partial<BookFigures>) =>
    Object.assign(
      social,
      Object.fromEntries(
        Object.entries(NO_FIGURES).map(([name, none]) => [name, figures[name as keyof BookFigures] ?? (Array.isArray(none) ? [] : none)]),
      ),
    )

  const {
    record,
    state,
    open: load,
    reload,
  } = useRecord(async (of: string) => {
    const answer = await orMissing(routeBookApi.getRouteBook(of, of !== seen), REFUSED.notThere)
    if (!answer) return undefined
    seen = of
    const book = bodyOf(answer) as RouteBook
    takeFigures(book.social ?? {})
    social.favOn = !!book.social?.fav_on
    return book
  })

  async function open(of: string): Promise<void> {
    key.value = of
    if (of) await load(of)
    else state.value = 'missing'
  }

  const { run: toggleFavorite } = useAction(async () => {
    if (!mayAct(say('loginFirst'))) return
    const { count, on } = await routeBookApi.toggleFavorite(key.value)
    Object.assign(social, { fav: count, favOn: !!on })
    showToast(say(on ? 'saved' : 'unsaved'))
  })

  const places = computed(() =>
    (record.value?.stops ?? [])
      .filter(({ lat, lng }) => Number(lat) && Number(lng))
      .map(({ seq, name, lat, lng }) => ({ id: seq, name, mark: seq, latitude: Number(lat), longitude: Number(lng) })),
  )
  return { key, record, state, social, places, open, reload, takeFigures, toggleFavorite, mayAct }
}
