/** What happens as the app starts, comes to the front and leaves it; modules join in without changing the root component. */
import { logger } from './log'

type Hook = (options?: unknown) => unknown

/** A failing hook never keeps the next one from running. */
function runSafely(hook: Hook, options: unknown): void {
  try {
    Promise.resolve(hook(options)).catch((error) => logger.error('启动步骤失败:', error))
  } catch (error) {
    logger.error('启动步骤失败:', error)
  }
}

/** `catchesUp`: a hook that is added after it has happened runs at once. */
function createHook(catchesUp = false) {
  const hooks: Hook[] = []
  let last: [options: unknown] | undefined
  return {
    add: (hook: Hook) => {
      hooks.push(hook)
      if (catchesUp && last) runSafely(hook, last[0])
    },
    run: (options?: unknown) => {
      last = [options]
      for (const hook of hooks) runSafely(hook, options)
    },
  }
}

export const appLaunch = createHook(true)
export const appShow = createHook(true)
export const appHide = createHook()

export const onAppLaunch = appLaunch.add
export const onAppShow = appShow.add
export const onAppHide = appHide.add

const returning: (() => void)[] = []
onAppShow(() => returning.splice(0).forEach((tell) => tell()))
/** The next time that the app comes to the front. */
export const untilAppShow = () => new Promise<void>((resolve) => void returning.push(resolve))
