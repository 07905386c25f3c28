/** All that waits for the merchant in one pile: decided one by one, or several at once. */
import { computed, ref } from 'vue'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import { merchantApi, type AuditItem } from '@/api/modules/merchant'
import { useAction } from '@/composables/useAction'
import { onShopNews } from '@/composables/useNews'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { numberOf, recordOf, textOf } from '@/utils/fields'
import { t, textsOf, type TextKeys } from '@/utils/i18n'
import { merchantOnly } from '@/subjects/merchants/merchant-only'

export const AUDIT_KINDS = ['all', 'product', 'coupon', 'task', 'activity'] as const
export type AuditKind = (typeof AUDIT_KINDS)[number]

const say = textsOf('merchantQuickAuditPage')

export function useQuickAudit() {
  const kind = ref<AuditKind>('all')
  const selected = ref<number[]>([])

  const { record: counts, open: readCounts } = useRecord(
    async () => {
      const stats = await merchantOnly(orMissing(merchantApi.getAuditStats()))
      const { pending, approved, rejected } = bodyOf(stats)
      return stats && { pending: numberOf(pending), approved: numberOf(approved), rejected: numberOf(rejected) }
    },
    { keeps: true },
  )
  const { record, state, open } = useRecord(
    async (askedKind: AuditKind) => {
      const list = extractList<AuditItem>(await merchantApi.getAuditList({ type: askedKind }))
      // What somebody else decided meanwhile is no longer there to be ticked.
      selected.value = selected.value.filter((id) => list.some((item) => item.id === id))
      return list
    },
    { failure: '加载审核列表失败:' },
  )
  const load = () => Promise.all([readCounts(), open(kind.value)])
  onShopNews(load)
  const items = computed(() => (record.value ?? []).filter(({ type }) => kind.value === 'all' || type === kind.value))
  const isAllSelected = computed(() => items.value.length > 0 && items.value.every(({ id }) => selected.value.includes(id)))

  function choose(next: AuditKind) {
    kind.value = next
    selected.value = []
    void open(next)
  }
  const toggle = (id: number) => {
    selected.value = selected.value.includes(id) ? selected.value.filter((other) => other !== id) : [...selected.value, id]
  }
  const toggleAll = () => {
    selected.value = isAllSelected.value ? [] : items.value.map(({ id }) => id)
  }

  const { busy, run } = useAction(
    async (ids: number[], approved: boolean, call: () => Promise<unknown>, doneKey: TextKeys['merchantQuickAuditPage']) => {
      const answer = recordOf(await call())
      if (answer.success === false) {
        showToast(textOf(answer.message) || t('merchantApplicationReviewPage.opFailed'))
        return false
      }
      showToast(say(doneKey), { done: true })
      // They are decided, also where the list can't be read anew.
      selected.value = selected.value.filter((id) => !ids.includes(id))
      record.value = record.value?.filter(({ id }) => !ids.includes(id))
      const outcome = approved ? 'approved' : 'rejected'
      const before = counts.value
      if (before) counts.value = { ...before, pending: before.pending - ids.length, [outcome]: before[outcome] + ids.length }
      return true
    },
    { failure: '审核失败:', afterwards: load },
  )
  const decide = (id: number, approved: boolean, reason = '') =>
    run(
      [id],
      approved,
      () => (approved ? merchantApi.approveAudit(id) : merchantApi.rejectAudit(id, reason)),
      approved ? 'approveSuccess' : 'rejectedToast',
    )
  function decideSelected(approved: boolean, reason = '') {
    const ids = selected.value
    if (!ids.length) return showToast(say('selectContentTip'))
    return run(
      ids,
      approved,
      () => (approved ? merchantApi.batchApproveAudit(ids) : merchantApi.batchRejectAudit(ids, reason)),
      approved ? 'batchApproveSuccess' : 'batchRejectSuccess',
    )
  }

  return {
    kind,
    counts,
    items,
    state,
    selected,
    isAllSelected,
    busy,
    load,
    choose,
    toggle,
    toggleAll,
    decide,
    decideSelected,
  }
}
