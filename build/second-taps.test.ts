import { readFileSync } from 'node:fs'
import { expect, it, vi } from 'vitest'
import { secondTaps } from './second-taps'

it('keeps a second tap from the page, and from the browser, which would follow a link that was only copied', () => {
  const file = 'node_modules/@dcloudio/uni-h5-vue/dist/vue.runtime.esm.js'
  const transform = secondTaps().transform as (code: string, id: string) => { code: string }
  const [listener = ''] = /function createInvoker[^]*?\n\}/.exec(transform(readFileSync(file, 'utf8'), file).code)!
  const createInvoker = new Function('isHeard', 'getNow', `${listener}\nreturn createInvoker`)(() => false, Date.now)
  const [hear, preventDefault] = [vi.fn(), vi.fn()]
  createInvoker(hear)({ preventDefault })
  expect([hear.mock.calls.length, preventDefault.mock.calls.length]).toEqual([0, 1])
})
