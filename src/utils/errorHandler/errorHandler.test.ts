/*
 * Drives one `ErrorHandler` through its public methods and reads the result in three places: the
 * answer it returns, the toasts the platform recorded and the statistics. The limit per minute
 * runs on fake time. Two tests need no stored errors: one checks that `ErrorContext` masks
 * secrets, the other which values `isSettledFailure` recognises.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { platform } from '@tests/platform'
import { AppError, ErrorContext, ErrorHandler, isSettledFailure } from '.'

const handler = new ErrorHandler()
// The handler is shared, so errors left from one test would count towards the next one's limit of
// ten.
beforeEach(() => {
  vi.useFakeTimers()
  handler.clearErrors()
})
afterEach(() => void vi.useRealTimers())

test('ten errors a minute are shown, the next waits for the minute to pass', () => {
  const report = () => handler.processError(new AppError('坏了'))
  const answers = Array.from({ length: 11 }, report)
  expect(answers[9]).toMatchObject({ success: false, message: '坏了', data: null })
  expect(answers[10]).toMatchObject({ code: 'RATE_LIMIT', message: '错误频率过高', error: null })
  expect(platform.calls('showToast')).toHaveLength(10)
  expect(platform.calls('showToast')[0]).toMatchObject({ title: '系统遇到问题，请稍后再试' })
  // One millisecond more than a minute, because an error exactly 60000 ms old still counts.
  vi.advanceTimersByTime(60001)
  expect(report().message).toBe('坏了')
})

test.each([
  ['a server that broke', { message: 'x', status: 500 }, { title: 'x', icon: 'error', duration: 2000 }],
  ['a missing page', { message: 'x', status: 404 }, { title: 'x', icon: 'none', duration: 2000 }],
  ['a business failure', { message: 'x', bizCode: 30001, statusCode: 30001 }, undefined],
])('the member hears of %s', (_, failure, toast) => {
  const answer = handler.handleAPIError(failure)
  expect(platform.calls('showToast')[0]).toEqual(toast)
  expect(answer.bizCode).toBe((failure as { bizCode?: number }).bizCode)
})

test('a critical error hides its cause, a wrong field is no toast', () => {
  handler.handleNetworkError(new Error('x'))
  handler.handleValidationError('phone')
  // One toast for two errors: the validation error is counted in the statistics below but shows
  // nothing.
  expect(platform.calls('showToast')).toEqual([{ title: '系统遇到问题，请稍后再试', icon: 'error', duration: 3000 }])
  expect(handler.getErrorStats()).toMatchObject({ totalErrors: 2, errorsByType: { NETWORK_ERROR: 1, VALIDATION_ERROR: 1 } })
})

test('no record holds a secret', () => {
  const secrets = {
    password: 'a',
    pay_password: 'b',
    code: '123456',
    refresh_token: 'c',
    list: [{ id_card: 'd', identity_token: 'e' }],
    app_secret: 'f',
  }
  const { action, customData } = new ErrorContext({
    action: 'GET_/x?token=g&page=2',
    customData: { ...secrets, phone: '138', response: { code: 30001 } },
  })
  // Only the value of `token` is masked inside the action; `page=2` stays readable. Likewise
  // `code` is hidden as '123456' but stays as 30001 inside `response`.
  expect(action).toBe('GET_/x?token=***&page=2')
  expect(customData).toEqual({
    password: '***',
    pay_password: '***',
    code: '***',
    refresh_token: '***',
    list: [{ id_card: '***', identity_token: '***' }],
    app_secret: '***',
    phone: '138',
    response: { code: 30001 },
  })
})

test('a failure that was dealt with is known by its shape', () => {
  const answer = handler.handleAPIError({ message: 'x' })
  expect([answer, { isSilent401: true }, { silent: true }, new Error('x'), 'text', undefined].map(isSettledFailure)).toEqual([
    true,
    true,
    true,
    false,
    false,
    false,
  ])
})
