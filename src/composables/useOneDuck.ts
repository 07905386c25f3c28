/** At most one duck on a screen: the one at a page's head leaves while another says below it that something is missing or failed. */
import { inject, onBeforeMount, onBeforeUnmount, provide, ref, type Ref } from 'vue'

const DUCKS = 'ducks'

/** For the page. */
export const countDucks = (): void => provide(DUCKS, ref(0))
/** For its head: how many stand below it. */
export const useDucksBelow = (): Ref<number> => inject(DUCKS, () => ref(0), true)
/** For whatever brings a duck of its own. */
export function tellDuck(): void {
  const ducks = useDucksBelow()
  onBeforeMount(() => ducks.value++)
  onBeforeUnmount(() => ducks.value--)
}
