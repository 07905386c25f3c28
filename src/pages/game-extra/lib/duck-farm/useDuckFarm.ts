/** What a member does on the farm: adopt a duck, collect its eggs, buy things for it. The server decides all of it. */
import { computed, ref } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { bodyOf } from '@/api/helpers'
import { gameApi } from '@/api/modules/game'
import { useFleeting } from '@/composables/useFleeting'
import { getAccessToken } from '@/utils/auth'
import { countIn, numberOf } from '@/utils/fields'
import {
  adoptDuck,
  claimableEggsOf,
  DUCK_FARM_GAME_TYPE,
  giveGoods,
  hasGoods,
  isResting,
  productionIntervalOf,
  SETTLED_SESSION_STATUS,
  type FarmSpecies,
  type FarmUpgrade,
  type PendingEggSlot,
} from '@/game-kit/rules/duck-farm'
import { settledEggs } from '@/game-kit/settled'
import { playCoinCue, playLoseCue, playTapCue } from '@/game-kit/sound'
import { handleGameStartError } from '@/game-kit/start-error'
import { t, type TextKey } from '@/utils/i18n'
import { reasonOr } from '@/utils/request'
import { serverNow } from '@/utils/server-time'
import { useFarm } from './useFarm'

const NOTICE_MS = 4000
/** The round is over already: what it was for has been done. The number alone also says that nothing is offered here. */
const wasSettledBefore = (error: unknown) => isRefused(error, REFUSED.notOpen) && reasonOr(error, '').includes('对局会话不存在或已结算')

export function useDuckFarm() {
  const { owner, now, config, farm, state, load, keep, isServed } = useFarm()
  const { shown: notice, show: tell } = useFleeting<{ key: TextKey; values?: Record<string, number> }>(NOTICE_MS)

  /** What runs: a claim, the adoption, or what is being bought. */
  const busy = ref('')
  /** Answers whether it was done. Where only the answer got lost, `isDone` sees it by the farm. */
  async function act(name: string, failed: TextKey, work: () => Promise<unknown>, isDone: () => boolean): Promise<boolean> {
    if (busy.value || state.value !== 'ready') return false
    busy.value = name
    const failure: unknown = await work().then(keep, (error: unknown) => error)
    // Another phone may have been here, too.
    const reading = load()
    if (failure) await reading
    busy.value = ''
    if (!failure || isDone()) return true
    playLoseCue()
    return handleGameStartError(failure, t(failed))
  }

  /** The same wish has the same key, so that nothing is paid twice when an answer gets lost. */
  async function play(
    game_type: string,
    action: string,
    key: string,
    more: object = {},
    figures: object = {},
    noSession: TextKey = 'duckFarmPage.noSession',
  ) {
    const keyedAction = { action, idempotency_key: key }
    const startedAt = Date.now()
    const session = bodyOf(await gameApi.startGamePlay({ game_type, ...keyedAction, ...more }))
    if (!session.session_id) throw new Error(t(noSession))
    if (session.session_status === SETTLED_SESSION_STATUS) return session
    const duration_seconds = Math.max(1, Math.floor((Date.now() - startedAt) / 1000))
    return gameApi.finishGamePlay({ session_id: session.session_id, score: 0, duration_seconds, ...keyedAction, ...figures })
  }

  async function adopt() {
    const moveIn = async () => {
      await play(DUCK_FARM_GAME_TYPE, 'adopt', [DUCK_FARM_GAME_TYPE, owner(), 'adopt', Date.now()].join(':')).catch((error: unknown) => {
        if (!wasSettledBefore(error)) throw error
      })
      adoptDuck(farm.value, serverNow())
    }
    if (!(await act('adopt', 'gameRound.cannotStart', moveIn, () => farm.value.adopted))) return
    playTapCue()
    tell({ key: 'duckFarmPage.movedIn' })
  }

  const claimable = computed(() => claimableEggsOf(farm.value, config.value))
  const keyOf = ({ production_date, slot_index }: PendingEggSlot) => [DUCK_FARM_GAME_TYPE, owner(), production_date, slot_index].join(':')

  async function claimEggs() {
    const batch = farm.value.pendingSlots.slice(0, claimable.value)
    const eggs = batch.length
    if (!eggs) return
    const keys = batch.map(keyOf)
    let reward: number | undefined
    const collect = async () => {
      const which = { egg_count: eggs, slot_indexes: batch.map(({ slot_index }) => slot_index), idempotency_keys: keys }
      const paid = await play(
        DUCK_FARM_GAME_TYPE,
        'collect',
        `${keys[0]}-${keys.at(-1)}`,
        { ...which, production_dates: batch.map(({ production_date }) => production_date) },
        { ...which, score: 100 * eggs, event_count: eggs, correct_count: eggs, total_count: eggs },
        'duckFarmPage.noEggSession',
      )
      reward = countIn(paid, 'reward_integral') || settledEggs(paid)
      // Where the server keeps the farm, each is worth a gold egg, and what the day had no room for stays in the nest.
      farm.value.pendingSlots.splice(0, isServed() ? Math.min(eggs, reward) : eggs)
    }
    const collected = () => eggs - farm.value.pendingSlots.filter((slot) => keys.includes(keyOf(slot))).length
    if (!(await act('claim', 'duckFarmPage.notCollected', collect, () => isServed() && collected() > 0)) || !collected()) return
    playCoinCue()
    tell(reward === 0 ? { key: 'duckFarmPage.emptied' } : { key: 'duckFarmPage.collected', values: { n: reward ?? collected() } })
  }

  /** The start names the price that was shown, and its answer the one that is taken: for another one nothing is bought. */
  async function buy(code: string, game_type: string, cost: number, action: string, level: number) {
    const pay = async () => {
      if (!game_type || !(cost > 0)) throw new Error(t(action === 'upgrade' ? 'duckFarmPage.noUpgrade' : 'duckFarmPage.noSpecies'))
      const keyedAction = { action, idempotency_key: [game_type, owner(), level].join(':') }
      const session = bodyOf(await gameApi.startGamePlay({ game_type, ...keyedAction, level, entry_cost: cost }))
      const isOwnPrice = numberOf(session.entry_cost, session.entryCost) === cost
      const { session_id, session_status } = session
      // It is paid for by now, whatever becomes of its round.
      if (session_id && session_status !== SETTLED_SESSION_STATUS)
        await gameApi.finishGamePlay({ session_id, score: 0, duration_seconds: 0, ...(isOwnPrice && keyedAction) }).catch(() => {})
      if (!isOwnPrice) throw new Error(t('duckFarmPage.otherPrice'))
      giveGoods(farm.value, code)
    }
    if (
      await act(code, action === 'upgrade' ? 'duckFarmPage.notUpgraded' : 'duckFarmPage.notUnlocked', pay, () => hasGoods(farm.value, code))
    )
      playCoinCue()
  }
  function upgrade(type: FarmUpgrade) {
    const { upgradeGameTypes, upgradeCosts } = config.value
    if (farm.value.adopted && !hasGoods(farm.value, type))
      void buy(type, upgradeGameTypes[type], numberOf(upgradeCosts[type]), 'upgrade', 1)
  }
  function unlockSpecies({ code, gameType, cost }: FarmSpecies) {
    if (!hasGoods(farm.value, code)) void buy(code, gameType, numberOf(cost), 'unlock', cost)
  }

  function selectSpecies(species: string) {
    if (!hasGoods(farm.value, species) || farm.value.selectedSpecies === species) return
    farm.value.selectedSpecies = species
    keep()
    playTapCue()
    if (getAccessToken() && isServed()) gameApi.selectFarmDuck({ species }).catch(load)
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
