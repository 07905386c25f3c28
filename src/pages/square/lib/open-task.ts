/** Where a tapped task of the square leads. */
import { numberOf } from '@/utils/fields'
import { openPage, pageUrl } from '@/utils/navigation'

/** To the page where one takes part, or else to what the square tells about it. */
export function openSquareTask({ id, unified_id }: { id?: number; unified_id?: number }): void {
  const taskId = numberOf(unified_id)
  if (id) void openPage(taskId ? pageUrl('/pages/task/detail', { id: taskId }) : pageUrl('/pages/square/task-detail', { id }))
}
