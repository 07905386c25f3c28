import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ComponentPublicInstance } from 'vue'
import { canvasInView, hearView, openSheet } from '.'
import { mounted } from './painter'
import { WORDS } from './words'

type Context = CanvasRenderingContext2D
/** What a context is told, one line for each word. */
const lines: string[] = []
const say = (value: unknown): string => (value as Element | undefined)?.tagName ?? JSON.stringify(value)
const context = (name: string) =>
  new Proxy({} as Context, {
    get: (_, call) =>
      WORDS.includes(call as never) ? (...values: unknown[]) => void lines.push(`${name} ${String(call)} ${values.map(say)}`) : undefined,
    set: (_, trait: string, value) => !!lines.push(`${name} ${trait} = ${say(value)}`),
  })

/** The page's view lies in the same window here; what goes between them is text all the same. */
const sent: string[] = []
const page = { $getAppWebview: () => ({ evalJS: (code: string) => void (sent.push(code), window.eval(code)) }) }
const component = { $: { root: { proxy: page } } } as unknown as ComponentPublicInstance

beforeEach(() => {
  lines.length = sent.length = 0
  document.body.innerHTML = '<div id="game"></div><div class="canvas-view"></div>'
  document.querySelector('.canvas-view')!.addEventListener('painted', (event) => hearView(component, (event as CustomEvent).detail))
  let sheets = 0
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockImplementation(function (this: HTMLCanvasElement & { pen?: Context }) {
    return (this.pen ??= context(this.isConnected ? 'canvas' : `sheet${++sheets}`)) as never
  })
  vi.stubGlobal('requestAnimationFrame', queueMicrotask)
  mounted()
})
afterEach(() => vi.unstubAllGlobals())

it('draws in the view what was drawn here, and sends sheets once', async () => {
  const canvas = canvasInView('#game', component)
  Object.assign(canvas, { width: 750, height: 400 })
  const pen = canvas.getContext()
  const sheet = openSheet(20, 10)
  sheet.getContext().fillRect(0, 0, 1 / 3, 10)

  pen.save()
  pen.fillStyle = '#fff'
  pen.fillStyle = '#fff'
  pen.translate(1 / 3, 2)
  pen.moveTo(Number.NaN, 1)
  pen.restore()
  pen.fillStyle = '#fff'
  pen.drawImage(sheet as never, 1, 2)
  await vi.waitFor(() => expect(lines.at(-1)).toContain('drawImage'))
  expect(lines).toEqual([
    'sheet1 fillRect 0,0,0.333,10',
    'canvas save ',
    'canvas fillStyle = "#fff"',
    'canvas translate 0.3333333,2',
    'canvas restore ',
    'canvas fillStyle = "#fff"',
    'canvas drawImage CANVAS,1,2',
  ])
})

it('draws all of it again in a view that was made anew', async () => {
  const canvas = canvasInView('#game', component)
  Object.assign(canvas, { width: 300, height: 200 })
  const pen = canvas.getContext()
  pen.setTransform(2, 0, 0, 2, 0, 0)
  pen.fillStyle = '#f00'
  pen.fillRect(0, 0, 5, 5)
  await vi.waitFor(() => expect(lines.at(-1)).toBe('canvas fillRect 0,0,5,5'))
  lines.length = 0
  document.querySelector('#game')!.innerHTML = ''
  mounted()
  await vi.waitFor(() => expect(lines).toContain('canvas fillRect 0,0,5,5'))
  expect(lines[0]).toBe('canvas setTransform 2,0,0,2,0,0')
  expect(document.querySelector('canvas')).toMatchObject({ width: 300, height: 200 })
  // It goes on as it was.
  pen.fillRect(9, 9, 1, 1)
  await vi.waitFor(() => expect(lines.at(-1)).toContain('fillRect 9'))
  expect(lines.filter((line) => line.includes('fillStyle')).at(-1)).toContain('#f00')
})
