/** Three reels and a bet. The server draws at the tap; the reels then stop, one after the other, on the line that was paid. */
import { onShow } from '@dcloudio/uni-app'
import { computed, ref, watch } from 'vue'
import { isRefused } from '@/api/codes'
import { LUCK_REFUSED } from '@/api/codes/luck'
import { bodyOf } from '@/api/helpers'
import { gameApi, type SlotSpin } from '@/api/modules/game'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { numberIn, numberOf, textIn } from '@/utils/fields'
import { playCoinCue, playTapCue, playWinCue } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isRefusal, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'

const say = textsOf('slotMachinePage')

export const BETS = [10, 20, 50]
/** Picture and name of each, in the order of the strip, by what the server calls it. */
const SYMBOLS = new Map<string, 'coin_bag' | 'gem' | 'gift' | 'star' | 'rainbow' | 'fire' | 'heart_red' | 'crown'>([
  ['💰', 'coin_bag'],
  ['💎', 'gem'],
  ['🎁', 'gift'],
  ['⭐', 'star'],
  ['🍀', 'rainbow'],
  ['🔥', 'fire'],
  ['💜', 'heart_red'],
  ['👑', 'crown'],
])
export const STRIP = [...SYMBOLS.values()] as const
const placeOf = (emoji = '') => STRIP.findIndex((picture) => picture === SYMBOLS.get(emoji.replaceAll('\uFE0F', '')))

/** A line that is not whole says nothing; the prize counts all the same. */
function readSpin({ symbols, prize }: Partial<SlotSpin>) {
  const points = numberIn(prize, 'points')
  return {
    line: Array.isArray(symbols) && symbols.length === 3 ? symbols.map((column) => placeOf(column?.[1])) : [],
    prize: { points, text: textIn(prize, 'text') || (points > 0 ? say('anyPrize') : '') },
  }
}

/** The first reel turns so long at least, however quick the answer, and the others stop one by one after it. */
const [TURN_MS, NEXT_MS] = [2000, 800]
const [LAND_MS, COINS_MS, TOLD_MS] = [500, 350, 2500]
const CHANCES_A_DAY = 10

/** The same wish keeps its key, also for whoever leaves and comes back after an answer got lost. */
let once = requestKeys()
/** It may have been the last of the day, and can still be asked for. */
let isUnanswered = false

export function useSlots() {
  const { later } = usePageTimers()
  const wait = (ms: number) => new Promise<void>((done) => later(ms, done))

  const chances = ref(CHANCES_A_DAY)
  const points = ref(0)
  const best = ref(0)
  const { record: stats, open } = useRecord(async () => (await gameApi.getUserStats({ game_type: 'slot_machine' })) ?? {}, {
    failure: '加载游戏数据失败:',
  })
  watch(stats, (newStats, lastStats) => {
    // What a spin changes here is newer than what is read meanwhile.
    if (lastStats && spinning.value) return
    chances.value = Math.max(numberOf(newStats?.chances, chances.value), Number(isUnanswered))
    points.value = numberOf(newStats?.score, points.value)
    best.value = numberOf(newStats?.highest_score, best.value)
  })

  const bet = ref(BETS[0]!)
  /** What stands on the win line, by its place on the strip. */
  const line = ref([0, 7, 1])
  const turning = ref([false, false, false])
  const result = ref<{ words: string; isWin?: boolean }>()
  const win = ref<{ prize: string; points: number }>()
  const isTold = ref(false)
  let hush = () => {}

  function tell(words: string, isWin?: boolean): void {
    result.value = { words, isWin }
    hush()
    hush = later(TOLD_MS, () => {
      result.value = undefined
    })
  }

  function settle(prize: { text: string; points: number }): void {
    if (prize.points <= 0) {
      playCoinCue()
      return tell(prize.text || say('lost'))
    }
    playWinCue()
    later(COINS_MS, playCoinCue)
    points.value += prize.points
    best.value = Math.max(best.value, points.value)
    win.value = { prize: prize.text, points: prize.points }
    isTold.value = true
    tell(say('won', { prize: prize.text, n: prize.points }), true)
  }

  const { busy: spinning, run: spin } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    if (chances.value <= 0) return
    chances.value--
    result.value = undefined
    turning.value = [true, true, true]
    playTapCue()
    const turned = wait(TURN_MS)
    isUnanswered = true
    try {
      const answer = bodyOf(await gameApi.spinSlotMachine(once({ bet: bet.value })))
      if (!Object.keys(answer).length) throw new Error(say('noAnswer'))
      const spun = readSpin(answer)
      once = requestKeys()
      isUnanswered = false
      for (const reel of line.value.keys()) {
        await (reel ? wait(NEXT_MS) : turned)
        const place = spun.line[reel] ?? -1
        // A reel of which nothing was said stops beside its neighbour's symbol: three alike would promise a prize.
        line.value[reel] = place >= 0 ? place : ((line.value[reel - 1] ?? reel) + 1 + Math.floor(Math.random() * 7)) % STRIP.length
        turning.value[reel] = false
      }
      await wait(LAND_MS)
      settle(spun.prize)
    } catch (error) {
      chances.value++
      turning.value = [false, false, false]
      // A spin whose answer got lost waits for the next tap. One that was refused doesn't: another phone may have used up the day's.
      const isOver = isRefused(error, LUCK_REFUSED.dayOver)
      tell(reasonOr(error, say(isOver ? 'noChances' : 'failed')))
      if (isRefusal(error)) {
        isUnanswered = false
        void open()
      }
      throw error
    }
  })

  onShow(() => void open())
  const choose = (newBet: number) => {
    if (!spinning.value) bet.value = newBet
  }
  const isWon = computed(() => !!result.value?.isWin)
  return {
    chances,
    isKnown: computed(() => !!stats.value),
    points,
    best,
    bet,
    choose,
    line,
    turning,
    result,
    isWon,
    win,
    isTold,
    spinning,
    spin,
  }
}
