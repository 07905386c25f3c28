/** Checking in at the shop one stands in: that of the code that was scanned, else the nearest, or a brand's nearest. */
import { computed, ref } from 'vue'
import { isNotThere, REFUSED } from '@/api/codes'
import { bodyOf, orSaidMissing } from '@/api/helpers'
import { checkInApi, type CheckInRecord, type CheckInState } from '@/api/modules/check-in'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { askAboutPlace, getPlaceWithin } from '@/utils/location'
import { openLogin } from '@/utils/navigation'
import { hushFailure } from '@/utils/request/failure-words'
// #ifndef H5
import { isPlaceExact, requestLocationPermission } from '@/utils/location'
import { offerExactPlace, offerPlaceSettings } from '@/utils/location/place'
// #endif

const PLACE_MS = 5000

async function placeNow() {
  const place = await getPlaceWithin(PLACE_MS)
  return place && { latitude: place.latitude, longitude: place.longitude }
}

/** Whoever has refused to say where they are, or says it roughly, may change that here, except in a browser. */
async function mayLocate(): Promise<boolean> {
  // #ifndef H5
  if (!(await requestLocationPermission())) return offerPlaceSettings({ title: t('checkinPage.noPlace') })
  if (!(await isPlaceExact())) return offerExactPlace()
  // #endif
  return true
}

export function useCheckIn() {
  /** Not every server knows of it. */
  const isOffered = ref(true)
  const { record, state, reload, ...page } = useRecord(
    async (store_id: string, brand_id?: string) => {
      const place = await placeNow()
      const askedIds = { ...(store_id && { store_id }), ...(brand_id && { brand_id }) }
      const answer = await orSaidMissing(checkInApi.getCheckIn({ ...askedIds, ...place }), REFUSED.notThere).catch((error: unknown) => {
        if (!isNotThere(error)) throw error
        hushFailure()
        isOffered.value = false
        return undefined
      })
      // Where no store was asked for, none can be gone.
      if (!answer && !store_id && !brand_id) isOffered.value = false
      return answer && (bodyOf(answer) as CheckInState)
    },
    // The phone is asked first where it is.
    { patience: PLACE_MS + 6000 },
  )
  async function open(storeId: string, brandId?: string): Promise<void> {
    await askAboutPlace()
    await page.open(storeId, brandId)
  }
  const records = computed(() => record.value?.records ?? [])

  const { busy, run: checkIn } = useAction(
    async () => {
      const { store, is_done } = record.value ?? {}
      if (is_done || !store) return
      if (!getAccessToken()) return void openLogin()
      if (!(await mayLocate())) return
      // Where one stands now, not where the page was opened.
      const place = await placeNow()
      if (!place) return showToast(t('checkinPage.noPlace'))
      const done = bodyOf(await checkInApi.checkIn({ store_id: store.id, ...place }))
      const { points = record.value!.points } = done
      record.value = {
        ...record.value!,
        points,
        is_done: true,
        records: done.date ? [done as CheckInRecord, ...records.value] : records.value,
      }
      showToast(done.points ? t('checkinPage.checkinOk', { n: done.points }) : t('checkinPage.doneHint'), { done: true })
      if (!done.date) void reload()
    },
    // It may have been done on another phone, or the shop has closed.
    { reread: reload },
  )

  const { run: lookAgain } = useAction(async () => void ((await mayLocate()) && reload()))

  return { isOffered, record, records, state, busy, open, reload, lookAgain, checkIn }
}
