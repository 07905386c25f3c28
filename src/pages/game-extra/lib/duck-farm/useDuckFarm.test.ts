import { expect, it, vi } from 'vitest'
import { serveRounds } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { clearSession } from '@/utils/auth'
import { createDuckFarmState } from '@/game-kit/rules/duck-farm'
import { normalizeDuckFarmConfig, normalizeDuckFarmState } from './farm'
import { useDuckFarm } from './useDuckFarm'

serveRounds()
const HOUR = 3600_000
const [TASKS, START, FINISH] = ['GET /game/tasks', 'POST /game/play/start', 'POST /game/play/finish']
const KEPT = 'duck_farm_state_v1:anonymous'

const farmWith = (eggs: number) => ({
  ...createDuckFarmState(Date.now()),
  adopted: true,
  lastProductionAt: Date.now(),
  dailyProduced: eggs,
  pendingSlots: Array.from({ length: eggs }, (_, i) => ({ slot_index: i + 1, production_date: '2026-05-01' })),
})
const served = (farm: object) => ({ list: [{ game_type: 'duck_farm', farm }] })

async function open(answers: object) {
  platform.api({ 'GET /user/profile': {}, ...answers })
  const { model } = await openModel(useDuckFarm)
  await vi.advanceTimersByTimeAsync(0)
  return model
}

it('claims the same eggs with the same key until it hears of them, and reads the farm again', async () => {
  const keys: unknown[] = []
  let isLost = true
  const game = await open({
    [TASKS]: () => served(farmWith(isLost ? 2 : 0)),
    [START]: ({ data }: { data: { idempotency_key: string } }) => {
      keys.push(data.idempotency_key)
      return { session_id: 7 }
    },
    [FINISH]: () => (isLost ? fail(500, '', 500) : { reward_points: 2 }),
  })
  await game.claimEggs()
  expect(game.farm.value.pendingSlots).toHaveLength(2)
  isLost = false
  await game.claimEggs()
  expect(game.farm.value.pendingSlots).toEqual([])
  expect(keys).toEqual([keys[0], keys[0]])
  expect(game.notice.value).toMatchObject({ values: { n: 2 } })
})

it('tells of no failure where only the answer got lost', async () => {
  let farm = farmWith(2)
  const game = await open({
    [TASKS]: () => served(farm),
    [START]: ({ data }: { data: { action: string } }) => {
      farm = data.action === 'collect' ? { ...farm, pendingSlots: [] } : { ...farm, upgrades: { feed: 1, nest: 0, decor: 0 } }
      return fail(500, '', 500)
    },
  })
  game.upgrade('feed')
  await vi.advanceTimersByTimeAsync(0)
  await game.claimEggs()
  expect([game.farm.value.upgrades.feed, game.notice.value?.values, platform.calls('showModal')]).toEqual([1, { n: 2 }, []])
})

it('names the price that was shown, and keeps a duck that was refused out of the nest', async () => {
  const bodies: object[] = []
  const game = await open({
    [TASKS]: served(farmWith(0)),
    [START]: ({ data }: { data: object }) => {
      bodies.push(data)
      return bodies.length > 1 ? { session_id: 8, session_status: 'settled', entry_cost: 30 } : fail(400, '价格变了，请刷新后再看看')
    },
  })
  const duck = { code: 'golden_duck', gameType: 'duck_farm_golden', cost: 60 } as const
  game.unlockSpecies(duck)
  await vi.advanceTimersByTimeAsync(0)
  expect(game.farm.value.selectedSpecies).toBe('common')
  game.upgrade('feed')
  await vi.advanceTimersByTimeAsync(0)
  expect(bodies).toMatchObject([
    { game_type: 'duck_farm_golden', action: 'unlock', level: 60, entry_cost: 60 },
    { game_type: 'duck_farm_feed', action: 'upgrade', level: 1, entry_cost: 30 },
  ])
})

it('keeps its own farm where the server has none, and buys nothing for another price', async () => {
  let price = 45
  platform.storage.set(KEPT, { ...farmWith(2), unlockedSpecies: ['common', 'cloud_duck'] })
  const game = await open({ [TASKS]: { list: [] }, [START]: () => ({ session_id: 9, entry_cost: price }), [FINISH]: {} })
  await game.claimEggs()
  expect(game.farm.value.pendingSlots).toEqual([])
  game.selectSpecies('cloud_duck')
  expect(game.farm.value.selectedSpecies).toBe('cloud_duck')
  expect(platform.requests.filter(({ path }) => path.endsWith('/select'))).toEqual([])
  const improve = async () => {
    game.upgrade('feed')
    await vi.advanceTimersByTimeAsync(0)
    return game.farm.value.upgrades.feed
  }
  expect([await improve(), platform.calls('showModal').length]).toEqual([0, 1])
  price = 30
  platform.api({ [FINISH]: fail(500, '', 500) })
  expect(await improve()).toBe(1)
})

it('takes no refusal for a claim or an adoption', async () => {
  platform.storage.set(KEPT, farmWith(10))
  const tasks = { list: [{ game_type: 'duck_farm', reward_rule: { offline_egg_cap: 12 } }] }
  const game = await open({ [TASKS]: tasks, [START]: { session_id: 9 }, [FINISH]: fail(50002, '现在不能收') })
  await game.claimEggs()
  expect([game.farm.value.pendingSlots.length, game.notice.value]).toEqual([10, undefined])
  platform.storage.delete(KEPT)
  const empty = await open({ [TASKS]: tasks, [START]: fail(80002, '功能暂未开放') })
  await empty.adopt()
  expect(empty.farm.value.adopted).toBe(false)
  platform.api({ [START]: { session_id: 9 }, [FINISH]: fail(80002, '对局会话不存在或已结算') })
  await empty.adopt()
  expect(empty.farm.value.adopted).toBe(true)
})

it('shows the farm that this phone saw last where there is no connection, and offers no first duck to who may have one', async () => {
  const lost = { [TASKS]: fail(500, '', 500) }
  expect((await open(lost)).state.value).toBe('error')
  platform.storage.set(KEPT, { ...farmWith(1), lastProductionAt: Date.now() - 9 * HOUR })
  const game = await open(lost)
  expect(game.farm.value.pendingSlots).toHaveLength(3)
  platform.storage.delete(KEPT)
  clearSession()
  expect((await open(lost)).state.value).toBe('ready')
})

it('reads rules and farms in either form, and mends what is broken', () => {
  const config = normalizeDuckFarmConfig({ production_intervals_seconds: [60, 0, 'x'], offline_egg_cap: 0, upgrade_costs: { feed: 5 } })
  expect(config).toMatchObject({ productionIntervals: [60], offlineEggCap: 6, upgradeCosts: { feed: 5, nest: 60 } })
  const farm = normalizeDuckFarmState({ upgrades: { feed: 2 }, unlockedSpecies: ['cloud_duck'], pendingSlots: farmWith(9).pendingSlots }, 0)
  expect(farm).toMatchObject({ upgrades: { feed: 1, nest: 0 }, unlockedSpecies: ['common', 'cloud_duck'] })
  expect(farm.pendingSlots.map(({ slot_index }) => slot_index)).toEqual([4, 5, 6, 7, 8, 9])
})
