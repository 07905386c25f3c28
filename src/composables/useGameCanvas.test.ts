import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { roundRectPath, useGameCanvas, type GameCanvasOptions } from './useGameCanvas'
import { buildGameSafeAreaStyle, readGameViewport } from './useGameSafeArea'

const calls = (...names: string[]) => Object.fromEntries(names.map((name) => [name, vi.fn()]))
const context = { ...calls('setTransform'), __hidpi__: true }
const frames: ((time?: number) => void)[] = []
const node = {
  width: 0,
  height: 0,
  getContext: () => context,
  requestAnimationFrame: (callback: () => void) => frames.push(callback),
  cancelAnimationFrame: () => frames.splice(0),
}
/** What the page answers when it is asked for the canvas; nothing while there is none. */
let found: { node?: typeof node; width: number; height: number } | undefined
const onQuery = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  frames.length = 0
  found = { node, width: 375, height: 600 }
  onQuery.mockClear()
  uni.createSelectorQuery = (() => {
    let tell: (answer: unknown) => void
    const query = {
      in: () => query,
      select: () => query,
      fields: (_: object, callback: typeof tell) => {
        tell = callback
        return query
      },
      exec: () => {
        onQuery()
        tell(found)
      },
    }
    return query
  }) as never
})
afterEach(() => void vi.useRealTimers())

async function open(options: Partial<GameCanvasOptions> = {}) {
  const { page, model: game } = await openModel(() => useGameCanvas({ selector: '#game', ...options }))
  return { page, game }
}
const nextFrame = (time: number) => frames.splice(0).forEach((frame) => frame(time))
const screenOf = (info: object) => vi.mocked(uni.getWindowInfo).mockReturnValue(info as never)

describe('finding the canvas', () => {
  it('waits for one that comes late', async () => {
    found = undefined
    const { game } = await open()
    await vi.advanceTimersByTimeAsync(8 * 80)
    found = { node, width: 375, height: 600 }
    await vi.advanceTimersByTimeAsync(80)
    expect(await game.ready()).toBe(game)
    expect([onQuery.mock.calls.length, game.W, game.H]).toEqual([10, 375, 600])
  })

  it('lets the game begin without one in the end', async () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
    found = undefined
    const { game } = await open()
    await vi.advanceTimersByTimeAsync(60 * 80)
    expect(await game.ready()).toBe(game)
    expect([onQuery.mock.calls.length, warn.mock.calls.length, game.ctx]).toEqual([60, 1, undefined])
  })

  it('stops looking once the page has gone, and survives a game that fails as it begins', async () => {
    found = undefined
    const { page, game } = await open()
    page.unmount()
    await vi.advanceTimersByTimeAsync(80)
    expect(await game.ready()).toBeUndefined()
    expect(vi.getTimerCount()).toBe(0)

    const error = vi.spyOn(console, 'error').mockImplementation(() => {})
    found = { node, width: 375, height: 600 }
    const next = await open({
      onReady: () => {
        throw new Error('no level')
      },
    })
    expect((await next.game.ready())?.W).toBe(375)
    expect(error).toHaveBeenCalledOnce()
  })

  it.each([
    [3, 2, 375, [750, 1200]],
    [1.5, undefined, 333, [500, 900]],
    [3, 0, 375, [750, 1200]],
    [3, 0.5, 375, [375, 600]],
    [0, 2, 375, [375, 600]],
  ])('sizes it for density %s, at most %s', async (pixelRatio, dprCap, width, size) => {
    screenOf({ pixelRatio })
    found = { node, width, height: 600 }
    await open({ dprCap })
    expect([node.width, node.height]).toEqual(size)
  })

  it('follows a change of size by a whole pixel', async () => {
    const { game } = await open()
    const heard = (game.onResize = vi.fn())
    found = { node, width: 375.5, height: 600 }
    await vi.advanceTimersByTimeAsync(700)
    expect([game.W, heard.mock.calls.length]).toEqual([375, 0])
    found = { node, width: 376, height: 600 }
    await vi.advanceTimersByTimeAsync(1400)
    expect([game.W, heard.mock.calls.length]).toEqual([376, 1])
  })
})

