/** A table's code was scanned: what it costs, what it brings, and starting the clock. */
import { computed, ref, shallowRef } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { dataOfResult, wasRefused } from '@/api/helpers'
import { venueApi, type VenueScanInfo } from '@/api/modules/venue'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { useUserStore } from '@/stores/user'
import { showToast } from '@/utils/dialog'
import { numberIn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openPage, pageUrl } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { scanInfoOf } from './records'

/** What the code itself says is shown as long as the server has told nothing: anybody can print a lower price. */
function readGiven(data = ''): VenueScanInfo | undefined {
  if (!data) return undefined
  try {
    const info = scanInfoOf(JSON.parse(data) ?? {})
    return info.venue.name ? info : undefined
  } catch (error) {
    logger.error('解析数据失败', error)
    return undefined
  }
}

/** `refusal` is what the server said in place of telling about the venue. */
type ScannedVenue = VenueScanInfo & { refusal?: string }

export function useVenueScan() {
  const venueId = ref(0)
  const givenInfo = shallowRef<VenueScanInfo>()
  const member = () => useUserStore().userInfo
  const { leave } = usePageTimers()

  const { record, state, open, reload } = useRecord<ScannedVenue, [number]>(async (id) => {
    try {
      const found = dataOfResult(await venueApi.handleVenueScan({ venue_id: id, user_id: member()?.id ?? 0 }))
      return found ? scanInfoOf(found) : (givenInfo.value ?? scanInfoOf({}))
    } catch (error) {
      const { bizCode, code } = error as { bizCode?: unknown; code?: unknown }
      // A status alone may mean that this server never tells of its venues.
      const wasSaid = (bizCode ?? code ?? '') !== ''
      if (wasSaid && isRefused(error, REFUSED.notThere) && !givenInfo.value) return undefined
      if (!wasRefused(error)) throw error
      // The member can still try to begin: then the server decides.
      return { ...(givenInfo.value ?? scanInfoOf({})), refusal: reasonOr(error, '') }
    }
  })
  const info = computed((): ScannedVenue | undefined => record.value ?? (state.value === 'missing' ? undefined : givenInfo.value))

  function scan(query: { venue_id?: string; data?: string }): Promise<void> {
    venueId.value = Number.parseInt(query.venue_id ?? '', 10) || 0
    givenInfo.value = readGiven(query.data)
    return open(venueId.value)
  }

  const openSession = (id: number) => openPage(pageUrl('/pages/venue/order-detail', { id }), { replace: true })

  const { busy, run: start } = useAction(async () => {
    const open = info.value?.order
    if (open) {
      showToast(t('venueConfirmPage.existingToast'))
      return open.id ? leave(() => openSession(open.id)) : undefined
    }
    const { id = 0, nickname = '', phone = '' } = member() ?? {}
    try {
      const { hourly_rate, is_free } = info.value?.venue ?? {}
      const shownRate = hourly_rate ?? (is_free ? 0 : undefined)
      const body = { venue_id: venueId.value, user_id: id, user_name: nickname, user_phone: phone, hourly_rate: shownRate }
      const order_id = numberIn(dataOfResult(await venueApi.confirmVenueScan(body)), 'order_id')
      showToast(t('venueConfirmPage.entrySuccess'), { done: true })
      await leave(() => (order_id ? openSession(order_id) : openPage('/pages/venue/orders', { replace: true })), 1500)
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, t('venueConfirmPage.entryFailed')))
      // The clock may run, and only the answer got lost; or it costs more by now.
      if (!wasRefused(error) || isRefused(error, REFUSED.priceChanged)) void reload()
    }
  })

  return { info, state, scan, reload, busy, start, openSession }
}
