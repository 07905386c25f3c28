/** The fortune of the day, which the server tells: the same until midnight. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { gameApi, type DailyFortune } from '@/api/modules/game'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { drawLocally, levelIcon } from './levels'

export function useFortuneToday() {
  const say = textsOf('fortuneTodayPage')
  const isLoading = ref(false)
  const hasFailed = ref(false)
  const fortune = shallowRef<DailyFortune>()
  const icon = computed(() => levelIcon(fortune.value?.level ?? ''))

  const now = new Date()
  const dateText = computed(() => say('dateFmt', { y: String(now.getFullYear()), m: now.getMonth() + 1, d: now.getDate() }))

  async function drawFortune() {
    if (isLoading.value) return
    isLoading.value = true
    hasFailed.value = false
    try {
      const toldFortune = bodyOf(await gameApi.getFortune({ type: 'today' }))
      fortune.value = Object.keys(toldFortune).length ? (toldFortune as DailyFortune) : drawLocally(Math.random)
    } catch (error) {
      logger.warn('今日运势没有抽到:', error)
      hasFailed.value = true
    } finally {
      isLoading.value = false
    }
  }

  /** Sharing brings eggs once a day. It has been shared, whatever becomes of this. */
  async function rewardSharing() {
    if (!getAccessToken()) return
    const answer = await gameApi.shareFortune().catch(() => undefined)
    if (answer?.reward) showToast(say('shared', { n: answer.reward }), { done: true })
  }

  return { isLoading, hasFailed, fortune, icon, dateText, drawFortune, rewardSharing }
}
