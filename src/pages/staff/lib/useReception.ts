/** A guest who has scanned a staff member's code: tells the server of the visit, from where, and then shows the brand. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { staffCodesApi, type StaffReceptionAnswer } from '@/api/modules/staff-codes'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { countOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { getLocationCompat, type Position } from '@/utils/location'
import { logger } from '@/utils/log'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { randomText } from '@/utils/request-key'
import { readStaffCode, type StaffCode } from './staff-code'
import { reasonFor } from './staff-failures'
// #ifndef H5
import { isPlaceExact } from '@/utils/location'
// #endif

const TOLD_MS = 2200
/** So long the note about the missing place can be read. */
const NOTE_MS = 650
const MOST_DEVICE = 64
const HOME = '/pages/home/index'

function deviceText(): string {
  try {
    const { deviceBrand, brand, model, deviceModel, platform } = uni.getSystemInfoSync() as unknown as Record<string, string | undefined>
    return [deviceBrand || brand, deviceModel || model, platform].filter(Boolean).join(' ').slice(0, MOST_DEVICE)
  } catch {
    return 'miniprogram'
  }
}

/** A rough place may lie streets away from the store that somebody stands in: it says nothing. */
async function findPlace(): Promise<Position | undefined> {
  const place = await new Promise<Position | undefined>((resolve) => {
    getLocationCompat({ isHighAccuracy: true, success: resolve, fail: () => resolve(undefined) }).catch(() => resolve(undefined))
  })
  // #ifndef H5
  if (place && !(await isPlaceExact())) return undefined
  // #endif
  return place
}

type Step = 'Ready' | 'Locating' | 'Recording' | 'Done' | 'Failed'

export function useReception() {
  const say = textsOf('staffScanEntryPage')
  const { leave } = usePageTimers()
  /** All tries of this page are one visit. */
  const requestId = `sp_${Date.now().toString(36)}_${randomText()}`
  const code = ref<StaffCode>()
  const isValid = computed(() => !!code.value && (!!code.value.key || code.value.staffId > 0))
  const isLoggedIn = ref(!!getAccessToken())
  const isDone = ref(false)
  const step = ref<Step>('Ready')
  const hasPlace = ref(false)
  const notice = ref('')
  const problem = ref('')
  /** Whoever comes back from the login page without a login isn't sent there again. */
  let wasSent = false

  const open = (query: Record<string, string>) => void (code.value = readStaffCode(query))

  function show(): void {
    if (!isValid.value) return
    isLoggedIn.value = !!getAccessToken()
    if (isLoggedIn.value) {
      wasSent = false
      void submit()
    } else if (!wasSent) {
      wasSent = true
      void openLogin()
    }
  }

  async function goOn({ merchant_id, brand_id, homepage_id }: StaffReceptionAnswer): Promise<void> {
    const [id, brand, homepage] = [countOf(merchant_id), countOf(brand_id), countOf(homepage_id)]
    if (!id) return void openPage(HOME)
    const url = pageUrl('/pages/venue/brand/index', { id, brand_id: brand || '', homepage_id: homepage || '' })
    if (!(await openPage(url, { replace: true, missing: '' }))) void openPage(url, { relaunch: true })
  }

  const { busy: isSubmitting, run: submit } = useAction(async () => {
    if (!isLoggedIn.value || isDone.value) return
    problem.value = ''
    step.value = 'Locating'
    const place = await findPlace()
    hasPlace.value = !!place
    if (!place) {
      notice.value = say('locMissingNotice')
      showToast(notice.value, { duration: TOLD_MS })
    }
    step.value = 'Recording'
    try {
      const { key, staffId } = code.value!
      const rawAnswer = await staffCodesApi.recordReception({
        request_id: requestId,
        device: deviceText(),
        source: 'mp',
        ...(key ? { scan_key: key } : { staff_id: staffId }),
        ...(place && { lat: place.latitude, lng: place.longitude, accuracy: place.accuracy }),
      })
      isDone.value = true
      step.value = 'Done'
      const answer: StaffReceptionAnswer = bodyOf(rawAnswer)
      // A field that is missing says nothing; an empty one says no.
      if (!rawAnswer || ('lbs_ok' in answer && Number(answer.lbs_ok ?? 0) === 0)) showToast(say('toastOutOfStore'), { duration: TOLD_MS })
      await leave(() => goOn(answer), notice.value ? NOTE_MS : 0)
    } catch (error) {
      logger.warn('到店接待未记录:', error)
      problem.value = reasonFor(error, {
        noStaff: say('errNoStaffProfile'),
        sessionOver: say('errLoginExpired'),
        failed: say('errSubmitFailed'),
      })
      step.value = 'Failed'
    }
  })

  return { code, isValid, isLoggedIn, isSubmitting, isDone, step, hasPlace, notice, problem, requestId, open, show, submit }
}
