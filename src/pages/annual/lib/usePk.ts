/** A match of two years: against the friend of a link, or one whose number is typed in. */
import { ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { footprintApi, type AnnualPk, type AnnualPkHistory } from '@/api/modules/footprint'
import { useAction } from '@/composables/useAction'
import { thisYear } from '@/composables/useAnnualReport'
import { useRecord } from '@/composables/useRecord'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberIn, rowsOf, withoutNulls } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'

export const sayOfPk = textsOf('annualPk')
const say = sayOfPk

export function usePk() {
  const year = ref(thisYear() - 1)
  const friend = ref('')
  const result = shallowRef<AnnualPk>()
  const problem = ref('')
  /** Begins by itself as soon as somebody is logged in. */
  let isWaiting = false
  const {
    record: history,
    state: historyState,
    open: readHistory,
  } = useRecord(async (): Promise<AnnualPkHistory | undefined> => {
    if (!getAccessToken()) return undefined
    const history = bodyOf(await footprintApi.getPkHistory())
    const figures = { win: numberIn(history, 'win'), lose: numberIn(history, 'lose'), total: numberIn(history, 'total') }
    return { ...figures, items: rowsOf(history.items), my_user_id: numberIn(history, 'my_user_id') }
  })

  const { busy, run } = useAction(async (friendId: number) => {
    problem.value = ''
    try {
      const answer = bodyOf(await footprintApi.startPk(friendId, year.value))
      result.value = answer.items
        ? ({
            ...withoutNulls(answer),
            win: numberIn(answer, 'win'),
            lose: numberIn(answer, 'lose'),
            items: rowsOf(answer.items),
          } as AnnualPk)
        : undefined
      if (!answer.items) problem.value = say('noReport')
    } catch (error) {
      problem.value = isAlreadyTold(error) ? say('failed') : reasonOr(error, say('failed'))
    }
  })

  function play() {
    const friendId = Number(friend.value)
    if (!friendId) return showToast(say('missing'))
    if (getAccessToken()) return void run(friendId)
    isWaiting = true
    void openLogin()
  }

  function start(query: { year?: string; friend_id?: string }) {
    year.value = Number(query.year) || year.value
    friend.value = query.friend_id ?? ''
    isWaiting = !!Number(friend.value)
    if (!getAccessToken()) void openLogin()
  }

  /** A friend may have taken the member on since. */
  function show() {
    if (!getAccessToken()) return
    void readHistory()
    if (isWaiting) play()
    isWaiting = false
  }
  onSessionChanged(() => {
    result.value = undefined
  })

  return { year, friend, result, problem, history, historyState, busy, play, start, show, readHistory }
}
