/** The brands that a member wears, and the size that follows from them and the measures. */
import { computed, ref } from 'vue'
import type { Id } from '@/api/types'
import { computeFitSize } from '@/subjects/members/clothing-size'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import type { Measures } from './useBodyMeasures'

const ANYBODY = '__universal__'

export const signed = (offset: number) => (offset > 0 ? `+${offset}` : String(offset))

export function useFitBrands({ config, form, shape }: Measures) {
  const chosenBrands = ref<Id[]>([])
  const rememberedBrand = ref<Id>('')

  /** `top`: how many steps its tops run big or small. */
  const brands = computed(() =>
    (config.value.brands ?? []).map(({ id, name, offsets }) => ({
      id,
      name,
      top: numberOf(offsets?.top),
      isChosen: chosenBrands.value.includes(id),
    })),
  )
  const activeBrand = computed(() =>
    chosenBrands.value.includes(rememberedBrand.value) ? rememberedBrand.value : (chosenBrands.value[0] ?? ANYBODY),
  )
  const countedBrands = computed(() => {
    const chosen = brands.value.filter(({ isChosen }) => isChosen)
    return chosen.length ? chosen : [{ id: ANYBODY, name: t('sizeFitGuidePage.universalBrand'), top: 0 }]
  })
  function toggleBrand(id: Id): void {
    chosenBrands.value = chosenBrands.value.includes(id)
      ? chosenBrands.value.filter((chosen) => chosen !== id)
      : [...chosenBrands.value, id]
  }

  const result = computed(() => {
    const brand = countedBrands.value.find(({ id }) => id === activeBrand.value)
    return { ...computeFitSize(form, brand?.top), brand: brand?.name ?? t('sizeFitGuidePage.universalBrand') }
  })
  const explanation = computed(() => {
    const { base, brandOffset, shapeOffset, size, brand } = result.value
    return [
      { title: t('sizeFitGuidePage.calcBase'), value: base, note: t('sizeFitGuidePage.calcBaseDesc') },
      {
        title: t('sizeFitGuidePage.calcBrand'),
        value: signed(brandOffset),
        note: t('sizeFitGuidePage.calcBrandDesc', { brand, offset: signed(brandOffset) }),
      },
      {
        title: t('sizeFitGuidePage.calcShape'),
        value: signed(shapeOffset),
        note: t('sizeFitGuidePage.calcShapeDesc', { shape: shape.value.name }),
      },
      { title: t('sizeFitGuidePage.calcFinal'), value: size, note: t('sizeFitGuidePage.calcFinalDesc') },
    ]
  })

  return { chosenBrands, rememberedBrand, brands, activeBrand, countedBrands, toggleBrand, result, explanation }
}
