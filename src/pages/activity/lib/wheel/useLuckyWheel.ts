/** A wheel of the platform or of a brand: the server draws, the page turns it to what was drawn. */
import { computed, ref, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { luckyWheelApi, type LuckyWheelConfig, type LuckyWheelDrawResult } from '@/api/modules/lucky-wheel'
import { agreesToPay } from '@/components/game/luck/ask-price'
import { useAction } from '@/composables/useAction'
import { useEggs } from '@/composables/useEggs'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { handleGameStartError } from '@/game-kit/start-error'
import { numberOf, presentIn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'
import { drawnSlice, turnedTo } from './rules'

/** The wheel turns for 3 seconds and is looked at for a moment. */
const TURN_MS = 3200
const USUAL_COST = 100

export function useLuckyWheel() {
  const { later } = usePageTimers()
  const { eggs: balance, loadEggs } = useEggs()
  const brandId = ref('')
  const source = ref('platform')
  let taskId = 0

  const {
    record: config,
    state,
    open: load,
    reload,
  } = useRecord<LuckyWheelConfig>(
    async () => bodyOf(await luckyWheelApi.getLuckyWheelConfig(brandId.value, { source: source.value })) as LuckyWheelConfig,
    { failure: '加载转盘配置失败:', keeps: true },
  )
  const prizes = computed(() => config.value?.prizes ?? [])
  const cost = computed(() => config.value?.cost_per_draw ?? config.value?.points_cost_per_draw ?? USUAL_COST)
  const freeSpins = ref(1)
  watch(config, (loaded) => {
    freeSpins.value = numberOf(loaded?.remaining_free, freeSpins.value)
  })

  const angle = ref(0)
  const result = ref<Partial<LuckyWheelDrawResult>>()
  const isTold = ref(false)
  let once = requestKeys()

  // While the question stands, nothing turns yet.
  const { run: spin } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    const isFree = freeSpins.value > 0
    if (isFree || (await agreesToPay(cost.value))) await turn(isFree)
  })
  const { busy: spinning, run: turn } = useAction(async (isFree: boolean) => {
    // A spin whose answer got lost may have been the last free one.
    const wish = { ...once({ source: source.value, task_id: taskId }), draw_type: isFree ? ('free' as const) : ('points' as const) }
    const answer = await luckyWheelApi.drawLuckyWheel(brandId.value, wish).then(bodyOf, (error: unknown) => {
      return handleGameStartError(error)
    })
    if (!answer) return
    // Whoever spins again wants another prize, not this one once more.
    once = requestKeys()
    if (!Object.keys(answer).length) return showToast(t('luckyWheelPage.drawFailed'))
    result.value = answer
    freeSpins.value = numberOf(answer.remaining_free, freeSpins.value)
    angle.value = turnedTo(angle.value, drawnSlice(answer, prizes.value), prizes.value.length)
    await new Promise<void>((done) => later(TURN_MS, done))
    if (presentIn(answer, 'remaining_free') === undefined && !answer.is_win && freeSpins.value > 0) freeSpins.value--
    isTold.value = true
    void loadEggs()
  })
  /** A prize is in the account before the wheel stands, and the balance must not tell it first. */
  const eggs = computed<number | undefined>((before) => (spinning.value ? before : balance.value))

  function open(query: Record<string, string>): Promise<void> {
    brandId.value = query.brandId ?? ''
    source.value = query.source || (brandId.value ? 'brand' : 'platform')
    taskId = Number(query.task_id) || 0
    if (getAccessToken()) void loadEggs()
    return load()
  }

  return { brandId, config, state, prizes, cost, eggs, freeSpins, angle, result, isTold, spinning, spin, open, reload }
}
