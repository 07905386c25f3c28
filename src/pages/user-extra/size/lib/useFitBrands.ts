/** The brands that a member wears, and the size that follows from them and the measures. */
import { computed, ref } from 'vue'
import type { Id } from '@/api/types'
import { computeFitSize } from '@/subjects/members/clothing-size'
import { numberOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import type { Measures } from './useBodyMeasures'

/**
 * Binds the text keys to this page's section, so the keys below are written without a prefix.
 */
const say = textsOf('sizeFitGuidePage')
/**
 * Stands in as the brand id while nothing is chosen. Both `activeBrand` and `countedBrands` fall
 * back to it, so the lookup in `result` still finds an entry with offset 0.
 */
const ANYBODY = '__universal__'

/**
 * Only a positive number needs its sign added: 1 gives "+1", 0 gives "0" and -1 gives "-1".
 */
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
  // The remembered brand counts only while it is still chosen, otherwise the first chosen one
  // does. With 2 and 1 chosen and 1 remembered this is 1; dropping 1 makes it 2.
  const activeBrand = computed(() =>
    chosenBrands.value.includes(rememberedBrand.value) ? rememberedBrand.value : (chosenBrands.value[0] ?? ANYBODY),
  )
  const countedBrands = computed(() => {
    const chosen = brands.value.filter(({ isChosen }) => isChosen)
    return chosen.length ? chosen : [{ id: ANYBODY, name: say('universalBrand'), top: 0 }]
  })
  // Adds at the end, because `activeBrand` falls back to the brand that was chosen first.
  function toggleBrand(id: Id): void {
    chosenBrands.value = chosenBrands.value.includes(id)
      ? chosenBrands.value.filter((chosen) => chosen !== id)
      : [...chosenBrands.value, id]
  }

  const result = computed(() => {
    // An active id that the config does not list finds nothing here; the size is then counted
    // without a brand offset and carries the universal name.
    const brand = countedBrands.value.find(({ id }) => id === activeBrand.value)
    return { ...computeFitSize(form, brand?.top), brand: brand?.name ?? say('universalBrand') }
  })
  const explanation = computed(() => {
    const { base, brandOffset, shapeOffset, size, brand } = result.value
    return [
      { title: say('calcBase'), value: base, note: say('calcBaseDesc') },
      {
        title: say('calcBrand'),
        value: signed(brandOffset),
        note: say('calcBrandDesc', { brand, offset: signed(brandOffset) }),
      },
      {
        title: say('calcShape'),
        value: signed(shapeOffset),
        note: say('calcShapeDesc', { shape: shape.value.name }),
      },
      { title: say('calcFinal'), value: size, note: say('calcFinalDesc') },
    ]
  })

  return { chosenBrands, rememberedBrand, brands, activeBrand, countedBrands, toggleBrand, result, explanation }
}
