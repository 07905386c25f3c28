/** What friends and creators took. With few friends it stays folded: one line until the member wants to see more. */
import { ref, shallowRef } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { exchangeApi, type DarenPick, type FriendPick } from '@/api/modules/exchange'
import { getAccessToken, getEndedSessions } from '@/utils/auth'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

const COLLAPSED_KEY = 'exchange_social_collapsed'
const MANY_FRIENDS = 500
const MOST = 5

export function useSocialPicks({ isOn }: { isOn: () => boolean }) {
  const friendsBought = shallowRef<FriendPick[]>([])
  const darenPicks = shallowRef<DarenPick[]>([])
  const collapsed = ref(readStorageSafe<number>(COLLAPSED_KEY, 1) !== 0)
  /** The member's own choice holds as long as the page does. */
  let isChosen = false

  function fold(isFolded: boolean): void {
    if (!isChosen) collapsed.value = isFolded
  }
  function toggleSocial(): void {
    isChosen = true
    collapsed.value = !collapsed.value
  }

  async function loadFriends(): Promise<void> {
    if (!getAccessToken()) return clearFriends()
    const ended = getEndedSessions()
    try {
      const answer = await exchangeApi.getFriendsBought({ limit: MOST }, true)
      if (ended !== getEndedSessions()) return
      friendsBought.value = extractList<FriendPick>(answer)
      fold((Number(bodyOf(answer).friend_count) || 0) <= MANY_FRIENDS)
      writeStorageSafe(COLLAPSED_KEY, collapsed.value ? 1 : 0)
    } catch {
      if (ended === getEndedSessions()) {
        clearFriends()
        fold(true)
      }
    }
  }

  function clearFriends(): void {
    friendsBought.value = []
  }

  async function loadSocialPicks(): Promise<void> {
    if (!isOn()) return
    await Promise.all([
      loadFriends(),
      exchangeApi.getDarenPicks({ limit: MOST }).then(
        (answer) => {
          darenPicks.value = extractList<DarenPick>(answer)
        },
        () => {},
      ),
    ])
  }

  return { friendsBought, darenPicks, collapsed, toggleSocial, loadSocialPicks, clearFriends }
}
