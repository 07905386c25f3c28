import { expect, it } from 'vitest'
import './both-thumbs'

document.body.innerHTML =
  '<div class="game-page"><p id="a"></p><p id="b"></p><p id="own"></p></div><p id="digit" data-quick="1"></p><p id="pay"></p>'
const clicked: string[] = []
document.addEventListener('click', ({ target }) => clicked.push((target as Element).id))
document.querySelector('#own')!.addEventListener('touchstart', (event) => event.preventDefault())

const down = new Map<string, object>()
function touch(type: string, id: string, timeStamp = 0, clientX = 0) {
  const target = document.querySelector(`#${id}`)!
  const finger = { identifier: id, target, clientX, clientY: 0 }
  if (type === 'touchstart') down.set(id, finger)
  else down.delete(id)
  const event = new Event(type, { bubbles: true, cancelable: true })
  for (const [name, value] of Object.entries({ touches: [...down.values()], changedTouches: [finger], timeStamp }))
    Object.defineProperty(event, name, { value })
  target.dispatchEvent(event)
}
/** Which clicks two fingers bring that overlap. The first one is lifted after `ms`, so many px away. */
function together(one: string, other: string, ms = 80, px = 0) {
  touch('touchstart', one)
  touch('touchstart', other, 40)
  touch('touchend', one, ms, px)
  touch('touchend', other, 120)
  return clicked.splice(0)
}

it('clicks for each of two thumbs, where the browser does for neither', () => {
  expect([together('a', 'b'), together('digit', 'a'), together('pay', 'a')]).toEqual([['a', 'b'], ['digit', 'a'], ['a']])
  // A thumb that rests, one that steers, and one whose touch has done its work.
  expect([together('a', 'b', 900), together('a', 'b', 80, 40), together('own', 'b')]).toEqual([['b'], ['b'], ['b']])
})

it('leaves a lone finger to the browser, and two that enlarge the page', () => {
  touch('touchstart', 'a')
  touch('touchend', 'a')
  touch('touchstart', 'a')
  touch('touchstart', 'b')
  window.dispatchEvent(new Event('pointercancel'))
  touch('touchend', 'a')
  touch('touchend', 'b')
  expect(clicked).toEqual([])
})