describe('the frames', () => {
  it('asks for one at a time, which calls who asked first', async () => {
    const { game } = await open()
    const [first, second] = [vi.fn(), vi.fn()]
    expect(game.raf(first)).toBe(game.raf(second))
    nextFrame(16)
    expect([first.mock.calls, second.mock.calls]).toEqual([[[16]], []])
  })

  it('rests while the page is hidden, unless the game has stopped', async () => {
    const { page, game } = await open()
    const frame = vi.fn()
    await callHook(page, 'hide')
    expect(game.raf(frame)).toBeUndefined()
    await callHook(page, 'show')
    nextFrame(16)
    expect(frame).toHaveBeenCalledOnce()

    game.stop()
    await callHook(page, 'hide')
    await callHook(page, 'show')
    expect(frames).toHaveLength(0)
  })

  it('steps a game evenly whatever the frames do, never a leap, until it stops', async () => {
    const { game } = await open()
    const [step, draw] = [vi.fn(), vi.fn()]
    game.run({ every: 0.02, step, draw })
    const stepsAt = (time: number) => {
      step.mockClear()
      nextFrame(time)
      return step.mock.calls.length
    }
    // The last but one comes half a millisecond early, the last after a hitch of many seconds.
    expect([1000, 1010, 1045, 1059.5, 9000].map(stepsAt)).toEqual([0, 0, 2, 1, 5])
    expect(step).toHaveBeenLastCalledWith(0.02)
    expect(draw.mock.calls.map(([ahead]) => Math.round(ahead * 1000))).toEqual([0, 10, 5, 0, 0])

    step.mockImplementation(game.stop)
    expect([9100, 9200].map(stepsAt)).toEqual([1, 0])
    expect(draw).toHaveBeenCalledTimes(6)
  })
})

it('winds its clocks anew after a pause, and ends all with the page', async () => {
  const { page, game } = await open()
  const [tick, cleanup] = [vi.fn(), vi.fn()]
  game.setInterval(tick, 1000)
  const forget = game.onHideCleanup(cleanup)
  await vi.advanceTimersByTimeAsync(1400)
  await callHook(page, 'hide')
  await vi.advanceTimersByTimeAsync(5000)
  await callHook(page, 'show')
  await vi.advanceTimersByTimeAsync(999)
  expect([tick.mock.calls.length, cleanup.mock.calls.length]).toEqual([1, 1])
  await vi.advanceTimersByTimeAsync(1)
  expect(tick).toHaveBeenCalledTimes(2)

  forget()
  await callHook(page, 'hide')
  expect(cleanup).toHaveBeenCalledOnce()
  page.unmount()
  expect([vi.getTimerCount(), game.raf(tick), game.ctx]).toEqual([0, undefined, undefined])
})

it('finds the place of a touch', async () => {
  const { game } = await open()
  expect([{ x: 500, y: -3 }, { clientX: 10, clientY: 20 }, undefined].map(game.toLocal)).toEqual([
    { x: 375, y: 0 },
    { x: 10, y: 20 },
    { x: 0, y: 0 },
  ])
})

it('rounds corners no more than the rectangle allows', () => {
  const pen = calls('beginPath', 'moveTo', 'lineTo', 'quadraticCurveTo', 'closePath')
  roundRectPath(pen as never, 0, 0, 30, 10, 20)
  expect(pen.beginPath).toHaveBeenCalledOnce()
  expect(pen.moveTo).toHaveBeenCalledWith(5, 0)
})

it.each([
  [{ statusBarHeight: 44, windowTop: 0, windowHeight: 700, screenHeight: 812 }, [44, 0]],
  [{ windowHeight: 812, screenHeight: 812, safeArea: { top: 44, bottom: 778 } }, [44, 34]],
  [{ windowHeight: 812, windowTop: 120, safeArea: { top: 100 } }, [0, 0]],
  [{ windowHeight: 100, screenHeight: 812, safeArea: { top: 200, bottom: 10 } }, [100, 100]],
  // A browser's window is lower than the screen, and its safe area counts from the window.
  [{ windowHeight: 664, screenHeight: 844, safeArea: { top: 0, bottom: 630 }, safeAreaInsets: { bottom: 34 } }, [0, 34]],
])('keeps clear of the edges of %j', (info, [top, bottom]) => {
  screenOf(info)
  expect(readGameViewport()).toMatchObject({ topInset: top, bottomInset: bottom })
  expect(buildGameSafeAreaStyle()).toBe(`--game-safe-top:${top}px;--game-safe-bottom:${bottom}px;`)
})
