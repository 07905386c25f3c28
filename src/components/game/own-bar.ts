import type { InjectionKey } from 'vue'

/** Provided by a page frame that draws its own title bar: what stands in it leaves the platform's alone. */
export const HAS_OWN_BAR: InjectionKey<boolean> = Symbol('own bar')
