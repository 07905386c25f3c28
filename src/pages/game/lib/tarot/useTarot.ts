/** A tarot reading: cards are dealt face down, turn over one after another, and then speak together. */
import { computed, ref, shallowRef } from 'vue'
import type { GameRecord } from '@/api/modules/game'
import type { ToldRow } from '@/components/game/fortune/told'
import { readTold, useReading, wait } from '@/components/game/fortune/useReading'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { textIn, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { sayMoment } from '@/utils/say-time'
import { dealCards, type DrawnCard, type SpreadKey } from './rules'
import { sayOverall } from './say-reading'

const SHUFFLE_MS = 1500
const PAUSE_MS = 500
const TURN_MS = 300

const say = textsOf('tarotPage')

const rowOf = (record: Foreign<GameRecord> & { type?: unknown }): ToldRow => ({
  icon: record.game_type === 'zodiac_tarot' ? 'star' : 'eye',
  name: textIn(record, 'game_name', 'name', 'game_type') || String(record.type ?? '') || say('gameTitle'),
  time: sayMoment(textIn(record, 'played_at', 'time', 'created_at')) || say('justNow'),
})
const sampleRecords = (): ToldRow[] => [
  { icon: 'eye', name: say('sample1'), time: say('sample1Time') },
  { icon: 'heart-filled', name: say('sample2'), time: say('sample2Time') },
  { icon: 'wallet-filled', name: say('sample3'), time: say('sample3Time') },
]

export function useTarot() {
  const { isDrawing, begin, settle } = useReading('daily_tarot')
  const { later } = usePageTimers()
  const spread = ref<SpreadKey>('single')
  const cards = shallowRef<DrawnCard[]>([])
  const isRevealed = ref(false)
  const records = shallowRef(sampleRecords())
  const isExample = ref(true)
  let callOff: (() => void)[] = []

  const overall = computed(() => (isRevealed.value ? sayOverall(cards.value) : ''))
  const reveal = () => void (isRevealed.value = cards.value.length > 0)

  function resetTarotTable() {
    callOff.forEach((stop) => stop())
    callOff = []
    cards.value = []
    isRevealed.value = false
  }

  function chooseTarotSpread(key: SpreadKey) {
    if (isDrawing.value) return
    spread.value = key
    resetTarotTable()
  }

  const turnUp = (index: number) => {
    cards.value = cards.value.map((card, i) => (i === index ? { ...card, flipped: true } : card))
  }
  function flipTarotCard(index: number) {
    if (isDrawing.value || !cards.value[index] || cards.value[index].flipped) return
    turnUp(index)
    if (cards.value.every(({ flipped }) => flipped)) callOff.push(later(PAUSE_MS, reveal))
  }

  const drawTarotCards = () =>
    begin(async () => {
      resetTarotTable()
      await wait(SHUFFLE_MS)
      cards.value = dealCards(spread.value, Math.random)
      void settle('提交塔罗结果失败').then(loadTarotRecords)
      callOff = cards.value.map((_, i) => later(PAUSE_MS + TURN_MS * i, () => turnUp(i)))
      callOff.push(later(PAUSE_MS + TURN_MS * cards.value.length + PAUSE_MS, reveal))
    })

  async function loadTarotRecords() {
    try {
      const list = await readTold({ category: 'fortune', page: 1, pageSize: 10 })
      if (!list) return
      records.value = list.map(rowOf)
      isExample.value = false
    } catch (error) {
      logger.error('加载塔罗记录失败', error)
    }
  }
  useRefreshOnShow(loadTarotRecords)

  return {
    spread,
    cards,
    isDrawing,
    isRevealed,
    overall,
    records,
    isExample,
    chooseTarotSpread,
    flipTarotCard,
    drawTarotCards,
    resetTarotTable,
  }
}
