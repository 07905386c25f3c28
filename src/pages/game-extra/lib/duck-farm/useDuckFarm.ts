/** The member's duck farm. The server keeps it; this phone shows by the same rules what goes on meanwhile, and the last one that it saw. */
import { onHide, onShow } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import { gameApi } from '@/api/modules/game'
import { useFleeting } from '@/composables/useFleeting'
import { usePageTimers } from '@/composables/usePageTimers'
import { useUserStore } from '@/stores/user'
import { getAccessToken } from '@/utils/auth'
import { countOf, filledIn, recordOf, type PlainRecord } from '@/utils/fields'
import {
  adoptDuck,
  claimableEggsOf,
  createDuckFarmState,
  DUCK_FARM_GAME_TYPE,
  giveGoods,
  hasGoods,
  isResting,
  produceEggs,
  productionIntervalOf,
  SETTLED_SESSION_STATUS,
  type FarmSpecies,
  type FarmUpgrade,
  type PendingEggSlot,
} from '@/utils/game-rules/duck-farm'
import { playCoinCue, playLoseCue, playTapCue } from '@/utils/game-sound'
import { handleGameStartError } from '@/utils/game-start-error'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { serverNow } from '@/utils/server-time'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { normalizeDuckFarmConfig, normalizeDuckFarmState } from './farm'

const NOTICE_MS = 4000

