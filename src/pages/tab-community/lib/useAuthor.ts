/** Who writes: the member as a post will show them. */
import { reactive } from 'vue'
import type { PropLook, WornLooks } from '@/subjects/eggs/prop-kinds'
import { userApi } from '@/api/modules/user'
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'

interface Profile {
  nickname?: string
  avatar?: string
  avatar_frame_unlocked?: unknown
  is_verified?: unknown
  worn?: WornLooks
}

const nobody = () => ({ name: '', avatar: '', hasFrame: false, frame: undefined as PropLook | undefined, isVerified: false })

export function useAuthor(isOn: () => boolean) {
  const author = reactive(nobody())

  function take({ nickname, avatar, avatar_frame_unlocked, is_verified, worn }: Profile): void {
    if (nickname) author.name = nickname
    if (avatar) author.avatar = avatar
    if (avatar_frame_unlocked !== undefined) author.hasFrame = !!avatar_frame_unlocked
    if (worn) author.frame = worn.frame
    if (is_verified !== undefined) author.isVerified = Number(is_verified) === 2
  }

  async function load(): Promise<void> {
    Object.assign(author, nobody())
    if (!isOn() || !getAccessToken()) return
    take((getStoredUserInfo() as Profile | null) ?? {})
    const answer = (await userApi.getUserInfoSilent().catch(() => undefined)) as (Profile & { data?: Profile }) | undefined
    // Another member may have taken over meanwhile.
    if (getAccessToken()) take(answer?.data ?? answer ?? {})
  }

  return { author, load }
}
