// #ifdef H5
/**
 * While two fingers are on the screen, browsers click for neither. Here each of them does, in games and on what is made for quick taps:
 * no tap is lost to the other thumb, whether it taps as well or rests. Elsewhere a second finger enlarges the page, or is a slip.
 * Who acts on a touch itself prevents this click as it does the browser's.
 */
const QUICK = '.game-page, [data-quick="1"]'
/** As far as a finger strays during a tap, in px, and as long as it stays. */
const STRAY = 12
const TAP_MS = 500

const fingers = new Map<number, { x: number; y: number; came: TouchEvent }>()
/** From the second finger on, the browser clicks no more until all are lifted. */
let areMany = false

function down(came: TouchEvent): void {
  areMany = came.touches.length > 1
  if (!areMany) fingers.clear()
  for (const { identifier, clientX: x, clientY: y } of Array.from(came.changedTouches)) fingers.set(identifier, { x, y, came })
}

function up(event: TouchEvent): void {
  if (!areMany || event.defaultPrevented) return
  for (const { identifier, target, clientX, clientY } of Array.from(event.changedTouches)) {
    const finger = fingers.get(identifier)
    if (!finger || finger.came.defaultPrevented || event.timeStamp - finger.came.timeStamp > TAP_MS) continue
    if (Math.hypot(clientX - finger.x, clientY - finger.y) > STRAY || !(target as Element).closest(QUICK)) continue
    // A browser that would click all the same does it once.
    if (event.cancelable) event.preventDefault()
    target.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1, clientX, clientY }))
  }
}

window.addEventListener('touchstart', down, true)
window.addEventListener('touchend', up)
// The browser scrolls or enlarges the page.
window.addEventListener('pointercancel', () => fingers.clear())

// Or these names would be known everywhere.
export {}
// #endif
