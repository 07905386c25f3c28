/** The member's standing with one brand: level, pass and joining. */
import { onHide, onShow } from '@dcloudio/uni-app'
import { computed, ref, watch } from 'vue'
import { brandApi } from '@/api/modules/brand'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { hushFailure } from '@/utils/request/failure-words'
import { inTime } from '@/utils/within'
import { afterJoining, NO_PASS, NOBODY, passOf, readMembership } from './membership'
import { currentLevel, nextLevel } from './rules'

/** Codes are renewed shortly before they end. */
const renewalAfter = (seconds: number) => Math.max(30, seconds - 20) * 1000

export function useMemberCenter(ids: () => { brand_id: number; homepage_id: number }) {
  const { later } = usePageTimers()
  const { record, state, open, reload } = useRecord(async () => {
    if (!ids().brand_id) return undefined
    return readMembership(ids())
  })

  const brand = computed(() => record.value?.brand ?? { name: '', logo: '' })
  const member = computed(() => record.value?.member ?? NOBODY)
  const levels = computed(() => record.value?.levels ?? [])
  const current = computed(() => currentLevel(levels.value, member.value.level_value))
  const next = computed(() => nextLevel(levels.value, current.value))
  const missing = computed(() => Math.max(0, (next.value?.min_growth ?? 0) - member.value.growth))
  const highlights = computed(() => record.value?.highlights ?? [])
  const products = computed(() => record.value?.products ?? [])

  const pass = ref(NO_PASS)
  /** At the counter nobody must stand there without a code, and without a way to get one. */
  const isPassMissing = ref(false)
  let stopRenewal = () => {}
  let passes = 0

  async function loadPass(): Promise<void> {
    const turn = ++passes
    stopRenewal()
    isPassMissing.value = false
    if (!ids().brand_id || !member.value.is_member || !getAccessToken()) return void (pass.value = NO_PASS)
    // The page says it in the place of the code.
    const answer = await inTime(brandApi.getBrandMemberPass(ids())).catch(() => void hushFailure())
    if (turn !== passes) return
    pass.value = passOf(answer)
    isPassMissing.value = !answer
    if (answer) stopRenewal = later(renewalAfter(pass.value.expires_in), loadPass)
  }
  /** A code that has paid is used up before its time. */
  const { busy: isRenewing, run: renewPass } = useAction(loadPass)
  watch(record, loadPass)
  // Also when the page was left before the first code had come.
  onShow(() => member.value.is_member && loadPass())
  onHide(() => {
    passes++
    stopRenewal()
  })

  const { busy: isJoining, run: join } = useAction(
    async () => {
      if (member.value.is_member) return
      if (!getAccessToken()) return void openLogin()
      try {
        await brandApi.joinBrandMember(ids())
      } catch (error) {
        if (!isAlreadyTold(error)) showToast(reasonOr(error, t('brandMemberPage.joinFailed')))
        return
      }
      showToast(t('brandMemberPage.joinSuccess'), { done: true })
      if (record.value) record.value = afterJoining(record.value)
    },
    { afterwards: reload },
  )

  return {
    record,
    state,
    open,
    reload,
    brand,
    member,
    levels,
    current,
    next,
    missing,
    highlights,
    products,
    pass,
    isPassMissing,
    isRenewing,
    renewPass,
    isJoining,
    join,
  }
}
