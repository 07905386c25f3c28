/** A fortune stick: drawn by chance as often as one likes, and kept in the member's records. */
import { ref, shallowRef } from 'vue'
import { inOwnLanguage } from '@/components/game/fortune/own-words'
import { readTold, useReading, wait } from '@/components/game/fortune/useReading'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { copyText } from '@/utils/clipboard'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { drawStick, sampleRecords, stickRecord, type FortuneStick } from './sticks'

const SHAKE_MS = 300
const REVEAL_MS = 100

export function useDailyFortune() {
  const say = textsOf('dailyFortunePage')
  const { isDrawing, begin, settle } = useReading('daily_sign')
  const fortune = shallowRef<FortuneStick>()
  const isRevealed = ref(false)
  const records = shallowRef(sampleRecords())
  const isExample = ref(true)

  /** Asked each time it is shown: a page may stay open over midnight. */
  const dateText = () => {
    const now = new Date()
    return say('dateFmt', { y: String(now.getFullYear()), m: now.getMonth() + 1, d: now.getDate(), wd: say(`week${now.getDay() as 0}`) })
  }

  async function loadFortuneRecords() {
    try {
      const list = await readTold({ game_type: 'daily_sign', type: 'fortune', limit: 10 })
      if (!list) return
      records.value = list.map(stickRecord)
      isExample.value = false
    } catch (error) {
      logger.error('加载运势记录失败', error)
    }
  }
  useRefreshOnShow(loadFortuneRecords, { live: true })

  const drawDailyFortune = () =>
    begin(async () => {
      isRevealed.value = false
      await wait(SHAKE_MS)
      const drawn = drawStick(Math.random())
      fortune.value = drawn
      const { luckyScore: score, level, title } = drawn
      void settle('提交运势结果失败', { score, level, title }).then(loadFortuneRecords)
      await wait(REVEAL_MS)
      isRevealed.value = true
    })

  function copyDailyFortune() {
    const { titleName, meaning, luckyScore = 0 } = fortune.value ?? {}
    const title = titleName ? inOwnLanguage(titleName) : say('todayFortune')
    return copyText(`${title}：${meaning ? inOwnLanguage(meaning) : ''} ${say('luckValue')} ${luckyScore}`, say('copiedText'))
  }

  return { fortune, isDrawing, isRevealed, records, isExample, dateText, drawDailyFortune, copyDailyFortune }
}
