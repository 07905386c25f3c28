/** Of a list one row lies open: the one that was tapped, else the next one that staff have to do with. */
import { computed, ref, type Ref } from 'vue'

export function useOpenRow<Row extends { id: number; status: unknown }>(items: Ref<Row[]>, findNext: () => Row | undefined) {
  const openedId = ref(0)
  let last: Row | undefined
  const openId = computed(() => {
    const rowOf = (id?: number) => items.value.find((row) => row.id === id)
    // The list changes by itself. What still waits for its step stays open: another row's button would come beneath the finger.
    const same = rowOf(last?.id)
    last = rowOf(openedId.value) ?? (same?.status === last?.status ? same : undefined) ?? findNext()
    return last?.id
  })
  return { openedId, openId }
}
