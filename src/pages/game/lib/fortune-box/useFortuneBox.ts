/** Four kinds of boxes. The server charges, draws and gives as the round begins; what follows only shows it. */
import { onShow } from '@dcloudio/uni-app'
import { computed, ref, shallowRef, watch } from 'vue'
import { gameApi } from '@/api/modules/game'
import { agreesToPay } from '@/components/game/luck/ask-price'
import { useAction } from '@/composables/useAction'
import { useGameSession } from '@/composables/useGameSession'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { BOXES_A_DAY, FORTUNE_BOXES, FORTUNE_REWARDS, rarityOf, type FortuneBox, type FortuneReward } from '@/game-kit/rules/fortune-box'
import { playTapCue, playWinCue } from '@/game-kit/sound'
import { figureIn, numberOf } from '@/utils/fields'
import { logger } from '@/utils/log'

const [SHAKE_MS, OPEN_MS] = [600, 800]
const MOST_RECORDS = 5

/** For a server that leaves the draw to the app. */
function drawFrom(box: FortuneBox): FortuneReward {
  const wantedRarity = rarityOf(box, Math.random())
  const rewards = FORTUNE_REWARDS.filter(({ rarity }) => rarity === wantedRarity)
  return rewards[Math.floor(Math.random() * rewards.length)]!
}

export function useFortuneBox() {
  const { later } = usePageTimers()
  const wait = (ms: number) => new Promise<void>((done) => later(ms, done))
  const { startSession, finishSession, handleGameStartError } = useGameSession()

  const available = ref(BOXES_A_DAY)
  /** Unknown until the server has told them. */
  const fortune = ref<number>()
  const opened = ref<number>()
  const freeBoxes = ref(0)
  const { record: stats, open: load } = useRecord(async () => (await gameApi.getUserStats({ game_type: 'fortune_box' })) ?? {}, {
    failure: '加载游戏数据失败',
  })
  watch(stats, (newStats, lastStats) => {
    // What a box changes here is newer than what is read meanwhile.
    if (lastStats && busy.value) return
    available.value = numberOf(newStats?.available_boxes, available.value)
    fortune.value = figureIn(newStats, 'total_fortune') ?? fortune.value
    opened.value = figureIn(newStats, 'opened_count') ?? opened.value
    freeBoxes.value = numberOf(newStats?.free_chances, freeBoxes.value)
  })

  const box = shallowRef(FORTUNE_BOXES[0]!)
  const state = ref<'' | 'shaking' | 'opening'>('')
  const reward = ref<FortuneReward>()
  const isTold = ref(false)
  const records = ref<FortuneReward[]>([])
  const isFree = computed(() => freeBoxes.value > 0 && box.value === FORTUNE_BOXES[0])

  /** The round is over as soon as the reward is known: whoever leaves while the box still shakes has played it, too. */
  async function drawReward(): Promise<{ won: FortuneReward; boxes: number }> {
    const started = await startSession('fortune_box', { box_type: box.value.id })
    const givenReward = FORTUNE_REWARDS.find(({ code }) => code === started?.reward)
    const won = givenReward ?? drawFrom(box.value)
    finishSession({ score: won.fortune, duration_seconds: 0 }).catch((error) => logger.error('提交开箱结果失败', error))
    // What the app draws by itself is only shown: nobody has given another box.
    return { won, boxes: givenReward?.boxes ?? 0 }
  }

  // The box that the question is about stays chosen, but doesn't shake yet.
  const { busy: isPicked, run: openBox } = useAction(async () => {
    if (available.value > 0 && (await agreesToPay(isFree.value ? 0 : box.value.price))) await shake()
  })
  const { busy, run: shake } = useAction(async () => {
    playTapCue()
    state.value = 'shaking'
    try {
      const [{ won, boxes }] = await Promise.all([drawReward(), wait(SHAKE_MS)])
      state.value = 'opening'
      await wait(OPEN_MS)
      reward.value = won
      records.value = [won, ...records.value].slice(0, MOST_RECORDS)
      if (fortune.value !== undefined) fortune.value += won.fortune
      if (opened.value !== undefined) opened.value++
      available.value += boxes - 1
      freeBoxes.value += boxes - Number(isFree.value)
      isTold.value = true
      playWinCue()
    } catch (error) {
      handleGameStartError(error)
    } finally {
      state.value = ''
    }
  })
  onShow(() => void load())

  const choose = (wantedBox: typeof box.value) => {
    if (!isPicked.value) box.value = wantedBox
  }
  return {
    available,
    isKnown: computed(() => !!stats.value),
    fortune,
    opened,
    isFree,
    box,
    choose,
    state,
    reward,
    isTold,
    records,
    busy,
    openBox,
  }
}
