/** The sizes that the member wears: ours to suggest, theirs to confirm, correct or add. */
import { computed, ref } from 'vue'
import { bodyOf, orMissing } from '@/api/helpers'
import { consumerClaimApi, type SizeAssistantItem, type SizeAssistantRow } from '@/api/modules/consumer-claim'
import { sizeApi, type SizeProfileRecord } from '@/api/modules/size'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { SIZE_LADDER } from '@/subjects/members/clothing-size'
import { showToast } from '@/utils/dialog'
import { rowsOf } from '@/utils/fields'
import { t } from '@/utils/i18n'

type SizeAssistant = Awaited<ReturnType<typeof consumerClaimApi.getSizeAssistant>>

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

/** A server without suggestions for the brand still knows the member's sizes. */
const assistantFrom = ({ profiles, consent }: Partial<SizeProfileRecord>): SizeAssistant => ({
  agreed: Number(!!consent?.agreed),
  reward_points: 0,
  rows: rowsOf(profiles).map(({ category_l1, category_l2, size_value }) => ({
    category_l1,
    category_l2,
    size_value,
    sizes: SIZE_LADDER.includes(size_value) ? SIZE_LADDER : [size_value],
  })),
})

export function useSizes(brandId: () => number) {
  const { record, reload: load } = useRecord(async () => {
    const answer = await orMissing(consumerClaimApi.getSizeAssistant(brandId() ? { brand_id: brandId() } : {}))
    return answer ? bodyOf(answer) : assistantFrom(bodyOf(await sizeApi.getSizeProfile()))
  })
  const rows = computed(() => rowsOf(record.value?.rows))
  const choices = ref<Record<string, string>>({})

  const choose = (row: SizeAssistantRow, size: string) => {
    choices.value = { ...choices.value, [sizeKey(row)]: size }
  }

  const { busy: isSaving, run: save } = useAction(async () => {
    const sent = choices.value
    const items = sizeItems(rows.value, sent)
    if (!items.length) return showToast(t('venueBrandMemberClaimPage.sizeNoSelection'))
    const { reward, applied_count } = bodyOf(await consumerClaimApi.saveSizes({ items }))
    const points = reward?.granted ? Number(reward.points) || 0 : 0
    const text = points ? 'sizeSavedWithReward' : Number(applied_count) ? 'sizeSaved' : 'sizeNoChange'
    showToast(t(`venueBrandMemberClaimPage.${text}`, { n: points }), { done: text !== 'sizeNoChange' })
    const saved = rows.value.map((row) => ({ ...row, size_value: sent[sizeKey(row)] ?? row.size_value }))
    if (record.value) record.value = { ...record.value, rows: saved }
    // What was chosen meanwhile is yet to be saved.
    choices.value = Object.fromEntries(Object.entries(choices.value).filter(([key, size]) => size !== sent[key]))
    void load()
  })

  return { assistant: record, rows, choices, load, choose, isSaving, save }
}
