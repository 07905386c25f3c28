/** Machines with something to try, around the member. */
import { computed, ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import type { VendingDeviceRecord } from '@/api/modules/device'
import { trialApi } from '@/api/modules/trial'
import { useAction } from '@/composables/useAction'
import { usePagedList } from '@/composables/usePagedList'
import { showToast } from '@/utils/dialog'
import { presentIn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { getLocationCompat, type Coordinates } from '@/utils/location'
import { askToBeFound } from '@/utils/location/place'
import { logger } from '@/utils/log'
import { toDevice } from '@/subjects/trials/trial-devices'

/** Searched around until the member's place is known. */
const START: Coordinates = { latitude: 22.5, longitude: 113.9 }

export const isOnline = ({ is_online, online, status }: VendingDeviceRecord & { online?: unknown }) =>
  Number(is_online) === 1 || !!online || Number(status) === 1

/** Some servers say nothing of it. */
export const hasState = (device: VendingDeviceRecord & { online?: unknown }) =>
  presentIn(device, 'is_online', 'online', 'status') !== undefined

export const DEVICE_FILTERS = {
  all: () => true,
  online: isOnline,
  stocked: ({ product_count }: VendingDeviceRecord) => Number(product_count) > 0,
}
export type DeviceFilter = keyof typeof DEVICE_FILTERS

export function useNearbyDevices() {
  /** The last one that was found: a later failure searches around it. */
  const place = shallowRef(START)
  const isPlaceKnown = computed(() => place.value !== START)
  const filter = ref<DeviceFilter>('all')
  const list = usePagedList<VendingDeviceRecord>(
    () => trialApi.getNearbyDevices({ lat: place.value.latitude, lng: place.value.longitude, radius: 0, limit: 100 }),
    {
      read: (answer) => extractList<VendingDeviceRecord>(answer).map(toDevice),
      hasMore: () => false,
      failure: '加载设备列表失败:',
    },
  )
  const shown = computed(() => list.items.value.filter(DEVICE_FILTERS[filter.value]))

  const { busy: locating, run: locate } = useAction(async (isAsked = false) => {
    if (isAsked) await askToBeFound()
    await getLocationCompat({
      success: ({ latitude, longitude }) => {
        place.value = { latitude, longitude }
        showToast(t('trialNearbyPage.locationSuccess'), { done: true })
      },
      fail: (error) => {
        logger.warn('定位失败:', error)
        showToast(t('trialNearbyPage.locationFailFallback'))
      },
    })
    void list.refresh()
  })

  return { ...list, shown, filter, isPlaceKnown, locating, locate }
}
