/** Where the pages behind printed codes lead on to. */
import { openPage, pageUrl } from '@/utils/navigation'
import { writeStorageSafe } from '@/utils/storage'

type BrandId = string | number

/** A tab takes no query, so it finds there whose goods are wanted. */
export function openGoods(brandId: BrandId): Promise<boolean> {
  writeStorageSafe('pending_exchange_brand', String(brandId))
  return openPage('/pages/tab-exchange/index')
}
export const openBrandHome = (id: BrandId) => openPage(pageUrl('/pages/venue/brand/index', { id }))
export const openTaskList = (brandId: BrandId, scene: 'store' | 'table') => openPage(pageUrl('/pages/task/list', { brandId, scene }))
export const openTask = (id: number) => openPage(pageUrl('/pages/task/detail', { id }))
export const openActivity = (id: number) => openPage(pageUrl('/pages/activity/detail', { id }))
