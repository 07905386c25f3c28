/** The tasks behind a shop's code: doing one, seeing what it brought, and the code for what the shop hands over. */
import { computed, ref, shallowRef, watch } from 'vue'
import { isRefused } from '@/api/codes'
import { REVIEW_MISSING } from '@/api/codes/scene'
import { bodyOf, orMissing } from '@/api/helpers'
import { hubApi, type HubGain, type HubModule, type HubRecord } from '@/api/modules/hub'
import { useRewardPopup } from '@/components/reward/useRewardPopup'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog } from '@/utils/dialog'
import { isBlank, textIn } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { whileLoading } from '@/utils/request'
import { parseServerTime, serverNow } from '@/utils/server-time'
import type { HubActionResult } from './BenefitResultModal.vue'
import { readGain, readHub } from './record'

const say = textsOf('hubPage')
const LOOK_AGAIN = 5000

const isReward = ({ type }: HubModule) => type === 'physical_reward'

/** The last one that is given counts. */
export const codeIdIn = ({ qr_code_id, qrCodeId, id }: Record<string, string>): number =>
  Math.max(0, Math.trunc(Number(id || qrCodeId || qr_code_id)) || 0)

async function askForLogin(): Promise<void> {
  const words = { title: t('common.loginFirst'), note: say('loginNote'), yes: t('common.login'), no: t('common.cancel') }
  if (await confirmDialog(words)) await openLogin()
}

async function askForReview({ brand_id }: HubModule): Promise<void> {
  uni.hideToast()
  const words = { title: say('reviewFirst'), note: say('reviewNote'), yes: say('writeReview'), no: say('later') }
  if (await confirmDialog(words)) await openPage(pageUrl('/pages/venue/brand/reviews', { brand_id }))
}

const hubIn = (answer: { data: HubRecord }) => {
  const hub = bodyOf<HubRecord>(answer)
  return isBlank(hub) ? undefined : hub
}

export function useHub() {
  const { showPopup } = useRewardPopup()
  const qrCodeId = ref(0)
  const { record, state, open, reload } = useRecord(
    async (id: number) => {
      const answer = await orMissing(hubApi.getHub(id))
      return answer && readHub(hubIn(answer))
    },
    { failure: '加载聚合页数据失败:' },
  )
  const refresh = () => (qrCodeId.value ? reload() : undefined)
  const place = () => ({ qr_code_id: qrCodeId.value, campaign_id: record.value!.campaign_id })

  function start(query: Record<string, string>) {
    qrCodeId.value = codeIdIn(query)
    if (qrCodeId.value) void open(qrCodeId.value)
    else state.value = 'missing'
  }

  const result = ref<HubActionResult>({ success: false, message: '' })
  const isResultOpen = ref(false)
  /** The one that is under way. */
  const doing = ref(0)

  /** It counts at once, whatever becomes of the next load. */
  function count({ id }: HubModule, { points = 0 }: HubGain) {
    const { user_module_status, benefit_stats: stats, ...hub } = record.value!
    record.value = {
      ...hub,
      user_module_status: { ...user_module_status, [id]: 'completed' },
      benefit_stats: { ...stats, completed: (stats.completed ?? 0) + 1, points: (stats.points ?? 0) + points },
    }
  }

  const { run: complete } = useAction(
    async (module: HubModule) => {
      if (!getAccessToken()) return askForLogin()
      doing.value = module.id
      try {
        const answer = await whileLoading(say('processing'), () => hubApi.completeModule({ ...place(), module_id: module.id }))
        // What came of it the next load tells.
        if (!answer) return void reload()
        const gain = readGain(answer)
        count(module, gain)
        const message = gain.message || say('done')
        // Eggs alone are told as on every other page.
        if (gain.points && !gain.coupon && !gain.benefit) showPopup(message, gain.points)
        else {
          result.value = { success: true, message, data: gain }
          isResultOpen.value = true
        }
        // What waited for this task opens with it.
        void reload()
      } catch (error) {
        if (!isRefused(error, REVIEW_MISSING)) throw error
        await askForReview(module)
      } finally {
        doing.value = 0
      }
    },
    { failure: '完成模块失败:', unsaid: 'hubPage.failed' },
  )

  const isOver = ({ verify_code, verify_until }: HubRecord) => !verify_code || (parseServerTime(verify_until) ?? Infinity) <= serverNow()
  /** The one whose code is held out; before that the first. */
  const askedModule = shallowRef<HubModule>()
  const reward = computed(() => askedModule.value ?? record.value?.modules.find(isReward))
  /** What the shop hands over. */
  const benefit = computed(() => reward.value?.benefit || reward.value?.label || '')
  const isCodeOpen = ref(false)

  const { busy: issuing, run: issue } = useAction(
    async () => {
      const code = await whileLoading(say('issuing'), () => hubApi.issueVerifyCode(place()))
      const verify_code = textIn(code, 'verify_code')
      if (verify_code) record.value = { ...record.value!, verify_code, verify_until: code?.verify_until }
    },
    { failure: '获取核销码失败:', unsaid: 'hubPage.notIssued' },
  )

  async function showCode(module: HubModule) {
    if (doing.value) return
    doing.value = module.id
    askedModule.value = module
    if (isOver(record.value!)) await issue()
    doing.value = 0
    isCodeOpen.value = !isOver(record.value!)
  }

  const isGiven = ({ user_module_status }: HubRecord) => !!reward.value && user_module_status[reward.value.id] === 'completed'
  /** Then the staff may read the code at any moment, also after the guest has closed it. */
  const isWaiting = (hub?: HubRecord) => !!hub?.verify_code && !isGiven(hub)
  usePageTimers().every(LOOK_AGAIN, async () => {
    const before = record.value
    if (!isWaiting(before)) return
    const data = hubIn(await hubApi.getHub(qrCodeId.value, true))
    // What has come meanwhile is newer.
    if (data && record.value === before) record.value = readHub(data)
  })
  watch(record, async (hub, before) => {
    if (!hub || !isWaiting(before)) return
    if (isGiven(hub)) {
      isCodeOpen.value = false
      result.value = { success: true, message: say('given'), data: { benefit: benefit.value } }
      isResultOpen.value = true
    } else if (isCodeOpen.value && isOver(hub)) {
      await issue()
      isCodeOpen.value = !isOver(record.value!)
    }
  })

  return {
    qrCodeId,
    hub: record,
    state,
    start,
    refresh,
    doing,
    complete,
    result,
    isResultOpen,
    benefit,
    isCodeOpen,
    issuing,
    issue,
    showCode,
  }
}
