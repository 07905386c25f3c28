/** Trading in an old device: which one it is, what it brings in its condition, and the request itself. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { recycleApi } from '@/api/modules/recycle'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { goBack, openLogin } from '@/utils/navigation'
import { marketPriceOf, RECYCLE_CONDITIONS, type RecycleCondition } from '@/subjects/eggs/recycling'
import { requestKeys } from '@/utils/request-key'
import { orByService } from './by-service'
import { RECYCLE_CATEGORIES } from './devices'

const say = textsOf('recycleSubmitPage')

export function useTradeIn() {
  /** A kind of device, or one of those that come in most, which some servers number from 1 as well. */
  const deviceId = ref<number>(RECYCLE_CATEGORIES[0].id)
  // Tells the two numberings apart: with id 2, false means the pad and true the hot product that
  // has this id.
  const isHot = ref(false)
  const condition = ref<RecycleCondition>()

  // Reads the whole list of hot products and picks one by id. An answer without the list counts as
  // an empty one, and no match gives undefined.
  const { record: hotDevice, open: findHotDevice } = useRecord(async (id: number) => {
    const { hotProducts = [] } = bodyOf(await recycleApi.getRecycleHotProducts())
    return hotProducts.find((device) => device.id === id)
  })
  // Undefined for a hot device even if a kind has the same number, and also for an id outside the
  // list, such as 101.
  const kind = computed(() => (isHot.value ? undefined : RECYCLE_CATEGORIES.find(({ id }) => id === deviceId.value)))
  const isKind = computed(() => !!kind.value)
  // As long as the hot device has no name to show, the general word stands in for it.
  const deviceName = computed(() => (kind.value ? t(kind.value.nameKey) : hotDevice.value?.name || say('device')))
  const picture = computed(() => (kind.value ?? RECYCLE_CATEGORIES[0]).image)

  // Zero or NaN leaves the earlier choice alone. Both refs must be set before isKind is read, as
  // it is computed from them: choose(3) is the laptop and needs no lookup, while choose(3, true)
  // and choose(101) ask for the hot products.
  function choose(catId: number, hot = false): void {
    if (!catId) return
    deviceId.value = catId
    isHot.value = hot
    if (!isKind.value) void findHotDevice(catId)
  }

  // Zero until a condition is chosen; the market price is derived from this number.
  const points = computed(() => RECYCLE_CONDITIONS.find(({ key }) => key === condition.value)?.points ?? 0)
  const marketPrice = computed(() => marketPriceOf(points.value))

  const once = requestKeys()
  const { leave } = usePageTimers()
  const { busy, run: file } = useAction(async () => {
    // A refused request would close the page, and what was chosen with it.
    if (!getAccessToken()) return void openLogin()
    const agreed = await confirmDialog({
      title: say('confirmTitle'),
      note: say('confirmContent'),
      yes: say('submitText'),
      no: say('notYet'),
    })
    if (!agreed || !condition.value) return
    // orByService receives a failed request. If it throws, the success toast and the way back
    // below are skipped.
    await recycleApi.fileRecycleRequest(once({ cat_id: deviceId.value, condition: condition.value })).catch(orByService)
    showToast(say('submitSuccess'), { done: true })
    await leave(goBack, 1500)
  })

  return { deviceId, isKind, deviceName, picture, condition, points, marketPrice, choose, busy, file }
}
