/** The colours of the campus channel, as they can be read on a card in light and dark. */
import { storeToRefs } from 'pinia'
import { computed } from 'vue'
import { usePersonalizationStore } from '@/stores/user/personalization'
import { inkOnCard, readHex, rgbaOf, rgbOf } from '@/utils/colors'

export function useCampusInk() {
  const { isDarkMode } = storeToRefs(usePersonalizationStore())
  const accent = computed(() => inkOnCard(readHex('#9B2474'), isDarkMode.value))
  return {
    accent: computed(() => rgbOf(accent.value)),
    tint: computed(() => rgbaOf(accent.value, 0.12)),
    quiet: computed(() => rgbOf(inkOnCard(readHex('#8D7B86'), isDarkMode.value))),
  }
}
