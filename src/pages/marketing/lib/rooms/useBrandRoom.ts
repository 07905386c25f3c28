/** One room of a brand: who is in, joining it, and bringing friends. */
import { computed, reactive, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { brandRoomApi } from '@/api/modules/brand-room'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { useUserStore } from '@/stores/user'
import { copyText } from '@/utils/clipboard'
import { confirmDialog, showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { openLogin, pageUrl } from '@/utils/navigation'
import { isAlreadyTold, isRefusal, reasonOr } from '@/utils/request'
import { buildShareLink } from '@/subjects/share/messages'
import { roomStatus } from './room'

const say = textsOf('marketingBrandRoomDetailPage')
const OPEN = 1

export function useBrandRoom() {
  const user = useUserStore()
  const query = reactive({ brand: '', room: '', inviteCode: '' })
  const {
    record: room,
    state,
    open: load,
  } = useRecord((brand: string, id: string) => orMissing(brandRoomApi.getRoom(brand, id), REFUSED.notThere), {
    failure: '加载包间详情失败',
  })
  const isLoading = computed(() => state.value === 'loading')
  /** Without the code by which the member came: whoever passes the room on invites to it themselves. */
  const shareQuery = computed(() => `brand_id=${query.brand}&room_id=${query.room}`)
  const canJoin = computed(() => !!room.value && roomStatus(room.value) === OPEN && !room.value.is_member)

  async function reload(): Promise<void> {
    await load(query.brand, query.room)
  }

  function open({ brand_id = '', room_id = '', invite_code = '', room_code = invite_code }: Record<string, string>): Promise<void> {
    Object.assign(query, { brand: brand_id, room: room_id, inviteCode: room_code })
    return reload()
  }

  const { busy: joining, run: join } = useAction(async () => {
    if (!user.isLoggedIn) return openLogin()
    const isSure = await confirmDialog({
      title: say('joinRoomTitle'),
      note: say('confirmJoinContent'),
      yes: say('joinYes'),
      no: say('joinNo'),
    })
    if (!isSure) return
    try {
      // Nobody is in before the server has said so.
      if (!(await brandRoomApi.join(query.brand, query.room, { invite_code: query.inviteCode }))) return
      showToast(say('joinSuccessToast'), { done: true })
      // The member is in, also where the room does not load again.
      if (room.value) room.value = { ...room.value, is_member: true }
      void reload()
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('networkErrorToast')))
      // It may be full by now, or the member in it already.
      if (isRefusal(error)) void reload()
    }
  })

  /** The link brings the friend here, and its code tells whom both thank for it. */
  const isInviting = ref(false)
  async function invite(): Promise<void> {
    if (!user.isLoggedIn) return void openLogin()
    if (isInviting.value) return
    isInviting.value = true
    const copied = say('inviteLinkCopiedToast')
    try {
      // Without a code the link still leads here, but an empty answer is no invitation.
      const answer = await brandRoomApi.invite(query.brand, query.room).catch(() => ({}))
      if (!answer) return
      const { invite_code: code = '' } = bodyOf<{ invite_code?: string }>(answer)
      const words = say(code ? 'inviteClipText' : 'inviteClipSimple', { code })
      // The member's own code is another one, and goes with every link.
      const place = { brand_id: query.brand, room_id: query.room, room_code: code }
      await copyText(`${words}\n${buildShareLink(pageUrl('/pages/marketing/brand-room/detail', place))}`, copied)
    } finally {
      isInviting.value = false
    }
  }

  return { room, state, isLoading, shareQuery, canJoin, joining, isInviting, open, reload, join, invite }
}
