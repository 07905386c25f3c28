/** The hall's sections as the server arranges them. One that it does not name stands where it always does. */
import { onMounted, shallowRef } from 'vue'
import { useModuleLook } from '@/composables/useModuleLook'
import { hasOwn } from '@/utils/fields'
import { indexModulesByCode, loadPageConfig, type ModuleMap, type PageConfig } from '@/utils/page-config'

export type HallModule = 'recommend' | 'entries' | 'games' | 'recent' | 'more'

export function useHallModules() {
  const moduleMap = shallowRef<ModuleMap>({})
  const take = (config: PageConfig | undefined) => {
    if (config) moduleMap.value = indexModulesByCode(config.modules)
  }
  onMounted(() => loadPageConfig('game_center', { onUpdate: take }).then(take))

  const { lookOf, moreOf } = useModuleLook(() => moduleMap.value)
  const moduleOf = (code: HallModule) => (hasOwn(moduleMap.value, code) ? moduleMap.value[code] : undefined)
  return {
    isShown: (code: HallModule): boolean => moduleOf(code)?.enabled ?? true,
    titleOf: (code: HallModule, usual: string): string => moduleOf(code)?.title || usual,
    placeOf: (code: HallModule, usual: number): string => `order:${moduleOf(code)?.sort_order ?? usual};${lookOf(code)}`,
    moreOf: (code: HallModule): string => moreOf(code),
  }
}
