/** What a member changes on their card: today's sign-in, the signature, the photo. */
import { isRefused } from '@/api/codes'
import { SIGNIN_REFUSED } from '@/api/codes/signin'
import { signinApi } from '@/api/modules/signin'
import { userApi } from '@/api/modules/user'
import { showSigned } from '@/components/reward/show-signed'
import { beside, useAction } from '@/composables/useAction'
import { useUserStore } from '@/stores/user'
import { uploadAvatarPicture } from '@/subjects/members/avatar'
import { isSignedAlready } from '@/subjects/tasks/signin'
import { updateStoredUserInfo } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { choosePictures } from '@/utils/upload/choose'
import { initialOf, type UserCard } from './card'

const say = textsOf('userHome')

/** `refresh` reads streak and eggs as the server holds them now. */
export function useCardActions(card: UserCard, refresh: () => Promise<unknown>) {
  const user = useUserStore()

  const { busy: isCheckingIn, run: dailyCheckin } = useAction(async () => {
    if (card.checkedToday) return showToast(say('checkedIn'))
    try {
      showSigned(await signinApi.signIn())
    } catch (error) {
      if (!isSignedAlready(error) && !isRefused(error, SIGNIN_REFUSED.alreadyOnCard)) return showToast(say('checkinFailed'))
      showToast(say('checkedIn'), { done: true })
    }
    card.checkedToday = true
    beside(refresh)
  })

  /** True once it is kept. */
  const { busy: isSaving, run: saveSignature } = useAction(async (text: string) => {
    const signature = text.trim()
    if (!signature) return showToast(say('sigEmpty'))
    await userApi.updateUserInfo({ signature })
    card.signature = signature
    showToast(say('sigUpdated'), { done: true })
    return true
  })

  const { busy: isUploading, run: changeAvatar } = useAction(async () => {
    const [path] = await choosePictures(1, ['album'])
    if (!path) return
    const url = await uploadAvatarPicture(path)
    if (!url) return
    await userApi.updateUserInfo({ avatar: url })
    card.avatarUrl = url
    card.avatarText = initialOf(card.name)
    user.userInfo.avatar = url
    updateStoredUserInfo({ avatar: url, avatarUrl: url } as object)
    showToast(say('avatarUpdated'), { done: true })
    return true
  })

  return { isCheckingIn, dailyCheckin, isSaving, saveSignature, isUploading, changeAvatar }
}
