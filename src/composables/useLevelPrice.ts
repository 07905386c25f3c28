/** The price of a product for the member who is logged in, live. */
import { computed, toValue, type MaybeRefOrGetter } from 'vue'
import type { UserInfo } from '@/api/modules/session'
import { useUserStore } from '@/stores/user'
import { isPlainObject, type Foreign } from '@/utils/fields'
import { computeLevelPrice, getStoredLevel, levelNumberOf, type LevelPrice, type LevelPriceOptions } from '@/subjects/eggs/level-price'

export { computeLevelPrice, type LevelPrice, type LevelPriceOptions }

type LiveOptions = { [Name in keyof LevelPriceOptions]: MaybeRefOrGetter<LevelPriceOptions[Name]> }

export function getMemberLevelContext(): Pick<LevelPriceOptions, 'userId' | 'levelNum' | 'levelRatio'> {
  const member: Foreign<UserInfo> = { ...useUserStore().userInfo }
  const info = isPlainObject(member.level_info) ? member.level_info : {}
  const above0 = (...values: unknown[]) => values.map(Number).find((value) => value > 0 && Number.isFinite(value))
  // The store holds a 1 also where no server named it: what else is known comes first.
  const namedLevel = Number(member.user_level) === 1 ? 0 : member.user_level
  const level = [namedLevel, member.level_code, info.level, info.level_code, member.user_level].find(Boolean)
  return {
    levelNum: levelNumberOf(level) || getStoredLevel(),
    userId: above0(member.id, member.user_id, member.uid),
    levelRatio: above0(member.exchange_ratio, info.exchange_ratio),
  }
}

export function useLevelPrice(product: MaybeRefOrGetter<unknown>, options: LiveOptions = {}) {
  const price = computed(() => {
    const givenOptions: LevelPriceOptions = Object.fromEntries(
      Object.entries(options)
        .map(([name, value]) => [name, toValue(value)])
        .filter(([, value]) => value !== undefined && value !== null),
    )
    const namesLevel = givenOptions.levelCode || givenOptions.levelNum || givenOptions.levelRatio
    return computeLevelPrice(toValue(product), namesLevel ? givenOptions : { ...getMemberLevelContext(), ...givenOptions })
  })
  const view = <Name extends keyof LevelPrice>(name: Name) => computed(() => price.value[name])
  return {
    price,
    hasLevelPrice: view('hasLevelPrice'),
    priceSource: view('source'),
    levelCode: view('levelCode'),
    levelText: view('levelText'),
    levelNum: view('levelNum'),
    ratio: view('ratio'),
    ratioPercent: view('ratioPercent'),
    ratioText: view('ratioText'),
    points: view('points'),
    pointsText: view('pointsText'),
    cash: view('cash'),
    cashText: view('cashText'),
    retail: view('retail'),
    retailText: view('retailText'),
    basePoints: view('basePoints'),
    baseCash: view('baseCash'),
    eggRate: view('eggRate'),
  }
}
