/** What the member chooses of a product: the variant, and how many of it. */
import { computed, ref, watch, type Ref } from 'vue'
import { choiceOf, firstSelection, type ProductDetailView, type Selection } from './view'

export function useChoice(view: Ref<ProductDetailView | undefined>, isMerchant: Ref<boolean>) {
  const selection = ref<Selection>({})
  /** Groups in which the member chose, or left what they saw: no tip changes them any more. */
  const touched = new Set<string>()
  const quantity = ref(1)
  const choice = computed(() => view.value && choiceOf(view.value, selection.value))

  // A login brings other prices, and leaves what was chosen.
  watch(
    view,
    (now, before) => {
      if (now && !before) selection.value = firstSelection(now, isMerchant.value)
    },
    { flush: 'sync' },
  )
  // Of another variant there may be fewer, and others buy meanwhile.
  watch(
    () => (choice.value ? choice.value.stock : 1),
    (stock = Infinity) => {
      quantity.value = Math.max(1, Math.min(quantity.value, stock))
    },
    { flush: 'sync' },
  )

  function choose(key: string, value: string): void {
    touched.add(key)
    selection.value = { ...selection.value, [key]: value }
  }
  const settle = () => Object.keys(selection.value).forEach((key) => touched.add(key))
  /** From a tip, only where the member has not chosen yet. */
  function suggest(key: string, value: string): void {
    if (!touched.has(key)) selection.value = { ...selection.value, [key]: value }
  }

  return { selection, quantity, choice, choose, settle, suggest }
}
