/** The mall's tab as a whole: what loads when, and what a change in one part means for the others. */
import { shallowRef, watch } from 'vue'
import { openBenefitItem } from '@/api/modules/subscribe/benefits'
import type { ExchangeProductItem } from '@/components/exchange/product'
import { computeLevelPrice, getMemberLevelContext } from '@/composables/useLevelPrice'
import { useModuleLook } from '@/composables/useModuleLook'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { cityState, locateCity } from '@/stores/city'
import { addToCompare as keepForCompare, loadCompareList } from '@/subjects/products/compare-list'
import { pageIdOf } from '@/subjects/products/product'
import { showToast } from '@/utils/dialog'
import { currentLocale, t } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { layoutOf, isModuleEnabled, loadPageConfig, readCachedPageModules, type ModuleMap, type PageConfig } from '@/utils/page-config'
import { getChanges } from '@/utils/request/changes'
import { readStorageSafe, removeStorageSafe } from '@/utils/storage'
import { useCart } from './useCart'
import { useCategories } from './useCategories'
import { useFavorites } from './useFavorites'
import { everything, useProductQuery } from './useProductQuery'
import { useProducts } from './useProducts'
import { useResultsScroll } from './useResultsScroll'
import { useScenes } from './useScenes'
import { useSocialPicks } from './useSocialPicks'
import { useWallet } from './useWallet'

const GRID = 'exchange_product_grid'
const WALLET = 'exchange_wallet_card'
const SOCIAL = 'exchange_daren_picks'
const MODULES = [GRID, WALLET, SOCIAL]
const REFRESH_AFTER_MS = 30_000
const BRAND_WISH = 'pending_exchange_brand'

const logIn = () => openLogin('/pages/tab-exchange/index')

const memberKey = () => (getAccessToken() ? String(getStoredUserInfo()?.id ?? '') : 'guest')

