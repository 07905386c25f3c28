/**
 * Modules that others call only when they are there. They announce themselves as they load, which breaks import
 * circles and needs no `import()`: mini programs cannot run that.
 *   registerLazyModule('push', { initAppPush, reportPushToken })
 *   loadLazyModule<typeof import('@/utils/push')>('push')?.initAppPush()
 */
const modules = new Map<string, unknown>()

export function registerLazyModule(name: string, module: object): void {
  modules.set(name, module)
}

export function loadLazyModule<T>(name: string): Partial<T> | undefined {
  return modules.get(name) as Partial<T> | undefined
}
