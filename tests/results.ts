/**
 * A worker is told within a minute that its results have come, or it reports an error, and the whole run counts as failed. On a busy
 * machine that answer can be late, though nothing is lost. Any other error outside the tests still counts, and so does a test that
 * never ended.
 */
import type { Reporter, TestModule } from 'vitest/node'

const ANSWER_WAS_LATE = /Timeout calling "onTaskUpdate"/

export default class implements Reporter {
  onTestRunEnd(modules: readonly TestModule[], errors: readonly { message: string }[]): void {
    const areWhole = modules.every(
      (module) => !['queued', 'pending'].includes(module.state()) && [...module.children.allTests('pending')].length === 0,
    )
    if (!areWhole || errors.some(({ message }) => !ANSWER_WAS_LATE.test(message))) process.exitCode = 1
  }
}
