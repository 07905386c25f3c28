/**
 * From a list straight to a task: its page takes it and leads on to where it is done. That is no part of the address, or whoever
 * comes back to the page would be sent off again.
 */
import type { Id } from '@/api/types'
import { openPage, pageUrl } from '@/utils/navigation'

let wantedTask = ''

export async function doTask(id: Id, brandId?: Id): Promise<void> {
  wantedTask = String(id)
  if (!(await openPage(pageUrl('/pages/task/detail', { id, brand_id: brandId || undefined })))) wantedTask = ''
}

/** Once, for the page that opens. */
export function isToBeDone(id: Id): boolean {
  const isWanted = wantedTask === String(id)
  wantedTask = ''
  return isWanted
}
