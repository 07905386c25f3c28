/** Begins a review from what the member says: the kind of thing, a sentence of their own, and what fits. */
import { computed, reactive } from 'vue'
import { aiToolsApi } from '@/api/modules/ai-tools'
import { t, type TextKey } from '@/utils/i18n'
import { useWriter } from './useWriter'

const KEYWORDS: Record<string, TextKey> = {
  goods: 'reviewAssistantPage.keywordsGoods',
  food: 'reviewAssistantPage.keywordsFood',
  service: 'reviewAssistantPage.keywordsService',
}

export function useReviewAssistant() {
  const form = reactive({
    product_type: 'goods',
    product_name: '',
    brand_name: '',
    experience: '',
    style: 'plain',
    length: 'medium',
    keywords: [] as string[],
  })
  const isComplete = computed(() => !!form.product_name.trim() && !!form.experience.trim())
  const keywords = computed(() =>
    t(KEYWORDS[form.product_type]!)
      .split('|')
      .map((name) => ({ id: name, name })),
  )

  function chooseType(type: string): void {
    if (form.product_type !== type) form.keywords = []
    form.product_type = type
  }
  function toggleKeyword(word: string): void {
    form.keywords = form.keywords.includes(word) ? form.keywords.filter((other) => other !== word) : [...form.keywords, word]
  }

  const writer = useWriter('review', form, () => ({ title: form.product_name, answer: aiToolsApi.generateReview({ ...form }) }))
  const generate = () => (isComplete.value ? writer.generate() : undefined)

  return { form, isComplete, keywords, chooseType, toggleKeyword, ...writer, generate }
}
