/** What a task says about how it is finished: its own record, and what the server adds for the check. */
import { computed, shallowRef } from 'vue'
import type { VerifyAssets } from '@/api/modules/task'
import { numberOf, recordOf, type Foreign, type PlainRecord } from '@/utils/fields'
import { isBrowseTask, stayOf } from '../detail/go-do'
import { isProofTask, type TaskDetail } from '../detail/task-state'

export type Kind = 'share' | 'proof' | 'member' | 'collect' | 'code' | 'browse' | 'page'

export function useTaskFacts() {
  const task = shallowRef<TaskDetail>()
  const assets = shallowRef<Foreign<VerifyAssets>>({})

  const config = computed((): PlainRecord => ({ ...recordOf(assets.value.task_config), ...recordOf(task.value?.task_config) }))
  const requirements = computed((): PlainRecord => ({ ...recordOf(assets.value.requirements), ...recordOf(task.value?.requirements) }))
  const mode = computed(() => task.value?.verify_mode ?? '')
  const fallback = computed(() => String(task.value?.target_url || config.value.target_url || ''))
  const brandId = computed(() => task.value?.brand_id || numberOf(config.value.brand_id))
  const minSeconds = computed(() => (task.value ? stayOf(task.value) : 0))
  /** The stores of the brand can be reviewed here, in place of a picture of a review elsewhere. */
  const hasStoreReview = computed(() => task.value?.task_type === 'dianping' && brandId.value > 0)
  const storeName = computed(() => String(config.value.store_name ?? ''))
  const isAutoBrowse = computed(() => !!task.value && isBrowseTask(task.value) && mode.value === 'browse_auto')

  const kind = computed<Kind>(() => {
    const current = task.value
    if (!current) return 'page'
    if (mode.value === 'join_membership') return 'member'
    if (mode.value === 'brand_collect') return 'collect'
    if (mode.value === 'share_verify' || current.task_type === 'share') return 'share'
    if (mode.value.includes('wechat') && assets.value.qr_image) return 'code'
    if (isProofTask(current)) return 'proof'
    return isAutoBrowse.value ? 'browse' : 'page'
  })

  return { task, assets, config, requirements, mode, fallback, brandId, minSeconds, hasStoreReview, storeName, isAutoBrowse, kind }
}
export type TaskFacts = ReturnType<typeof useTaskFacts>
