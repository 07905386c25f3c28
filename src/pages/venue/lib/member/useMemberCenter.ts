/** The member's standing with one brand: level, pass and joining. */
import { onHide, onShow } from '@dcloudio/uni-app'
import { computed, ref, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { brandApi, type BrandMemberCenter, type BrandMemberPass } from '@/api/modules/brand'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { rowsOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { hushFailure } from '@/utils/request/failure-words'
import { siteRoot } from '@/utils/server-address'
import { currentLevel, highlightTitle, memberDish, memberGood, nextLevel } from './rules'

const NO_PASS: BrandMemberPass = {
  merchant_id: 0,
  brand_id: 0,
  member_no: '',
  member_level_name: '',
  code: '',
  qr_url: '',
  barcode_url: '',
}
const NOBODY = { is_member: false, level_value: 0, level_name: '', growth: 0, growth_value: 0, join_time: '' }

const passPicture = (address: string) => (!address || /^https?:\/\//i.test(address) ? address : siteRoot + address)

/** Codes are renewed shortly before they end. */
const renewalAfter = (seconds: unknown) => Math.max(30, (Number(seconds) || 120) - 20) * 1000

export function useMemberCenter(ids: () => { brand_id: number; homepage_id: number }) {
  const { later } = usePageTimers()
  const { record, state, open, reload } = useRecord(async () => {
    if (!ids().brand_id) return undefined
    const answer = bodyOf<BrandMemberCenter>(await brandApi.getBrandMemberCenter(ids()))
    return { ...answer, levels: Array.isArray(answer.levels) ? answer.levels : [] }
  })

  const brand = computed((): { name: string; logo?: string } => record.value?.brand ?? { name: '' })
  const progress = computed(() => Number(record.value?.growth_progress) || 0)
  const member = computed(() => ({ ...NOBODY, ...record.value?.member }))
  const levels = computed(() => record.value?.levels ?? [])
  const current = computed(() => currentLevel(levels.value, member.value.level_value))
  const next = computed(() => nextLevel(levels.value, current.value))
  const missing = computed(() => Math.max(0, (next.value?.min_growth ?? 0) - (Number(member.value.growth) || 0)))
  const highlights = computed(() => rowsOf(record.value?.highlights).map(highlightTitle).filter(Boolean))
  /** Not for whoever had it with an earlier account. */
  const hasJoinGift = computed(() => rowsOf(record.value?.highlights).some(({ key }) => key === 'join'))
  const dishes = computed(() => rowsOf(record.value?.member_dishes).map(memberDish))
  const products = computed(() => rowsOf(record.value?.exclusive_products).map(memberGood))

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
    const answer = await brandApi.getBrandMemberPass(ids()).catch(() => void hushFailure())
    if (turn !== passes) return
    const found = answer && bodyOf<BrandMemberPass>(answer)
    pass.value = found
      ? { ...NO_PASS, ...found, qr_url: passPicture(found.qr_url ?? ''), barcode_url: passPicture(found.barcode_url ?? '') }
      : NO_PASS
    isPassMissing.value = !found
    if (found) stopRenewal = later(renewalAfter(found.expires_in), loadPass)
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

  const { busy: isJoining, run: join } = useAction(async () => {
    if (member.value.is_member) return
    if (!getAccessToken()) return void openLogin()
    try {
      await brandApi.joinBrandMember(ids())
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, t('brandMemberPage.joinFailed')))
      return
    }
    showToast(t('brandMemberPage.joinSuccess'), { done: true })
    await reload()
  })

  return {
    record,
    state,
    open,
    reload,
    brand,
    progress,
    member,
    levels,
    current,
    next,
    missing,
    highlights,
    dishes,
    hasJoinGift,
    products,
    pass,
    isPassMissing,
    isRenewing,
    renewPass,
    isJoining,
    join,
  }
}
