import { expect, test, vi } from 'vitest'
import { saveSession } from '@/utils/auth'
import { requestClient } from '@/utils/request'

const modules = import.meta.glob<Record<string, object>>(['./modules/**/*.ts', '!**/*.test.ts'], { eager: true })
const sources = import.meta.glob<string>(['/server/*/*.ts', '!**/*.test.ts'], { eager: true, query: '?raw', import: 'default' })

/** 'orderApi.getOrderDetail' and its like, each with the addresses that it calls. */
async function calledBy(operations: Map<string, (...given: string[]) => unknown>): Promise<Map<string, string[]>> {
  saveSession('token', {})
  const request = vi.spyOn(requestClient, 'request').mockResolvedValue({})
  const called = new Map<string, string[]>()
  for (const [name, operation] of operations) {
    request.mockClear()
    await Promise.resolve(operation('7', '7', '7')).catch(() => {})
    called.set(
      name,
      request.mock.calls.map(([{ method = 'GET', url }]) => `${method} ${url}`),
    )
  }
  return called
}

test('the server declares what it answers by the operation that asks, so that the types hold both together', async () => {
  const operations = new Map<string, (...given: string[]) => unknown>()
  for (const module of Object.values(modules))
    for (const [name, api] of Object.entries(module).filter(([name]) => name.endsWith('Api')))
      for (const [operation, call] of Object.entries(api)) if (typeof call === 'function') operations.set(`${name}.${operation}`, call)
  const called = await calledBy(operations)

  const undeclared = Object.values(sources).flatMap((source) =>
    [...source.matchAll(/'((?:GET|POST|PUT|DELETE) \/[^']*)': (?:upload\()?(?:answers(?:Result)?<typeof ([^>]+)>)?/g)].flatMap(
      ([, address, declared]) => {
        const pattern = new RegExp(`^${address!.replace(/:\w+/g, '[^/]*')}$`)
        const asking = [...called].filter(([, addresses]) => addresses.some((each) => pattern.test(each))).map(([name]) => name)
        return !asking.length || declared?.split(' | typeof ').some((name) => asking.includes(name))
          ? []
          : [`${address}: ${asking.join(' or ')}`]
      },
    ),
  )
  expect(undeclared).toEqual([])
})