export function useDuckFarm() {
  const user = useUserStore()
  const owner = () => Number(user.userInfo.id || user.userInfo.user_id) || 'anonymous'
  const storageKey = () => `duck_farm_state_v1:${owner()}`

  const now = ref(serverNow())
  const config = shallowRef(normalizeDuckFarmConfig())
  const farm = ref(createDuckFarmState(now.value))
  const state = ref<'loading' | 'ready' | 'error'>('loading')
  const { shown: notice, show: tell } = useFleeting<{ key: string; values?: Record<string, number> }>(NOTICE_MS)

  const save = () => void writeStorageSafe(storageKey(), farm.value)

  function tick() {
    now.value = serverNow()
    if (state.value !== 'ready') return
    const before = farm.value.pendingSlots.length
    produceEggs(farm.value, config.value, now.value)
    if (farm.value.pendingSlots.length !== before) save()
  }
  usePageTimers().every(1000, tick)

  /** Counts what is read and done: an answer from before the last act would undo it. */
  let steps = 0
  async function load() {
    const own = ++steps
    if (state.value === 'error') state.value = 'loading'
    const task = await gameApi.getGameTasks({ game_type: DUCK_FARM_GAME_TYPE }).then(
      ({ list }) => list.find(({ game_type, code }) => DUCK_FARM_GAME_TYPE === (game_type || code)),
      (error: unknown) => logger.warn('鸭窝没有读到:', error),
    )
    if (own !== steps) return
    if (task) {
      const rule = filledIn(task, 'reward_rule', 'rewardRule', 'config', 'game_config') as PlainRecord
      config.value = normalizeDuckFarmConfig(recordOf(rule), task.material_config)
    }
    const known = task?.farm ?? readStorageSafe<unknown>(storageKey(), undefined)
    // Nobody is offered a first duck who may have one already.
    if (!known && getAccessToken()) {
      if (state.value !== 'ready') state.value = 'error'
      return
    }
    farm.value = normalizeDuckFarmState(known, serverNow())
    state.value = 'ready'
    tick()
    save()
  }
  onShow(() => void load())
  onHide(() => state.value === 'ready' && save())

  /** What runs: a claim, the adoption, or what is being bought. */
  const busy = ref('')
  async function act(name: string, work: () => Promise<unknown>) {
    if (busy.value || state.value !== 'ready') return
    busy.value = name
    try {
      await work()
      save()
      user.getUserProfile().catch(() => {})
    } catch (error) {
      playLoseCue()
      handleGameStartError(error)
    } finally {
      busy.value = ''
      // Another phone may have been here, too.
      void load()
    }
  }

  /** The same wish has the same key, so that nothing is paid twice when an answer gets lost. */
  async function play(game_type: string, action: string, key: string, more: object = {}, figures: object = {}) {
    const own = { action, idempotency_key: key }
    const startedAt = Date.now()
    const session = await gameApi.startGamePlay({ game_type, ...own, ...more })
    if (!session.session_id) throw new Error(t('gameRound.noSession'))
    if (session.session_status === SETTLED_SESSION_STATUS) return session
    const duration_seconds = Math.max(1, Math.floor((Date.now() - startedAt) / 1000))
    return gameApi.finishGamePlay({ session_id: session.session_id, score: 0, duration_seconds, ...own, ...figures })
  }

  const adopt = () =>
    act('adopt', async () => {
      await play(DUCK_FARM_GAME_TYPE, 'adopt', [DUCK_FARM_GAME_TYPE, owner(), 'adopt', Date.now()].join(':'))
      adoptDuck(farm.value, serverNow())
      playTapCue()
      tell({ key: 'duckFarmPage.movedIn' })
    })

  const claimable = computed(() => claimableEggsOf(farm.value, config.value))
  const keyOf = ({ production_date, slot_index }: PendingEggSlot) => [DUCK_FARM_GAME_TYPE, owner(), production_date, slot_index].join(':')

  const claimEggs = () => {
    const batch = farm.value.pendingSlots.slice(0, claimable.value)
    if (!batch.length) return undefined
    return act('claim', async () => {
      const eggs = batch.length
      const keys = batch.map(keyOf)
      const which = { egg_count: eggs, slot_indexes: batch.map(({ slot_index }) => slot_index), idempotency_keys: keys }
      const paid = await play(
        DUCK_FARM_GAME_TYPE,
        'collect',
        `${keys[0]}-${keys.at(-1)}`,
        { ...which, production_dates: batch.map(({ production_date }) => production_date) },
        { ...which, score: 100 * eggs, event_count: eggs, correct_count: eggs, total_count: eggs },
      )
      const reward = countOf(paid.reward_integral, paid.reward_points)
      // Each is worth a gold egg. What the day had no room for stays in the nest.
      farm.value.pendingSlots.splice(0, reward)
      if (!reward) return
      playCoinCue()
      tell({ key: 'duckFarmPage.collected', values: { n: reward } })
    })
  }

  /** The start names the price that was shown: the server takes no other. */
  const buy = (code: string, game_type: string, cost: number, action: string, level: number) =>
    act(code, async () => {
      if (!game_type || !(cost > 0)) throw new Error(t('duckFarmPage.notForSale'))
      await play(game_type, action, [game_type, owner(), level].join(':'), { level, entry_cost: cost })
      giveGoods(farm.value, code)
      playCoinCue()
    })
  function upgrade(type: FarmUpgrade) {
    const { upgradeGameTypes, upgradeCosts } = config.value
    if (farm.value.adopted && !hasGoods(farm.value, type)) void buy(type, upgradeGameTypes[type], Number(upgradeCosts[type]), 'upgrade', 1)
  }
  function unlockSpecies({ code, gameType, cost }: FarmSpecies) {
    if (!hasGoods(farm.value, code)) void buy(code, gameType, Number(cost), 'unlock', cost)
  }

  function selectSpecies(species: string) {
    if (!hasGoods(farm.value, species) || farm.value.selectedSpecies === species) return
    steps++
    farm.value.selectedSpecies = species
    save()
    playTapCue()
    if (getAccessToken()) gameApi.selectFarmDuck({ species }).catch(load)
  }

  const next = computed(() => {
    const interval = productionIntervalOf(farm.value, config.value)
    if (!farm.value.adopted || isResting(farm.value, config.value)) return { interval, progress: farm.value.adopted ? 1 : 0, seconds: 0 }
    const passed = Math.max(0, now.value - farm.value.lastProductionAt) / 1000
    return { interval, progress: Math.min(1, passed / interval), seconds: Math.max(1, Math.ceil(interval - passed)) }
  })

  return {
    config,
    farm,
    state,
    busy,
    notice,
    claimable,
    /** The egg that is on its way: how much of its time has passed, and the seconds that are left. */
    next,
    load,
    adopt,
    claimEggs,
    upgrade,
    unlockSpecies,
    selectSpecies,
  }
}
