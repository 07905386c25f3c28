/**
 * The member's farm as it stands now. The server keeps it; between two answers this phone lays the eggs by the same rules, and
 * keeps the last farm that it saw.
 */
import { onHide, onShow } from '@dcloudio/uni-app'
import { ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { gameApi, type GameEntry } from '@/api/modules/game'
import { endLoading } from '@/composables/useLoadTimeout'
import { usePageTimers } from '@/composables/usePageTimers'
import { onSessionChanged } from '@/composables/useSessionChange'
import { useUserStore } from '@/stores/user'
import { getAccessToken } from '@/utils/auth'
import { filledIn, idOf, recordOf, type PlainRecord } from '@/utils/fields'
import { createDuckFarmState, DUCK_FARM_GAME_TYPE, produceEggs } from '@/game-kit/rules/duck-farm'
import { logger } from '@/utils/log'
import { isPassing, isRefusal } from '@/utils/request/errors'
import { serverNow } from '@/utils/server-time'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { normalizeDuckFarmConfig, normalizeDuckFarmState } from './farm'

export function useFarm() {
  const user = useUserStore()
  const owner = () => idOf(user.userInfo.id, user.userInfo.user_id) || 'anonymous'
  const storageKey = () => `duck_farm_state_v1:${owner()}`

  const now = ref(serverNow())
  const config = shallowRef(normalizeDuckFarmConfig())
  const farm = ref(createDuckFarmState(now.value))
  const state = ref<'loading' | 'ready' | 'error'>('loading')
  endLoading(state, 'error')
  const save = () => void writeStorageSafe(storageKey(), farm.value)

  function tick() {
    now.value = serverNow()
    if (state.value !== 'ready') return
    const before = farm.value.pendingSlots.length
    produceEggs(farm.value, config.value, now.value)
    if (farm.value.pendingSlots.length !== before) save()
  }
  usePageTimers().every(1000, tick)

  /** The server keeps the farm, and not this phone alone. */
  let isServed = false
  let steps = 0
  async function load() {
    const thisStep = ++steps
    if (state.value === 'error') state.value = 'loading'
    // What can be bought here is weighed against the balance.
    if (getAccessToken()) user.getUserProfile().catch(() => {})
    let isRead = false
    const task = await gameApi
      .getGameTasks({ game_type: DUCK_FARM_GAME_TYPE })
      .then((answer) => {
        isRead = true
        return extractList<GameEntry>(answer).find(({ game_type, code }) => [game_type, code].includes(DUCK_FARM_GAME_TYPE))
      })
      .catch((error: unknown) => {
        // One that refuses to say keeps no farms.
        isRead = isRefusal(error) && !isPassing(error)
        logger.warn('鸭窝没有读到:', error)
      })
    if (thisStep !== steps) return
    if (task) {
      const rule = filledIn(task, 'reward_rule', 'rewardRule', 'config', 'game_config') as PlainRecord
      config.value = normalizeDuckFarmConfig(recordOf(rule), task.material_config)
    }
    if (isRead) isServed = !!task?.farm
    const knownFarm = task?.farm ?? readStorageSafe<unknown>(storageKey(), undefined)
    // Nobody is offered a first duck who may have one already. A server that keeps no farms has none, either.
    if (!knownFarm && !isRead && getAccessToken()) {
      if (state.value !== 'ready') state.value = 'error'
      return
    }
    farm.value = normalizeDuckFarmState(knownFarm, serverNow(), config.value.offlineEggCap)
    state.value = 'ready'
    tick()
    save()
  }
  onShow(() => void load())
  // The farm of whoever was here before is nobody else's.
  onSessionChanged(() => {
    farm.value = createDuckFarmState(now.value)
    state.value = 'loading'
    void load()
  })
  onHide(() => state.value === 'ready' && save())

  /** After something was done here: an answer from before would undo it. */
  function keep() {
    steps++
    save()
  }

  return { owner, now, config, farm, state, load, keep, isServed: () => isServed }
}
