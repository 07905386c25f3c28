import { expect, it, vi } from 'vitest'
import { appHide, appShow, onAppHide, onAppShow } from './app-hooks'

it('runs what joins late once it has joined, except for a leave that is over', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const [early, late, hidden] = [vi.fn(), vi.fn(), vi.fn()]
  onAppShow(() => {
    throw new Error('a step that fails')
  })
  onAppShow(early)
  appShow.run({ query: { code: 'a' } })
  onAppShow(late)
  expect([early.mock.calls, late.mock.calls]).toEqual([[[{ query: { code: 'a' } }]], [[{ query: { code: 'a' } }]]])
  appHide.run()
  onAppHide(hidden)
  expect(hidden).not.toHaveBeenCalled()
})
