import { expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { adaptList, adaptObject, handleAdapterError } from './api-data-adapter'

it.each([
  [[1], [1]],
  [{ data: [1], list: [2] }, [1]],
  [{ list: 'none', records: [3] }, [3]],
  [{ data: { list: [4], items: [5] } }, [4]],
  [{ data: { items: [5] } }, [5]],
  [{ list: 'none' }, []],
  [undefined, []],
])('finds the list of %j', (answer, list) => expect(adaptList(answer)).toEqual(list))

it('finds the record', () => {
  expect(adaptObject({ data: { id: 1 } })).toEqual({ id: 1 })
  expect(adaptObject({ data: [1], id: 2 })).toEqual({ data: [1], id: 2 })
  expect(adaptObject(null)).toBeUndefined()
})

it('tells the member what went wrong, unless the page did', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(handleAdapterError({ message: 'a', errMsg: 'request:fail' }).message).toBe('request:fail')
  expect(handleAdapterError(undefined, false).message).toBe('请求失败，请稍后重试')
  expect(platform.calls('showToast')).toEqual([expect.objectContaining({ title: 'request:fail', icon: 'none', duration: 2000 })])
})
