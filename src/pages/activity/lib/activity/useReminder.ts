/** Being told when an activity opens. Only members can be told. */
import { activityApi } from '@/api/modules/activity'
import { requestSubscribeConsent, SUBSCRIBE_SCENES } from '@/api/modules/subscribe'
import { useRowAction } from '@/composables/useRowAction'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'

/** `done` hears what now holds. */
export function useReminder(done: (id: number, isSet: boolean) => void) {
  async function toggleActivityReminder({ id, wasSet }: { id: number; wasSet?: boolean }): Promise<void> {
    if (!getAccessToken()) return void openLogin()
    if (wasSet) await activityApi.cancelActivityReminder(id)
    else {
      // No scene is for reminders alone; this one also asks for news of activities.
      await requestSubscribeConsent(SUBSCRIBE_SCENES.ACTIVITY_REGISTER)
      await activityApi.setActivityReminder(id)
    }
    done(id, !wasSet)
    showToast(t(wasSet ? 'activityPage.remindCancelToast' : 'activityPage.remindSetToast'), { done: !wasSet })
  }
  const { isBusy, run } = useRowAction(toggleActivityReminder, { unsaid: 'activityPage.remindFailed' })
  return { isBusy: (id: number) => isBusy({ id }), remind: (id: number, wasSet: boolean) => run({ id, wasSet }) }
}
