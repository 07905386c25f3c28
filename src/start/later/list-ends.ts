// #ifdef H5
/**
 * A list goes on when its end is reached. For 350 ms after that the framework doesn't look, and a quick thumb is at the next end by
 * then, where nothing scrolls any more: once the page rests, the framework is made to look again.
 */
const REST_MS = 400
let rest: ReturnType<typeof setTimeout>
let isOwn = false

document.addEventListener('scroll', () => {
  if (isOwn) return
  clearTimeout(rest)
  rest = setTimeout(() => {
    isOwn = true
    document.dispatchEvent(new Event('scroll'))
    isOwn = false
  }, REST_MS)
})
// #endif
export {}
