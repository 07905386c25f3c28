/** A reading for two: drawn by chance, and kept in the member's records. */
import { onShow } from '@dcloudio/uni-app'
import { computed, reactive, ref, shallowRef } from 'vue'
import type { GameRecord } from '@/api/modules/game'
import { readTold, useReading, wait } from '@/components/game/fortune/useReading'
import { confirmDialog, showToast } from '@/utils/dialog'
import { numberIn, textIn, type Foreign } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { clockAt, parseServerTime } from '@/utils/server-time'
import { choosePictures } from '@/utils/upload/choose'
import { drawCompatibility, type Compatibility } from './rules'

/**
 * Names the game both for the reading and for the query that fetches its records.
 */
const GAME = 'compatibility'
const READING_MS = 2000

export interface Person {
  name: string
  birthday: string
  avatar: string
}
interface Told {
  pair: string
  date: string
  score: number
}
const nobody = (): Person => ({ name: '', birthday: '', avatar: '' })

/**
 * Month and day carry no leading zero, so the fourth of July 2026 becomes 2026/7/4.
 */
const shortDay = ({ year, month, day } = clockAt()) => `${year}/${month}/${day}`
/**
 * Text that cannot be parsed as a time is shown as it came instead of being lost.
 */
function dayOf(text: string): string {
  const time = parseServerTime(text)
  return time === undefined ? text : shortDay(clockAt(time))
}

/**
 * Records differ in their field names, so several are offered: '2026-07-04 23:30:00' in played_at
 * and '2026/7/4' in date both end as 2026/7/4.
 */
const recordRow = (record: Foreign<GameRecord> & { title?: unknown; date?: unknown }): Told => ({
  pair: textIn(record, 'pair', 'title'),
  date: dayOf(textIn(record, 'date', 'created_at', 'played_at', 'time')),
  score: numberIn(record, 'score'),
})

export function useCompatibility() {
  const say = textsOf('compatibilityPage')
  const { isDrawing, begin, settle } = useReading(GAME)
  const people = reactive([nobody(), nobody()] as const)
  const isCalculating = ref(false)
  const result = shallowRef<Compatibility & { interpretation: string }>()
  // A shallowRef does not notice a push into its list, so each change puts a new array in place.
  const history = shallowRef<Told[]>([])

  // A name made of blanks does not count, and both people need a birthday as well.
  const canCalculate = computed(() => people.every(({ name, birthday }) => name.trim() && birthday))

  // A failed load is logged and leaves the rows on show as they were; a successful one replaces
  // them, including those added after a draw.
  async function loadCompatibilityHistory() {
    try {
      const list = await readTold({ type: GAME, limit: 10 })
      // One that was paid for and broken off has told nothing yet.
      if (list) history.value = list.map(recordRow).filter(({ pair, score }) => pair || score)
    } catch (error) {
      logger.error('加载合盘历史失败', error)
    }
  }
  // Also what was cleared from sight comes back.
  onShow(() => void loadCompatibilityHistory())

  async function calculateCompatibility() {
    if (!canCalculate.value) return
    await begin(async () => {
      isCalculating.value = true
      // The old result goes before the wait, so it does not stand there while the new one is
      // awaited.
      result.value = undefined
      await wait(READING_MS)
      const drawn = drawCompatibility(Math.random)
      const { score, level } = drawn
      // Mapping gives a plain array, so the cast restores what the reactive tuple ensures: exactly
      // two names.
      const [a, b] = people.map(({ name }) => name) as [string, string]
      result.value = { ...drawn, interpretation: say('interpretation', { a, b, score, level: say(level) }) + say('interpMore') }
      const pair = `${a} & ${b}`
      // The newest row goes first and appears at once, without waiting for the server.
      history.value = [{ pair, date: shortDay(), score }, ...history.value]
      isCalculating.value = false
      // Not awaited, since the result is already on show while it is being submitted.
      void settle('提交合盘结果失败', { score, pair })
    })
  }

  // Empties the list on this page after a yes; no request to delete anything goes out.
  async function clearCompatibilityHistory() {
    const isSure = await confirmDialog({
      title: say('clearConfirm'),
      note: say('clearNote'),
      yes: say('clearHistory'),
      no: t('common.cancel'),
    })
    if (!isSure) return
    history.value = []
    showToast(say('clearedToast'), { done: true })
  }

  /** The names stay, to be changed. */
  const askAgain = () => void (result.value = undefined)

  async function choosePhoto(person: Person) {
    // When nothing was chosen, the first entry is undefined and the old picture stays.
    const [picture] = await choosePictures(1)
    if (picture) person.avatar = picture
  }

  return {
    people,
    result,
    history,
    isCalculating,
    isDrawing,
    canCalculate,
    calculateCompatibility,
    clearCompatibilityHistory,
    choosePhoto,
    askAgain,
  }
}
