/** A restaurant's page sends members here to see what its brand has for them to do. */
import { isPlainObject, numberIn, textIn } from '@/utils/fields'
import { readStorageSafe, removeStorageSafe } from '@/utils/storage'

const KEY = 'pending_task_channel'

export interface TaskBrand {
  id: number
  name: string
}

/** Once: whoever comes back later finds all tasks. */
export function takeBrandChannel(): TaskBrand | undefined {
  const wish = readStorageSafe<unknown>(KEY, undefined)
  if (!isPlainObject(wish)) return undefined
  removeStorageSafe(KEY)
  const id = numberIn(wish, 'brand_id', 'merchant_id')
  return id > 0 ? { id, name: textIn(wish, 'brand_name') } : undefined
}
