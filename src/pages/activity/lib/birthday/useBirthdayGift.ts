/** A friend's birthday with a gift to send, or one's own with those that came. */
import { computed, reactive, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { activityApi, type BirthdayFriend } from '@/api/modules/activity'
import { userApi, type UserProfile } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { useBalance } from '@/composables/useBalance'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { textIn, type Foreign } from '@/utils/fields'
import { accountOf } from '@/subjects/eggs/account'
import { missingEggs } from '@/subjects/eggs/missing'
import { textsOf } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'
import { birthdayGift, birthdayReceipt } from './birthday'

const say = textsOf('birthdayGiftPage')

export function useBirthdayGift() {
  const { leave } = usePageTimers()
  const once = requestKeys()
  const isMember = ref(false)
  const linkFriend = reactive({ id: '', name: '' })

  const shop = useRecord(
    (userId: string) =>
      // Without any gifts the page still has a friend.
      orMissing(
        activityApi.getBirthdayGifts(userId ? { user_id: userId } : {}).then((answer) => ({ ...answer, list: answer?.list ?? [] })),
        REFUSED.memberMissing,
      ),
    { failure: '加载礼物列表失败:' },
  )
  const self = useRecord(() => userApi.getUserInfo(), { failure: '加载用户数据失败:' })
  const account = useRecord(() => userApi.getUserBalance(), { failure: '加载用户数据失败:', keeps: true })
  useBalance(account.reload)
  const history = useRecord(() => activityApi.getBirthdayGiftHistory(), { failure: '加载礼物记录失败:' })

  /** Whoever opens the link to their own birthday is no friend. */
  const isOwn = computed(() => !linkFriend.id || (isMember.value && linkFriend.id === String(getStoredUserInfo()?.id)))
  const friend = computed<Partial<BirthdayFriend>>(() => shop.record.value?.friend ?? { id: Number(linkFriend.id) })
  const friendName = computed(() => friend.value.nickname || linkFriend.name || say('friendDefault'))
  const gifts = computed(() => (shop.record.value?.list ?? []).map(birthdayGift))
  const received = computed(() => (history.record.value?.list ?? []).map(birthdayReceipt))
  const hasNoGifts = computed(() => !received.value.length && ['ready', 'missing'].includes(history.state.value))
  const hasLostGifts = computed(() => history.state.value === 'error')
  const ownName = computed(
    () => textIn(self.record.value as Foreign<UserProfile & { name: string }>, 'nickname', 'name') || say('meDefault'),
  )
  const balance = computed(() => accountOf(account.record.value).balance)

  const category = ref('all')
  const shown = computed(() => gifts.value.filter((gift) => category.value === 'all' || gift.category === category.value))
  const giftId = ref(0)
  const gift = computed(() => gifts.value.find(({ id }) => id === giftId.value))
  const wish = ref('')
  const keptForm = useKeptForm()
  const missing = computed(() => missingEggs(gift.value?.points ?? 0, balance.value))
  /** Without an answer about the balance the server decides. */
  const canSend = computed(() => !!gift.value && !missing.value)

  function open({ user_id = '', name = '' }: Record<string, string>): void {
    Object.assign(linkFriend, { id: Number(user_id) > 0 ? user_id : '', name })
    isMember.value = !!getAccessToken()
    keptForm.keep(`birthday_wish_${linkFriend.id}`, reactive({ wish }), 'wish')
    void shop.open(linkFriend.id)
    if (isMember.value) [self, account, history].forEach((record) => void record.open())
  }
  const reopen = () => open({ user_id: linkFriend.id, name: linkFriend.name })

  /** What could not be sent may be gone: the page shows what there is. */
  const { busy: sending, run: deliver } = useAction(
    async (to_user_id: number, gift_id: number) => {
      await activityApi.sendBirthdayGift({ ...once({ to_user_id, gift_id }), wish: wish.value })
      keptForm.forget()
      showToast(say('sentToast'), { done: true })
      await leave(goBack, 2000)
    },
    { reread: shop.reload },
  )
  const { run: send } = useAction(async () => {
    const [chosen, to] = [gift.value, friend.value.id]
    if (!canSend.value || !chosen || !to) return
    const isSure = await confirmDialog({
      title: say('confirmSendTitle'),
      note: say('confirmSendContent', { name: friendName.value, gift: chosen.name, points: chosen.points }),
      yes: say('send'),
      no: say('keep'),
    })
    if (isSure) await deliver(to, chosen.id)
  })

  const { run: remind } = useAction(async () => {
    const wish = !friend.value.is_reminded
    const { is_reminded = wish } = bodyOf(await activityApi.setBirthdayReminder(friend.value.id!, wish))
    shop.record.value = { ...shop.record.value!, friend: { ...shop.record.value!.friend!, is_reminded } }
    showToast(say(is_reminded ? 'reminderSetToast' : 'reminderOffToast'), { done: true })
  })

  return {
    open,
    reopen,
    isMember,
    isOwn,
    state: shop.state,
    shop: shop.record,
    self: self.record,
    friend,
    friendName,
    ownName,
    received,
    hasNoGifts,
    hasLostGifts,
    balance,
    gifts,
    category,
    shown,
    giftId,
    gift,
    wish,
    missing,
    canSend,
    sending,
    send,
    remind,
  }
}
