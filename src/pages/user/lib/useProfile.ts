/** The member's own record: reading it, and saving one change after the other. */
import { reactive, ref } from 'vue'
import { userApi, type UserProfile } from '@/api/modules/user'
import { endLoading } from '@/composables/useLoadTimeout'
import { useUserStore } from '@/stores/user'
import { uploadAvatarPicture } from '@/subjects/members/avatar'
import { adaptObject } from '@/subjects/messages/api-data-adapter'
import { updateStoredUserInfo } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { reasonOr } from '@/utils/request'
import { getChanges } from '@/utils/request/changes'
import { choosePictures } from '@/utils/upload/choose'
import { useProfileTask } from './useProfileTask'

export function useProfile() {
  const user = useUserStore()
  const profile = reactive<UserProfile>({})
  const state = ref<'loading' | 'ready' | 'error'>('loading')
  endLoading(state, 'error')
  const { verifyProfileTask, ...runningTask } = useProfileTask(profile)
  let isSaving = false
  let knownChanges = -1

  async function load(): Promise<void> {
    // Noted before the request goes out: a change made while the answer is under way then still
    // differs, and show loads again.
    knownChanges = getChanges()
    // Only an error goes back to loading; a page that is ready stays visible while it is read
    // again.
    if (state.value === 'error') state.value = 'loading'
    const record = adaptObject<UserProfile>(await userApi.getUserInfo().catch(() => undefined))
    const id = record?.id || record?.user_id
    if (!id) {
      // The device knows who it is.
      const { id: ownId, nickname, avatar } = user.userInfo
      // Only an empty profile is filled from the device, so a failed reload does not lay older
      // values over a loaded record.
      if (!profile.id) Object.assign(profile, { id: ownId, nickname, avatar })
      state.value = state.value === 'ready' ? 'ready' : 'error'
      return
    }
    // `id` is laid on last, so a record that has only `user_id` gets one too.
    Object.assign(profile, record, { id })
    state.value = 'ready'
    await verifyProfileTask()
  }

  /** The phone is bound on a page of its own, and a running task may have been done. */
  function show(): void {
    runningTask.readTask()
    if (state.value !== 'loading' && (runningTask.task.value || state.value === 'error' || knownChanges !== getChanges())) load()
  }

  // The server comes first; only after its yes do the profile, the store and the device take the
  // fields, so a refusal leaves all three as they were. `false` means refused or that another save
  // is under way, and the latter shows no toast.
  async function saveProfileFields(fields: UserProfile): Promise<boolean> {
    if (isSaving) return false
    isSaving = true
    try {
      await userApi.updateUserInfo(fields)
      Object.assign(profile, fields)
      user.userInfo = { ...user.userInfo, ...fields } as typeof user.userInfo
      updateStoredUserInfo(fields as Parameters<typeof updateStoredUserInfo>[0])
      showToast(t('profilePage.saved'), { done: true })
      // Follows the assignment because it checks the updated profile. It is not awaited, so the
      // caller hears of the save before the verdict on the task.
      verifyProfileTask()
      return true
    } catch (error) {
      showToast(reasonOr(error, t('profilePage.saveFailedRetry')))
      return false
    } finally {
      isSaving = false
    }
  }

  async function uploadAvatar(path: string): Promise<void> {
    const avatar = await uploadAvatarPicture(path)
    // Without an address nothing is saved, and the old photo stays.
    if (avatar) await saveProfileFields({ avatar })
  }

  async function changeAvatar(): Promise<void> {
    const [path] = await choosePictures(1)
    // Choosing no picture ends here without a word.
    if (path) await uploadAvatar(path)
  }

  return { profile, state, load, show, saveProfileFields, changeAvatar, uploadAvatar, ...runningTask }
}
