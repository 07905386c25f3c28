/** What happens as the app starts, comes to the front and leaves it; modules join in without changing the root component. */
import { logger } from './log'

type Hook = (options?: unknown) => unknown

function createHook() {
  const hooks: Hook[] = []
  return {
    add: (hook: Hook) => void hooks.push(hook),
    /** A failing hook never keeps the next one from running. */
    run: (options?: unknown) => {
      for (const hook of hooks) {
        try {
          Promise.resolve(hook(options)).catch((error) => logger.error('启动步骤失败:', error))
        } catch (error) {
          logger.error('启动步骤失败:', error)
        }
      }
    },
  }
}

export const appLaunch = createHook()
export const appShow = createHook()
export const appHide = createHook()

export const onAppLaunch = appLaunch.add
export const onAppShow = appShow.add
export const onAppHide = appHide.add
