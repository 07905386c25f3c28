import { createHmac, timingSafeEqual } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import type { Database } from './database'
import { isFirstUse } from './members/used-nonces'
import { refuse } from './refusal'

const WINDOW = 300_000

export interface SignedRequest {
  method: string
  /** As it came over the wire, without the query. */
  path: string
  /** The JSON text as it came, empty when there was none. */
  body: string | Buffer
  time: string
  nonce: string
  sign: string
}

export const signatureOf = (key: string, { method, path, time, nonce, body }: Omit<SignedRequest, 'sign'>) =>
  createHmac('sha256', key).update([method, path, time, nonce, ''].join('\n')).update(body).digest('hex')

export const looksSigned = (sign: string) => /^[0-9a-f]{64}$/.test(sign)

/** Refuses requests that somebody changed, made up or sent again. */
export const signatureCheck = (key: string, db: Database) => (request: SignedRequest, now: number) => {
  if (!looksSigned(request.sign) || !timingSafeEqual(Buffer.from(request.sign), Buffer.from(signatureOf(key, request))))
    refuse(REFUSED.notAllowed, '请求签名无效', 403)
  const signedAt = Number(request.time) * 1000
  if (!/^\d+$/.test(request.time) || Math.abs(signedAt - now) > WINDOW) refuse(REFUSED.notAllowed, '请求已过期，请检查手机时间', 403)
  if (!/^[0-9a-f]{32}$/.test(request.nonce) || !isFirstUse(db, request.nonce, signedAt + WINDOW))
    refuse(REFUSED.notAllowed, '请求已提交，请勿重复发送', 403)
}
