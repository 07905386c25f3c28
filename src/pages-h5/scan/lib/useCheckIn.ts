/** Checking in at a store, from its own code or from that of one of its tables. */
import { ref } from 'vue'
import { scanApi } from '@/api/modules/scan'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { askServer, mayAct, tellReward } from './act'

/** The server decides whether it counts; here it only saves whoever has done it the second try. */
export function useCheckIn(place: () => { store_id: string; table_id?: string }) {
  const isDone = ref(false)
  const { run: checkIn } = useAction(async () => {
    if (!(await mayAct(t('scanPage.checkInLogin')))) return
    if (isDone.value) return showToast(t('scanPage.checkInDone'))
    const answer = await askServer(() => scanApi.checkIn({ activity_id: 0, ...place() }), {
      busy: t('scanPage.checkingIn'),
      refused: t('scanPage.checkInFailed'),
      log: '签到失败:',
    })
    if (!answer) return
    isDone.value = true
    await tellReward(answer.reward)
  })
  return { checkIn }
}
