/** Compares what the operations of an API object send with a table: one line for each operation or special case. */
import { expect, vi } from 'vitest'
import { requestClient } from '@/utils/request'

/** Arguments, 'METHOD /path', then the data and the flags that are set, when there are any. */
type Line = [args: unknown[], address: string, data?: object, flags?: object]

/**
 *   await expectCalls(postApi, {
 *     getPost: [[7], 'GET /posts/7'],
 *     'like undone': [[7, false], 'DELETE /posts/7/like'],        // a second case of `like`
 *   })
 * Only what is not plain needs a line: the types and the server's own tests see to the rest.
 */
export async function expectCalls(api: object, table: Record<string, Line>): Promise<void> {
  const operations = api as Record<string, (...args: unknown[]) => unknown>
  const request = vi.spyOn(requestClient, 'request').mockResolvedValue({})
  const sent: Record<string, unknown> = {}
  for (const [line, [args]] of Object.entries(table)) {
    request.mockClear()
    await operations[operationOf(line)]?.(...args)
    sent[line] = request.mock.calls.map(([{ url, method = 'GET', data = {}, ...flags }]) => [`${method} ${url}`, data, setFlags(flags)])
  }
  request.mockRestore()

  const expected = Object.entries(table).map(([line, [, address, data = {}, flags = {}]]) => [line, [[address, data, flags]]])
  expect(sent).toEqual(Object.fromEntries(expected))
}

const operationOf = (line: string) => line.split(' ')[0] ?? ''
const setFlags = (flags: object) => Object.fromEntries(Object.entries(flags).filter(([name, value]) => value || name === 'showLoading'))
