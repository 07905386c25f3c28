/** Which blocks the tab shows, and whether its posts stand in one column or two. */
import { computed, ref, shallowRef } from 'vue'
import { useModuleLook } from '@/composables/useModuleLook'
import { layoutOf, isModuleEnabled, loadPageConfig, readCachedPageModules, type ModuleMap, type PageConfig } from '@/utils/page-config'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

const FEED = 'community_topic_feed'
const COMPOSER = 'community_ugc_feed'
const VIEW_KEY = 'community_view_mode'

export function useLayout() {
  const modules = shallowRef<ModuleMap | undefined>(readCachedPageModules('community', [FEED, COMPOSER]))
  /** Without a layout of the server every block is on. */
  const isOn = (code: string) => computed(() => !modules.value || isModuleEnabled(modules.value, code))

  function apply(config: PageConfig | undefined) {
    if (config) modules.value = layoutOf(config)
  }
  const loadLayout = () => loadPageConfig('community', { onUpdate: apply }).then(apply, () => {})

  const isGrid = ref(readStorageSafe<string>(VIEW_KEY, '') === 'grid')
  function toggleView(): void {
    isGrid.value = !isGrid.value
    writeStorageSafe(VIEW_KEY, isGrid.value ? 'grid' : 'list')
  }

  const { lookOf } = useModuleLook(() => modules.value)

  return { feedLook: computed(() => lookOf(FEED)), hasFeed: isOn(FEED), hasComposer: isOn(COMPOSER), isGrid, loadLayout, toggleView }
}
