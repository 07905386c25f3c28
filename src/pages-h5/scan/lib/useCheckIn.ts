/** Checking in at a store, from its own code or from that of one of its tables. */
import { scanApi } from '@/api/modules/scan'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { dayText } from '@/utils/server-time'
import { askServer, mayAct, tellReward } from './act'

/** The server decides whether it counts; here it only saves whoever has done it the second try on the same day. */
export function useCheckIn(place: () => { store_id: string; table_id?: string }) {
  let doneOn = ''
  const { run: checkIn } = useAction(async () => {
    if (!(await mayAct(t('scanPage.checkInLogin')))) return
    if (doneOn === dayText()) return showToast(t('scanPage.checkInDone'))
    const answer = await askServer(() => scanApi.checkIn({ activity_id: 0, ...place() }), {
      busy: t('scanPage.checkingIn'),
      refused: t('scanPage.checkInFailed'),
      log: '签到失败:',
    })
    if (!answer) return
    doneOn = dayText()
    await tellReward(answer.reward)
  })
  return { checkIn }
}
