import { expect, it, vi } from 'vitest'
import './list-ends'

it('has the framework look once more for the end of a list, when the page rests', () => {
  vi.useFakeTimers()
  const looks = vi.fn()
  document.addEventListener('scroll', looks)
  for (let swipe = 0; swipe < 3; swipe++) {
    document.dispatchEvent(new Event('scroll'))
    vi.advanceTimersByTime(300)
  }
  vi.advanceTimersByTime(5000)
  expect(looks).toHaveBeenCalledTimes(4)
})
