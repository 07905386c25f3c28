/** The brand the member last chose, and the brands to choose from. */
import { defineStore } from 'pinia'
import { reactive, toRefs } from 'vue'
import { brandApi, brandFollowApi, type BrandRecord } from '@/api/modules/brand'
import { logger } from '@/utils/log'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

type BrandId = number | string

const SELECTED_KEY = 'qv_selected_brand'

const createState = () => ({
  currentBrandId: undefined as BrandId | undefined,
  currentBrandName: '',
  followedBrands: [] as BrandRecord[],
  allBrands: [] as BrandRecord[],
  loading: false,
  error: undefined as string | undefined,
})

function brandsOf(answer: unknown): BrandRecord[] {
  const { data, list } = (answer ?? {}) as { data?: unknown; list?: unknown }
  return [answer, data, list].find((found): found is BrandRecord[] => Array.isArray(found)) ?? []
}

export const useBrandStore = defineStore('brand', () => {
  const state = reactive(createState())

  const hasSelectedBrand = () => !!state.currentBrandId

  function restoreBrandFromStorage(): boolean {
    const { brand_id, brand_name } = readStorageSafe<{ brand_id?: BrandId; brand_name?: string }>(SELECTED_KEY, {})
    if (!brand_id) return false
    state.currentBrandId = brand_id
    state.currentBrandName = brand_name || ''
    return true
  }

  function persistBrandToStorage() {
    writeStorageSafe(SELECTED_KEY, { brand_id: state.currentBrandId, brand_name: state.currentBrandName, updated_at: Date.now() })
  }

  function selectBrand(id: BrandId, name = '') {
    state.currentBrandId = id
    state.currentBrandName = name
    persistBrandToStorage()
  }

  function clearBrandSelection() {
    state.currentBrandId = undefined
    state.currentBrandName = ''
    removeStorageSafe(SELECTED_KEY)
  }

  async function fetchFollowedBrands() {
    try {
      const brands = brandsOf(await brandFollowApi.getFollowedList())
      if (brands.length) state.followedBrands = brands
    } catch (error) {
      logger.error('获取关注品牌列表失败:', error)
    }
  }

  async function fetchAllBrands(force = false) {
    if (!force && state.allBrands.length) return
    state.loading = true
    try {
      const brands = brandsOf(await brandApi.getList())
      if (brands.length) state.allBrands = brands
    } catch (error) {
      logger.error('获取品牌列表失败:', error)
      state.error = (error as { message?: string }).message
    } finally {
      state.loading = false
    }
  }

  const reset = () => void Object.assign(state, createState())

  return {
    ...toRefs(state),
    hasSelectedBrand,
    restoreBrandFromStorage,
    persistBrandToStorage,
    selectBrand,
    clearBrandSelection,
    fetchFollowedBrands,
    fetchAllBrands,
    reset,
  }
})
