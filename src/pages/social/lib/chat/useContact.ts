/** Whom the member writes to, and whether they may. */
import { computed, reactive, ref } from 'vue'
import type { PropLook } from '@/subjects/eggs/prop-kinds'
import { privateChatApi, type PrivateContact, type PrivateTarget } from '@/api/modules/private-chat'
import { endLoading } from '@/composables/useLoadTimeout'
import { isNo, numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { isAlreadyTold, isRefusal } from '@/utils/request'
import { resolveImageUrl } from '@/utils/server-address'

export interface PrivateChatContact {
  nickname: string
  avatar: string
  isCreator: boolean
  /** Set where the member writes in the name of a brand. */
  ownName: string
  ownAvatar: string
  /** Gold eggs that may go into red packets. */
  available: number
  /** Above 0, red packets are for members from this level on. */
  packetLevel: number
  /** So long a packet waits for being opened; 0 where the server doesn't say. */
  packetHours: number
  /** What the member's own words bring with them. */
  effect?: PropLook
  remedy?: PrivateContact['remedy']
}

/** Between members; with a brand all is open. */
export interface PrivateChatPermissions {
  can_send: boolean
  can_open: boolean
  permission_hint: string
  is_followed: boolean
  is_mutual: boolean
  has_sent: boolean
  has_replied: boolean
  level_allowed: boolean
}

export function useContact(target: () => PrivateTarget) {
  const contact = reactive<PrivateChatContact>({
    nickname: '',
    avatar: '',
    isCreator: false,
    ownName: '',
    ownAvatar: '',
    available: 0,
    packetLevel: 0,
    packetHours: 0,
  })
  const permissions = reactive<PrivateChatPermissions>({
    can_send: true,
    can_open: true,
    permission_hint: '',
    is_followed: false,
    is_mutual: false,
    has_sent: false,
    has_replied: false,
    level_allowed: true,
  })
  /** "closed" only when the server says so; without a connection it may be open. */
  const state = ref<'loading' | 'ready' | 'closed' | 'error'>('loading')
  endLoading(state, 'error')

  async function load(): Promise<boolean> {
    try {
      const answer = await privateChatApi.getPrivateContact(target(), true)
      if (!answer) {
        if (state.value !== 'ready') state.value = 'closed'
        return false
      }
      contact.nickname = answer.nickname || t('chatPage.brand')
      contact.avatar = resolveImageUrl(answer.avatar)
      contact.ownName = answer.own_name ?? ''
      contact.ownAvatar = resolveImageUrl(answer.own_avatar)
      contact.available = numberOf(answer.available_integral)
      contact.effect = answer.effect
      contact.remedy = answer.remedy
      contact.packetLevel = numberOf(answer.packets_from_level)
      contact.packetHours = numberOf(answer.packet_hours)
      contact.isCreator = numberOf(answer.daren_status, answer.user_daren_status) === 1
      // With a brand all is open, whatever its record says.
      if (target().to_user_id)
        Object.assign(permissions, {
          can_send: !isNo(answer.can_send),
          can_open: !isNo(answer.can_open),
          level_allowed: !isNo(answer.level_allowed),
          permission_hint: answer.permission_hint ?? '',
          is_followed: !!answer.is_followed,
          is_mutual: !!answer.is_mutual,
          has_sent: !!answer.has_sent,
          has_replied: !!answer.has_replied,
        })
      state.value = 'ready'
      return true
    } catch (error) {
      const isRefused = !isAlreadyTold(error) && isRefusal(error)
      // Once the conversation stands, a later failure takes nothing away.
      if (state.value !== 'ready') state.value = isRefused ? 'closed' : 'error'
      return false
    }
  }

  /** What opens the door. Where the server doesn't say, following does, for one message. */
  const remedy = computed(() => {
    if (!target().to_user_id || target().merchant_id || permissions.can_send) return ''
    return contact.remedy ?? (permissions.is_followed ? '' : 'follow')
  })

  return { contact, permissions, state, load, remedy }
}
