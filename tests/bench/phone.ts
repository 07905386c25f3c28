/**
 * A phone that opens the app for the first time: four times slower than this machine, at 10 Mbit/s. The browser is steered
 * by a handful of its own commands; the usual tools let it read the whole app a second time as soon as anything is thrown.
 */
import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Readable, Writable } from 'node:stream'
import { findChromium } from '../../build/machine.mjs'

const SLOWER = 4
const BYTES_A_SECOND = 10_000_000 / 8
const LATENCY = 20

export interface Start {
  /** All in ms from the tap on the link. */
  firstPaint: number
  firstWords: number
  /** When the heaviest picture of a product had come. */
  picture?: number
  bytes: number
}

/** What the commands used here answer with, each with a part of it. */
interface Answer {
  targetInfos: { targetId: string; type: string }[]
  sessionId: string
  result: { value: Start }
}

/** Runs in the page before anything else; resolves when nothing more has come for a while. */
function watch(): void {
  const sent = () =>
    [...performance.getEntriesByType('navigation'), ...performance.getEntriesByType('resource')] as PerformanceResourceTiming[]
  const result = new Promise<Start>((resolve) => {
    new MutationObserver((_, observer) => {
      if (!document.querySelector('uni-page-body')?.textContent?.trim()) return
      observer.disconnect()
      requestAnimationFrame(() =>
        setTimeout(() => {
          const firstWords = performance.now()
          const waiting = setInterval(() => {
            if (performance.now() - Math.max(firstWords, ...sent().map(({ responseEnd }) => responseEnd)) < 1500) return
            clearInterval(waiting)
            resolve({
              firstPaint: performance.getEntriesByName('first-paint')[0]?.startTime ?? NaN,
              firstWords,
              picture: sent()
                .filter(({ name }) => /\/products\/.+\.(png|jpg)$/.test(name))
                .sort((a, b) => b.transferSize - a.transferSize)[0]?.responseEnd,
              bytes: sent().reduce((sum, { transferSize }) => sum + transferSize, 0),
            })
          }, 200)
        }),
      )
    }).observe(document, { subtree: true, childList: true, characterData: true })
  })
  Object.assign(window, { started: result })
}

export async function measureStart(url: string): Promise<Start> {
  const profile = mkdtempSync(join(tmpdir(), 'bench-'))
  const browser = spawn(
    findChromium()!,
    [
      '--headless=new',
      '--no-sandbox',
      '--no-first-run',
      '--disable-background-networking',
      '--disable-component-update',
      '--remote-debugging-pipe',
      `--user-data-dir=${profile}`,
      'about:blank',
    ],
    { stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'], detached: true },
  )
  const ended = new Promise((resolve) => browser.once('exit', resolve))
  // With all the processes that it started; also when this command is broken off.
  const end = () => void process.kill(-browser.pid!)
  process.once('exit', end)

  const [commands, answers] = browser.stdio.slice(3) as unknown as [Writable, Readable]
  const waiting: ((result: Answer) => void)[] = []
  let text = ''
  answers.setEncoding('utf8').on('data', (part: string) => {
    const messages = (text + part).split('\0')
    text = messages.pop()!
    for (const { id, result } of messages.map((message) => JSON.parse(message))) waiting[id]?.(result)
  })
  const send = (method: string, params: object = {}, sessionId?: string) =>
    new Promise<Answer>((resolve) => {
      const id = waiting.push(resolve) - 1
      commands.write(`${JSON.stringify({ id, method, params, sessionId })}\0`)
    })

  const { targetInfos } = await send('Target.getTargets')
  const { targetId } = targetInfos.find(({ type }) => type === 'page')!
  const { sessionId } = await send('Target.attachToTarget', { targetId, flatten: true })
  const tell = (method: string, params?: object) => send(method, params, sessionId)
  await tell('Emulation.setDeviceMetricsOverride', { width: 375, height: 812, deviceScaleFactor: 2, mobile: true })
  await tell('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  await tell('Network.enable')
  await tell('Network.emulateNetworkConditions', {
    offline: false,
    latency: LATENCY,
    downloadThroughput: BYTES_A_SECOND,
    uploadThroughput: BYTES_A_SECOND,
  })
  await tell('Page.enable')
  // The compiler that runs this file calls this for each named function.
  await tell('Page.addScriptToEvaluateOnNewDocument', { source: `globalThis.__name ??= (work) => work; (${watch})()` })
  await tell('Page.navigate', { url })
  const { result } = await tell('Runtime.evaluate', {
    expression: 'started',
    awaitPromise: true,
    returnByValue: true,
  })

  process.off('exit', end)
  end()
  await ended
  rmSync(profile, { recursive: true, force: true, maxRetries: 10 })
  return result.value
}
