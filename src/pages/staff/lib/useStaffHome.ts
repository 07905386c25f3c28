/** A staff member's own page: who they are here, their code, and what they did today and this month. */
import { onUnload } from '@dcloudio/uni-app'
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { staffApi, type StaffMember } from '@/api/modules/staff'
import { staffCodesApi, type StaffFigures, type StaffQrCode } from '@/api/modules/staff-codes'
import { useAction, useReading } from '@/composables/useAction'
import { getAccessToken, onSessionCleared } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf, withoutNulls } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { reasonOr } from '@/utils/request'
import { isPassing, isRefusal } from '@/utils/request/errors'
import { hushFailure } from '@/utils/request/failure-words'
import { dayText } from '@/utils/server-time'
import { readStaff } from '@/subjects/brands/staff-rights'
import { APP_ICON } from '@/subjects/share'
import { resolveImageUrl, siteRoot } from '@/utils/server-address'
import { isForSeveral, reasonFor } from './staff-failures'

/** What an answer leaves out is none. */
const FIGURES: StaffFigures = { tickets: 0, face_value: 0, new_customers: 0, old_customers: 0 }
const figuresIn = (answer: Partial<StaffFigures> = {}): StaffFigures => ({ ...FIGURES, ...withoutNulls(answer) })
const NOBODY: Required<StaffMember> = {
  id: 0,
  merchant_id: 0,
  brand_id: 0,
  store_id: 0,
  name: '',
  brand_name: '',
  brand_logo: '',
  store_name: '',
  role: '',
}
const NO_CODE: StaffQrCode = { qr_code_key: '', qr_code_url: '', qr_image: '', scene: '' }
const say = textsOf('staffIndexPage')

const reasonOf = (error: unknown) =>
  reasonFor(error, {
    noStaff: say('errNoProfile'),
    several: say('errMultipleProfiles'),
    sessionOver: say('errSessionExpired'),
    failed: say('errLoadFailed'),
  })

/** The page says what failed: a toast would say it twice. */
const hushed = <Answer,>(call: Promise<Answer>): Promise<Answer> =>
  call.catch((error: unknown) => {
    hushFailure()
    throw error
  })

export function useStaffHome() {
  /** Told by each load, so that whoever looks on learns of a login. */
  const isLoggedIn = ref(false)
  const profile = reactive<StaffMember>({ ...NOBODY })
  const permissions = ref<string[]>([])
  const qrcode = reactive<StaffQrCode>({ ...NO_CODE })
  /** Unknown until the server has told them. */
  const figures = shallowRef<{ name: string; daily: StaffFigures; monthly: StaffFigures }>()
  const problem = ref('')
  /** The way on is the page of one of the brands. */
  const isSeveral = ref(false)
  /** There is something to show, whatever else failed. */
  const isReady = ref(false)

  const {
    busy,
    error,
    run: load,
  } = useReading(async () => {
    isLoggedIn.value = !!getAccessToken()
    if (!isLoggedIn.value) return forget()
    // What stands above the rest stays until it is known: nothing may move up under a finger.
    if (!isReady.value) problem.value = ''
    const today = dayText()
    const [code, work] = await Promise.allSettled([
      hushed(staffCodesApi.getMyCode()),
      hushed(staffCodesApi.getMyPerformance({ date: today, month: today.slice(0, 7) })),
    ])
    if (code.status === 'fulfilled') {
      Object.assign(profile, code.value?.staff)
      Object.assign(qrcode, code.value?.qrcode)
    }
    if (work.status === 'fulfilled') {
      const { staff, daily, monthly } = work.value ?? {}
      Object.assign(profile, staff)
      figures.value = {
        name: staff?.name || profile.name || '',
        daily: figuresIn(daily),
        monthly: figuresIn(monthly),
      }
    }
    const [who] = await Promise.allSettled([readProfile()])
    // Refused, the list of rights is empty. Whether somebody works here, the other two say.
    const isBarred = who.status === 'rejected' && isRefusal(who.reason) && !isPassing(who.reason)
    if (isBarred) permissions.value = []
    const failed = [code, work, ...(isBarred ? [] : [who])].find((one) => one.status === 'rejected')
    problem.value = failed ? reasonOf(failed.reason) : ''
    isSeveral.value = isForSeveral(failed?.reason)
    isReady.value ||= code.status === 'fulfilled' || work.status === 'fulfilled' || permissions.value.length > 0
  })

  /** Whoever logs in next may be somebody else. */
  function forget(): void {
    isLoggedIn.value = isReady.value = false
    figures.value = undefined
    permissions.value = []
    bindLink.value = ''
    Object.assign(profile, NOBODY)
    Object.assign(qrcode, NO_CODE)
  }
  // At once: the login opens over this page, which may not load again before somebody else is in.
  onUnload(onSessionCleared(forget))

  /** Without its answer nobody knows what is open to this person: the page keeps what it knew. */
  async function readProfile(): Promise<void> {
    const answer = bodyOf(await staffApi.getStaffBrandProfile({ brand_id: numberOf(profile.brand_id) }))
    const staff = readStaff(answer)
    permissions.value = staff.permissions
    Object.assign(profile, answer.staff)
    if (staff.role) profile.role = staff.role
    if (answer.brand_name) profile.brand_name = answer.brand_name
    if (answer.store_name) profile.store_name = answer.store_name
    if (answer.brand_id) profile.brand_id = answer.brand_id
    if ('store_id' in answer) profile.store_id = numberOf(answer.store_id)
  }

  const storeLabel = (id: number) => (id === profile.store_id && profile.store_name) || t('staffShared.storeNumber', { id })
  const identity = computed(() => {
    if (!isLoggedIn.value) return say('identityGuest')
    const name = profile.name || figures.value?.name || say('staffFallback')
    const storeId = numberOf(profile.store_id)
    return storeId > 0 ? say('identityWithStore', { name, storeId: String(storeId), store: storeLabel(storeId) }) : name
  })

  const isLogoBroken = ref(false)
  watch(
    () => profile.brand_logo,
    () => {
      isLogoBroken.value = false
    },
  )
  const logo = computed(() => (!isLogoBroken.value && resolveImageUrl(profile.brand_logo)) || APP_ICON)

  const bindLink = ref('')
  const { busy: binding, run: bind } = useAction(async () => {
    try {
      const { url } = bodyOf(await staffCodesApi.getBindCode({ brand_id: numberOf(profile.brand_id) }))
      if (url) bindLink.value = siteRoot + url
      else showToast(say('bindCodeFail'))
    } catch (error) {
      showToast(getAccessToken() ? reasonOr(error, say('bindCodeFail')) : say('errSessionExpired'))
    }
  })

  return {
    isLoggedIn,
    profile,
    permissions,
    qrcode,
    figures,
    problem: computed(() => problem.value || (error.value ? say('errLoadFailed') : '')),
    isSeveral,
    isReady,
    busy,
    load,
    identity,
    storeLabel,
    logo,
    isLogoBroken,
    bindLink,
    binding,
    bind,
  }
}
