/** Giving somebody gold eggs: who gets them, how many there are, how many it shall be, and sending them once. */
import { computed, reactive, ref, watchEffect } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { bodyOf } from '@/api/helpers'
import { donateApi, type DonateCreator } from '@/api/modules/donate'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { accountOf } from '@/subjects/eggs/account'
import { missingEggs } from '@/subjects/eggs/missing'
import { showToast } from '@/utils/dialog'
import { countOf, flagIn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { isPassing, isRefusal } from '@/utils/request/errors'
import { requestKeys } from '@/utils/request-key'

const READ_MS = 1500

/** Nothing only where the server says that there is nobody: some have no page about each member, who can be given eggs all the same. */
const readCreator = (id: string) =>
  donateApi.getCreatorProfile(id).then(
    (answer) => bodyOf(answer) as DonateCreator,
    (error: unknown) => {
      if (isRefused(error, REFUSED.memberMissing)) return undefined
      // Asked again, such a server would say the same.
      if (isRefusal(error) && !isPassing(error)) return {} as DonateCreator
      throw error
    },
  )

/** `first` is the amount chosen at the start; one is always chosen then. The logs begin with the other two. */
export function useTip({ first = 0, creatorLog = '', balanceLog = '' } = {}) {
  const creator = useRecord(
    async (id: string) => {
      const found = id ? await readCreator(id) : undefined
      return found && { ...found, nickname: found.nickname || found.name || '', is_verified: flagIn(found, 'is_verified') }
    },
    { failure: creatorLog },
  )
  // An account of which nothing was ever said holds nothing.
  const account = useRecord(
    async (): Promise<Partial<Awaited<ReturnType<typeof donateApi.getDonateBalance>>>> =>
      (await donateApi.getDonateBalance()) || account.record.value || {},
    { failure: balanceLog },
  )
  const wantedCreator = ref('')
  /** Who was named gets the eggs, also where nobody could say more about them. */
  const receiverId = computed(() => creator.record.value?.id || (creator.state.value !== 'missing' && wantedCreator.value) || 0)
  function load(creatorId: string) {
    wantedCreator.value = creatorId
    keptForm.keep(`tip_${creatorId}`, reactive({ message }), 'message')
    return Promise.all([creator.open(creatorId), account.open()])
  }
  /** Only at first: another try must not take away the form. */
  const isLoading = ref(true)
  watchEffect(() => {
    isLoading.value &&= [creator, account].some(({ state }) => state.value === 'loading')
  })

  /**
   * What can be given, where the server tells it apart from eggs that only buy things. Unknown while the account could not be
   * read: nobody is told then that they are short of eggs.
   */
  const balance = computed(() => {
    const { giveable_integral: free, balance: eggs, integral_balance } = account.record.value ?? {}
    return account.record.value && Math.max(0, free ?? (countOf(eggs, integral_balance) || (accountOf(account.record.value).balance ?? 0)))
  })

  const chosen = ref(first)
  const ownAmount = ref('')
  const message = ref('')
  const keptForm = useKeptForm()
  const amount = computed(() => Math.max(0, ownAmount.value ? Number.parseInt(ownAmount.value, 10) || 0 : chosen.value))
  const isShort = computed(() => !busy.value && missingEggs(amount.value, balance.value) > 0)
  /** Said to whoever has more eggs than they may still give today. */
  const limit = computed(() =>
    isShort.value && balance.value! < (accountOf(account.record.value).withdrawable ?? 0) ? t('tipParts.limit', { n: balance.value! }) : '',
  )
  const mayTip = computed(() => !!receiverId.value && balance.value !== undefined && amount.value > 0 && !isShort.value)

  function choose(value: number): void {
    chosen.value = value === chosen.value && !first ? 0 : value
    ownAmount.value = ''
  }
  function type(text: string): void {
    ownAmount.value = text
    if (text && !first) chosen.value = 0
  }

  const { leave } = usePageTimers()
  let once = requestKeys()
  /** The page goes back once it has worked, and takes no other tip until then. */
  const { busy, run: send } = useAction(async (give: (marked: typeof once) => Promise<unknown>, thanks: string) => {
    // Only the server knows what is left: the eggs may be gone without an answer, or have gone with an earlier one.
    const answer = await give(once).finally(() => void account.reload())
    // Only a server that says something has taken the tip: the next try is the same wish.
    if (!answer) return
    // Whoever looked at the ranking meanwhile comes back to this page, and may give as much again.
    once = requestKeys()
    keptForm.forget()
    showToast(thanks, { done: true })
    chosen.value = first
    ownAmount.value = message.value = ''
    await leave(goBack, READ_MS)
  })

  return {
    creator: creator.record,
    creatorState: creator.state,
    receiverId,
    name: computed(() => creator.record.value?.nickname || ''),
    balance,
    balanceFailed: computed(() => account.state.value === 'error'),
    load,
    reloadCreator: creator.reload,
    reloadBalance: account.reload,
    isLoading,
    chosen,
    own: ownAmount,
    message,
    amount,
    isShort,
    limit,
    mayTip,
    choose,
    type,
    busy,
    send,
    /** What the button says while nothing can be sent yet, whatever the amount. */
    obstacle: computed(() => (receiverId.value ? '' : t('tipParts.nobody'))),
  }
}

export type TipForm = ReturnType<typeof useTip>
