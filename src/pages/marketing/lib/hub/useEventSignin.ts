/** An event where members check in: what it is, and the place and photos that somebody gets ready. Nothing is sent. */
import { computed, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orSaidMissing } from '@/api/helpers'
import { marketingApi, type EventCheckin } from '@/api/modules/marketing'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { flagIn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { choosePlace } from '@/utils/location/place'

const REFUSED_PRIVACY = 112

/** What an event looks like, for a page that was opened without one. */
const sample = (): EventCheckin => ({
  id: 1,
  name: t('eventSigninPage.sampleName'),
  description: t('eventSigninPage.sampleAbout'),
  timeRange: '2026.07.15 08:00 - 18:00',
  records: [
    { id: 1, date: '07/14', time: '09:30' },
    { id: 2, date: '07/13', time: '10:15' },
  ],
})

export function useEventSignin() {
  const {
    record,
    state,
    open: load,
  } = useRecord(async (id: string) => bodyOf(await orSaidMissing(marketingApi.getEventCheckin(id), REFUSED.notThere)) as EventCheckin)
  // Without an id no load is begun, so `state` alone must not decide that the page is loading.
  const hasId = ref(false)
  const isLoading = computed(() => hasId.value && state.value === 'loading')
  const isMissing = computed(() => state.value === 'missing')
  // True whenever no record is held, so also during a first load, not just on a page opened
  // without an id.
  const isExample = computed(() => !record.value)
  const event = computed(() => record.value ?? sample())
  const isCheckedIn = computed(() => flagIn(event.value, 'today_checked'))
  const days = computed(() => event.value.records ?? [])

  // An empty id asks the server for nothing and leaves `event` as it was: the sample, where no
  // record was loaded before.
  async function open(id = ''): Promise<void> {
    hasId.value = !!id
    if (!id) return
    await load(id)
  }

  const place = ref('')
  async function pickPlace(): Promise<void> {
    try {
      const { name, address } = await choosePlace()
      // `||` and not `??`, so that an empty name gives way to the address as well.
      place.value = name || address
    } catch (failure) {
      // What is thrown may be null or lack these fields; without the defaults, `includes` below
      // would itself throw.
      const { errMsg = '', errno, errCode } = (failure ?? {}) as { errMsg?: string; errno?: number; errCode?: number }
      // Whoever cancels keeps the place picked before and is told nothing.
      if (errMsg.includes('cancel')) return
      if (errMsg.includes('privacy') || (errno ?? errCode) === REFUSED_PRIVACY)
        return showToast(t('eventSigninPage.privacyTip'), { duration: 3000 })
      showToast(t('eventSigninPage.locationFailed'))
    }
  }

  return { event, isCheckedIn, days, isExample, isLoading, isMissing, place, open, pickPlace }
}
