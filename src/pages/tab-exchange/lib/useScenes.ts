/** Ready-made ways to look at the mall, and ways out of it: to rankings, and to what the server links. */
import { computed, ref } from 'vue'
import { showToast } from '@/utils/dialog'
import { t, type TextKey } from '@/utils/i18n'
import { canOpen, openPage, pageUrl } from '@/utils/navigation'
import { normalizeModuleItems, type ModuleMap } from '@/utils/page-config'
import { noFilter, type PriceFilter, type useProductQuery } from './useProductQuery'

export interface SceneChip {
  key: string
  action?: 'scene' | 'rank'
  /** Of the preset, or of the ranking's tab. */
  sourceKey?: string
  link?: string
  icon?: string
  title?: string
  labelKey?: TextKey
}

interface ScenePreset {
  key: string
  filter: Partial<Pick<PriceFilter, 'minPoints' | 'maxPoints' | 'cashMode' | 'memberOnly'>> & { sort?: string }
}

export const chipLabel = ({ title, labelKey }: SceneChip) => title || (labelKey ? t(labelKey) : '')

export const AFFORDABLE: SceneChip = { key: 'affordable', icon: 'wallet', labelKey: 'exchangePage.sceneAffordable' }

const SCENES: SceneChip[] = [
  { key: 'popup', link: '/pages/trade/popup-store/nearby', icon: 'shop', labelKey: 'exchangePage.scenePopup' },
  { key: 'under500', action: 'scene', sourceKey: 'under500', icon: 'tag', labelKey: 'exchangePage.sceneUnder500' },
  { key: 'eggsOnly', action: 'scene', sourceKey: 'eggsOnly', icon: 'gift', labelKey: 'exchangePage.sceneEggsOnly' },
  { key: 'member', action: 'scene', sourceKey: 'member', icon: 'medal', labelKey: 'exchangePage.sceneMember' },
  { key: 'rank', action: 'rank', sourceKey: 'hot', icon: 'trophy', labelKey: 'exchangePage.sceneRank' },
]

const PRESETS: ScenePreset[] = [
  { key: 'under500', filter: { maxPoints: 500, sort: 'sales_count' } },
  { key: 'eggsOnly', filter: { cashMode: 'free', sort: 'sales_count' } },
  { key: 'member', filter: { memberOnly: true } },
]

const HOT_RANK = '/pages/exchange/hot-rank'
/** Pages of the app only; an address with a fragment is none. */
const PAGE_PATH = /^\/pages\/[\w./-]+(?:\?[^#]*)?$/

export interface SceneHooks {
  wishes: ReturnType<typeof useProductQuery>['wishes']
  layout: () => ModuleMap | undefined
  isLoggedIn: () => boolean
  logIn: () => void
  balance: () => number
  loadProducts: () => unknown
  /** Loads the grid anew, then brings it into view. */
  showResults: () => unknown
}

export function useScenes({ wishes, layout, isLoggedIn, logIn, balance, loadProducts, showResults }: SceneHooks) {
  const scene = ref('')

  /** Without those that lead to a page this build does not have. */
  const sceneChips = computed<SceneChip[]>(() => [
    ...SCENES.filter(({ action }) => action !== 'rank' || canOpen(HOT_RANK)),
    ...normalizeModuleItems(layout()?.exchange_product_grid?.items, 'nav_grid')
      .filter(({ link, label }) => label && canOpen(link))
      .map(({ id, link, label }) => ({ key: `link-${id}`, link, title: label, icon: 'forward' })),
  ])

  function onSceneChip(chip: SceneChip): unknown {
    if (chip.key === AFFORDABLE.key) return toggleAffordable()
    if (chip.action === 'scene') return chooseScene(chip)
    if (chip.action === 'rank') return chip.sourceKey && openPage(pageUrl(HOT_RANK, { tab: chip.sourceKey }))
    return chip.link && PAGE_PATH.test(chip.link) && openPage(chip.link)
  }

  function toggleAffordable(): unknown {
    if (!isLoggedIn()) return logIn()
    if (!wishes.affordable && balance() <= 0) return showToast(t('exchangePage.walletNoPoints'))
    wishes.affordable = !wishes.affordable
    scene.value = ''
    // Its switch stands above the products and must stay in sight.
    return loadProducts()
  }

  function chooseScene({ key, sourceKey }: SceneChip): unknown {
    const isLeft = scene.value === key
    const preset = PRESETS.find((one) => one.key === sourceKey)
    if (!preset) return undefined
    const { sort = '', ...filter }: ScenePreset['filter'] = isLeft ? {} : preset.filter
    scene.value = isLeft ? '' : key
    Object.assign(wishes, { affordable: false, filter: { ...noFilter(), ...filter }, sort, order: sort && 'desc' })
    return showResults()
  }

  return { scene, sceneChips, onSceneChip }
}
