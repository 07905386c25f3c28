import { ref, shallowReactive } from 'vue'

/**
 * What closes the sheets over the page in front, the one opened last at the end. Going back calls that before it means anything else.
 * In a mini program a running round lies there, too: going back then asks for it.
 */
export const sheets = shallowReactive(new Set<() => unknown>())

/** In a mini program: the page closes by itself, with all that lies over it. */
export const isPageLeaving = ref(false)

/** In a mini program: settled once going back leads out of the page again, and no longer into what `BackCatcher` held open. */
export const backCatcher = { closed: Promise.resolve() }
