/** The races of a quarter, and taking part: free ones at once, others when the money has come. */
import { ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { RACE } from '@/api/codes/race'
import { territoryApi, type TerritoryEvent } from '@/api/modules/territory'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { rowsOf } from '@/utils/fields'
import { payAtHost, untilPaid, type PaymentOrder } from '@/utils/host-payment'
import { textsOf } from '@/utils/i18n'
import { openLogin, openPage } from '@/utils/navigation'
import { readStorageSafe } from '@/utils/storage'

import { signupOf } from './territory'

const say = textsOf('territoryRaces')
export const openMine = () => openPage('/pages/territory/event-mine')

export function useRaces() {
  const {
    record: races,
    state,
    open,
    reload,
  } = useRecord(async (zoneKey: string) => rowsOf(bodyOf(await territoryApi.getTerritoryEvents(zoneKey)).list) as TerritoryEvent[])
  const { isGone, isHere } = usePageTimers()
  /** The one that is being signed up for. */
  const current = ref<number>()

  async function pay(id: number, order: PaymentOrder): Promise<void> {
    const { success, canceled } = await payAtHost(order)
    const signup = async () => {
      const { list } = bodyOf(await territoryApi.getMyTerritoryEvents())
      return rowsOf(list).find((signup) => Number(signup.event_id) === Number(id) && signupOf(signup) === RACE.signed)
    }
    // Only the server knows that the money has come.
    const isPaid = !canceled && (await untilPaid(signup, isGone, { tries: success ? 6 : 1 }))
    showToast(say(isPaid ? 'paid' : success ? 'confirming' : 'notPaid'), { done: !!isPaid })
    if ((isPaid || success) && isHere()) await openMine()
  }

  const { busy, run: signUp } = useAction(takePart, { unsaid: 'territoryRaces.notSigned' })
  async function takePart({ id }: TerritoryEvent) {
    if (!getAccessToken()) return void openLogin()
    current.value = id
    try {
      const { status, pay_ready, pay_params, message } = bodyOf(
        await territoryApi.signUpTerritoryEvent(id, String(readStorageSafe<unknown>('openid', '') || '')),
      )
      // What is left changes at once, however the payment goes.
      void reload()
      if (status === 'signed') showToast(say('signed'), { done: true })
      else if (status !== 'pending_pay') showToast(message || say('isIn'))
      else if (pay_ready && pay_params) await pay(id, pay_params)
      else showToast(say('noChannel'))
    } finally {
      current.value = undefined
      void reload()
    }
  }

  return { races, state, open, reload, busy, current, signUp }
}
