import type { ApiRequestError } from '@/utils/request'

/** Whether a call failed for want of a login, whatever the server calls that. */
export function saysLogin(error: unknown): boolean {
  const { statusCode, status, message = '' } = (error ?? {}) as ApiRequestError & { status?: unknown }
  return Number(statusCode ?? status) === 401 || /401|登录|未授权|unauthorized/i.test(message)
}
