/** One conversation, with a member or a brand: who is there, what was said, and saying more. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { communityApi } from '@/api/modules/community'
import { privateChatApi, type PrivateTarget } from '@/api/modules/private-chat'
import { userApi } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useUserStore } from '@/stores/user'
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf, textOf, type PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { goBack, openLogin } from '@/utils/navigation'
import { resolveImageUrl } from '@/utils/server-address'
import { within } from '@/utils/within'
import { useContact } from './useContact'
import { PAGE_SIZE, useHistory } from './useHistory'
import { useSending } from './useSending'

const POLL_MS = 5000
const READ_MS = 1200
const PATIENCE_MS = 6000

/** `toNewest` brings the end of the conversation into view. */
export function useChat(toNewest: () => void) {
  const target = ref<PrivateTarget>({})
  const hasTarget = computed(() => !!target.value.to_user_id || !!target.value.merchant_id)
  const isBrandChat = computed(() => !!target.value.merchant_id)
  /** The member answers in the name of a brand. */
  const isBrandSide = computed(() => isBrandChat.value && !!target.value.to_user_id)

  const { contact, permissions, state, load: loadContact, remedy } = useContact(() => target.value)
  const history = useHistory((page) => privateChatApi.getPrivateHistory({ ...target.value, page, limit: PAGE_SIZE }))
  const { messages: knownMessages } = history

  const user = useUserStore()
  const me = computed(() => {
    if (contact.ownName) return { name: contact.ownName, avatar: contact.ownAvatar }
    const stored = getStoredUserInfo()
    const picture = textOf(stored?.avatar, (stored as PlainRecord | null)?.user_avatar, user.userInfo.avatar)
    return { name: textOf(stored?.nickname, user.userInfo.nickname), avatar: resolveImageUrl(picture) }
  })
  const isCreator = ref(false)

  const sending = useSending({
    target: () => target.value,
    conversation: () => [getStoredUserInfo()?.id ?? 0, target.value.to_user_id ?? 0, target.value.merchant_id ?? 0].join('/'),
    arrived: () => new Set(knownMessages.value.map(({ key }) => key).filter(Boolean)),
    sent: history.add,
    reread: history.refresh,
  })
  const messages = computed(() => [...knownMessages.value, ...sending.waiting.value])

  /** What may have changed with a message: between members the first one closes the door until it is answered. */
  const reloadContact = () => (isBrandChat.value ? undefined : void loadContact())

  async function refresh(): Promise<void> {
    if (!hasTarget.value || state.value !== 'ready') return
    const found = await history.refresh()
    sending.settle()
    // The server counts them as read now.
    if (found?.some(({ from, is_read }) => from === 'other' && !is_read)) uni.$emit('notifications:changed')
    // An answer, or being followed back, opens the door.
    if (!permissions.can_send) reloadContact()
  }

  const { later, every } = usePageTimers()
  // Without waiting: a round that hangs holds up none of the next.
  every(POLL_MS, () => void refresh())

  async function open(wish: PrivateTarget, title = ''): Promise<void> {
    target.value = wish
    if (title) contact.nickname = title
    if (!hasTarget.value) {
      state.value = 'closed'
      return showToast(t('chatPage.paramError'))
    }
    await start()
  }

  const isClosed = () => state.value === 'closed'
  /** Whose messages these are. */
  let member: unknown

  /** Again after a login, or when the connection is back. */
  async function start(): Promise<void> {
    if (!hasTarget.value) return
    const now = getAccessToken() ? getStoredUserInfo()?.id : undefined
    // A session that was renewed changes nothing for whoever reads.
    if (state.value === 'ready' && now === member) return
    if (now !== member) history.forget()
    member = now
    state.value = now === undefined ? 'error' : 'loading'
    if (now === undefined) return
    sending.restore()
    if (!(await loadContact())) {
      if (!isClosed()) return
      showToast(t('chatPage.brandChatClosed'))
      return void later(READ_MS, goBack)
    }
    userApi.getUserInfoSilent().then(
      (answer) => {
        const { daren_status, is_daren } = bodyOf(answer)
        isCreator.value = numberOf(daren_status) === 1 || !!is_daren
      },
      () => {},
    )
    await refresh()
    toNewest()
  }

  /** Answers whether a message may go out now; otherwise the member reads why not. */
  function mayWrite(): boolean {
    if (!getAccessToken()) {
      void openLogin()
      return false
    }
    if (permissions.can_send) return hasTarget.value
    showToast(permissions.permission_hint || t('chatPage.userPermissionHint'))
    return false
  }

  async function say(kind: string, content: string, extra?: PlainRecord): Promise<boolean> {
    if (sending.busy.value || !mayWrite()) return false
    const delivery = sending.send(kind, content, extra)
    toNewest()
    const isSent = await delivery
    reloadContact()
    return isSent
  }

  async function retry(id: number): Promise<void> {
    if (!(await sending.retry(id))) return
    reloadContact()
    toNewest()
  }

  const { busy: isOpeningDoor, run: openDoor } = useAction(async () => {
    const id = target.value.to_user_id!
    await (remedy.value === 'unblock' ? communityApi.unblockUser(id) : communityApi.followUser(id))
    await within(PATIENCE_MS, loadContact())
  })

  return {
    target,
    isBrandChat,
    isBrandSide,
    contact,
    permissions,
    state,
    remedy,
    me,
    isCreator,
    messages,
    hasMore: history.hasMore,
    isLoaded: history.isLoaded,
    isLoadingOlder: history.isLoadingOlder,
    open,
    start,
    refresh,
    loadOlder: history.loadOlder,
    loadContact,
    reloadContact,
    add: history.add,
    isSending: sending.busy,
    mayWrite,
    say,
    retry,
    discard: sending.discard,
    isOpeningDoor,
    openDoor,
  }
}
export type Chat = ReturnType<typeof useChat>
