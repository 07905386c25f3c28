/** The sizes that the member wears: ours to suggest, theirs to confirm, correct or add. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { consumerClaimApi, type SizeAssistantItem, type SizeAssistantRow } from '@/api/modules/consumer-claim'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { rowsOf } from '@/utils/fields'
import { t } from '@/utils/i18n'

export const sizeKey = ({ category_l1, category_l2, size_value }: SizeAssistantRow) => [category_l1, category_l2, size_value].join('|')

export function sizeItems(rows: SizeAssistantRow[], choices: Record<string, string>): SizeAssistantItem[] {
  return rows.flatMap((row) => {
    const size = choices[sizeKey(row)]
    const { category_l1, category_l2, size_value } = row
    if (!size) return []
    const action = !size_value ? 'add' : size === size_value ? 'confirm' : 'correct'
    return [{ category_l1, category_l2, size_value: size, action }]
  })
}

export function useSizes(brandId: () => number) {
  const { record, reload: load } = useRecord(async () =>
    bodyOf(await consumerClaimApi.getSizeAssistant(brandId() ? { brand_id: brandId() } : {})),
  )
  const rows = computed(() => rowsOf(record.value?.rows))
  const choices = ref<Record<string, string>>({})

  const choose = (row: SizeAssistantRow, size: string) => {
    choices.value = { ...choices.value, [sizeKey(row)]: size }
  }

  const { busy: isSaving, run: save } = useAction(async () => {
    const items = sizeItems(rows.value, choices.value)
    if (!items.length) return showToast(t('venueBrandMemberClaimPage.sizeNoSelection'))
    const { reward, applied_count } = bodyOf(await consumerClaimApi.saveSizes({ items }))
    const points = reward?.granted ? Number(reward.points) || 0 : 0
    const text = points ? 'sizeSavedWithReward' : applied_count ? 'sizeSaved' : 'sizeNoChange'
    showToast(t(`venueBrandMemberClaimPage.${text}`, { n: points }), { done: text !== 'sizeNoChange' })
    choices.value = {}
    await load()
  })

  return { assistant: record, rows, choices, load, choose, isSaving, save }
}
