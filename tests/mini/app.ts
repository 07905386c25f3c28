/** The mini program in a browser page, opened by `phone.js`. */
import { existsSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { BUILD, compileMiniProgram } from './compile'

export interface Host {
  report: { faults: Set<string>; open: number; changed: number; asksPlace: boolean }
  openAddress: (address: string, alone: boolean) => void
  goBack: () => void
  comeBack: (address: string) => void
  visitAsMember: () => Promise<void>
  checkWayOn: () => Promise<void>
  playRound: () => Promise<{ reward: number; rewardLimit?: string }>
  shownRoute: () => string | undefined
}

const PAGE =
  '<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><body><script src="/mini-program.js"></script>'

/** What a browser needs of it. Where it can't be had, the command ends here and says why. */
export function needMiniProgram(): string {
  if (!existsSync(BUILD)) {
    console.error('There is no mini program yet: make it with npm run build:mp.')
    process.exit(1)
  }
  try {
    return compileMiniProgram()
  } catch (error) {
    // The host's compilers are programs for common processors only.
    const { syscall, code } = error as NodeJS.ErrnoException
    if (!syscall?.startsWith('spawn') || code === 'E2BIG') throw error
    console.log('The compilers of the host do not run on this machine, so the mini program was not opened.')
    process.exit(0)
  }
}

/**
 * The member says no to whatever the host asks, and isn't asked where they are when that is `hidden`. Or they have come to play, by a
 * card that leads to a page.
 */
export async function openMiniProgram(page: Page, origin: string, script: string, way: '' | 'hidden' | `played${string}`): Promise<void> {
  await page.route('**/mini-program', (route) => route.fulfill({ contentType: 'text/html', body: PAGE }))
  await page.route('**/mini-program.js', (route) => route.fulfill({ contentType: 'text/javascript; charset=utf-8', body: script }))
  // The browser doesn't take a page that comes from here for one of the server's network, which alone may open a live line to it.
  await page.context().grantPermissions(['local-network-access'])
  await page.goto(`${origin}/mini-program#${way}`, { timeout: 60_000 })
  const problems = await page.evaluate(() => ('openAddress' in window ? [] : [...(window as unknown as Host).report.faults]))
  if (problems.length) throw new Error(problems.join('\n'))
}