export function useExchangeTab() {
  const { later, leave } = usePageTimers()
  const layout = shallowRef<ModuleMap | undefined>(readCachedPageModules('exchange', MODULES))
  /** Without a layout of the server every block is on. */
  const isOn = (code: string) => !layout.value || isModuleEnabled(layout.value, code)
  const hasGrid = () => isOn(GRID)
  const hasWallet = () => isOn(WALLET)
  const { lookOf } = useModuleLook(() => layout.value)

  /** Set by the address that opened the page. */
  const brandId = shallowRef('')
  const context = () => ({
    ...(brandId.value && { brand_id: brandId.value }),
    ...(cityState.position && { latitude: cityState.position.latitude, longitude: cityState.position.longitude }),
  })

  const wallet = useWallet({ isOn: hasWallet, context })
  const query = useProductQuery({ balance: () => wallet.balance.value, context })
  const { wishes } = query
  const grid = useProducts({
    isOn: hasGrid,
    buildProductQuery: query.buildProductQuery,
    snapshotSuffix: () => {
      const { category, subCategory, sort, order, keyword, affordable } = wishes
      const isPlain = !keyword && !affordable && !query.activeFilters.value && !brandId.value && !subCategory
      return isPlain ? [memberKey(), category, sort, order].join('_') : undefined
    },
  })
  const categories = useCategories({ filters: () => ({ ...context(), ...query.scopeFilter() }), benefitStats: grid.benefitStats })
  const social = useSocialPicks({ isOn: () => isOn(SOCIAL) })
  const favorites = useFavorites({ isLoggedIn: () => wallet.loggedIn.value, logIn, redraw: grid.redraw })
  const { reservedHeight, scrollToResults } = useResultsScroll(later)

  /** What stands in the search field. Whoever searched narrows, sorts and reads anew by that, not by what stood there before. */
  const typed = shallowRef('')
  function loadChosen(): Promise<void> {
    wishes.keyword &&= typed.value.trim()
    return grid.loadProducts()
  }
  async function showResults(): Promise<void> {
    await loadChosen()
    await scrollToResults()
  }
  const scenes = useScenes({
    wishes,
    layout: () => layout.value,
    isLoggedIn: () => wallet.loggedIn.value,
    logIn,
    balance: () => wallet.balance.value,
    loadProducts: loadChosen,
    showResults,
  })

  function openProduct(product?: ExchangeProductItem): void {
    if (!product || typeof product !== 'object') return
    if (product.action === 'claim')
      return void openBenefitItem(Object.assign(product, { merchant_id: product.brand_id })).then(() => grid.redraw(product, product))
    const id = pageIdOf(product)
    if (!id) return showToast(t('exchangeDetailPage.notFound'))
    openPage(
      pageUrl('/pages/exchange/detail', {
        id,
        ...(product.source === 'merchant' ? { source: 'merchant' } : { brand_id: product.brand_id }),
      }),
    )
  }
  /** The eggs first: they decide which products the member can have. */
  const refreshOffers = () => wallet.loadWalletCard().then(grid.refreshTop)
  const openPick = (id: number) => openPage(pageUrl('/pages/exchange/detail', { id }))

  const cart = useCart({ context, openProduct, later, leave, onOrdered: refreshOffers })

  const compareCount = shallowRef(0)
  const countCompared = () => void (compareCount.value = loadCompareList().length)
  function addToCompare(product: ExchangeProductItem): void {
    // The price that its card shows this member.
    const { points, cash } = computeLevelPrice(product, { ...getMemberLevelContext(), points: product.points, cash: product.cash })
    const { msg } = keepForCompare({
      ...product,
      id: pageIdOf(product),
      points,
      cash,
      stock: product.stockNum ?? (product.soldOut ? 0 : 1),
    })
    const words = (
      {
        added: 'exchangePage.compareAdded',
        exists: 'exchangePage.compareExists',
        full: 'exchangePage.compareFull',
        invalid: '',
      } as const
    )[msg]
    countCompared()
    if (words) showToast(t(words))
  }

  function applyLayout(config: PageConfig | undefined): void {
    if (!config) return
    const before = MODULES.map(isOn)
    layout.value = layoutOf(config)
    // A block that the server has just switched on has nothing to show yet.
    if (loadedAt && MODULES.some((code, index) => isOn(code) && !before[index])) void loadAll()
  }

  let loadedAt = 0
  let knownChanges = 0
  async function loadAll(loadGrid = loadChosen): Promise<void> {
    loadedAt = Date.now()
    knownChanges = getChanges()
    await Promise.all([wallet.loadWalletCard(), loadGrid(), categories.loadCategories(), social.loadSocialPicks(), cart.loadCart()])
  }

  /** Codes and brands send members here to see what one brand has: once, since a tab keeps no address. */
  function takeBrand(): void {
    const brand = readStorageSafe(BRAND_WISH, '')
    if (!brand) return
    removeStorageSafe(BRAND_WISH)
    brandId.value = String(brand)
    scenes.scene.value = ''
    Object.assign(wishes, everything())
    categories.forgetCategories()
    loadedAt = 0
  }

  function show(): void {
    countCompared()
    takeBrand()
    void loadPageConfig('exchange', { onUpdate: applyLayout }).then(applyLayout)
    if (!loadedAt) return void loadAll(grid.refreshTop)
    void cart.loadCart()
    if (knownChanges === getChanges() && !wallet.hasFailed.value && Date.now() - loadedAt < REFRESH_AFTER_MS) return
    loadedAt = Date.now()
    knownChanges = getChanges()
    void Promise.all([refreshOffers(), categories.loadCategories(), social.loadSocialPicks()])
  }

  let owner = memberKey()
  /** Nothing of the member before stays on the page. A visitor who logs in goes on where they were. */
  function changeMember(): void {
    loadedAt = 0
    if (owner === memberKey()) return
    if (owner !== 'guest') grid.resetProducts()
    owner = memberKey()
    wallet.clearWallet()
    social.clearFriends()
    cart.clearCart()
    wishes.affordable = false
  }

  function open(brand = ''): void {
    brandId.value = brand
    void locateCity()
  }
  function leaveBrand(): void {
    brandId.value = ''
    // How much one can afford was counted among its products.
    void Promise.all([wallet.loadWalletCard(), grid.loadProducts(), categories.loadCategories()])
  }
  // The way to the nearest shop is told as soon as it is known.
  watch(
    () => cityState.position,
    () => loadedAt && grid.refreshTop(),
  )
  watch(currentLocale, () => loadedAt && loadAll())

  return {
    gridLook: () => lookOf(GRID),
    socialLook: () => lookOf(SOCIAL),
    wallet,
    wishes,
    query,
    grid,
    categories,
    social,
    favorites,
    scenes,
    cart,
    reservedHeight,
    compareCount,
    brandId,
    hasGrid,
    hasWallet,
    hasSocial: () => isOn(SOCIAL),
    typed,
    open,
    leaveBrand,
    show,
    loadChosen,
    loadAll,
    changeMember,
    showResults,
    openProduct,
    openPick,
    addToCompare,
    logIn,
  }
}
