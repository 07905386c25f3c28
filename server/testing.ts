/**
 * A server of its own for one test, with members to call it:
 *   const server = await openServer()
 *   const member = await server.logIn()
 *   expect(await member.get('/integral/account')).toMatchObject({ available_integral: 0 })
 *   await expect(member.post('/signin')).rejects.toMatchObject({ code: SIGNIN_REFUSED.already })
 * What is answered by `answersResult` doesn't reject: a refusal is the result, `{ code: REFUSED.notNow, message }`.
 */
import { randomBytes } from 'node:crypto'
import { createServer } from './app'
import { startSession } from './members/sessions'
import { signatureOf } from './signature'
import { momentOf } from './time'

export const SIGN_KEY = 'test-key'

/** The address of a picture that each member has uploaded, below the root of a site. */
export const uploaded = (site = '') => `${site}/uploads/${'a'.repeat(32)}.png`

export class Refused extends Error {
  constructor(
    readonly status: number,
    readonly code: number,
    message: string,
    readonly data: unknown,
  ) {
    super(message)
  }
}

export async function openServer(start = momentOf('2026-05-01 10:00:00'), folder?: string) {
  let now = start
  const { app, db } = await createServer({ folder, signKey: SIGN_KEY, mode: 'test', clock: () => now })

  /** The request as the app would sign it. */
  function signed(method: string, url: string, payload?: object | string, token?: string) {
    const path = url.split('?')[0]!
    const body = typeof payload === 'string' ? payload : payload ? JSON.stringify(payload) : ''
    const time = String(Math.floor(now / 1000))
    const nonce = randomBytes(16).toString('hex')
    return {
      method: method as 'GET',
      url,
      payload: body || undefined,
      headers: {
        ...(body && { 'content-type': 'application/json' }),
        ...(token && { authorization: `Bearer ${token}` }),
        'x-ts': time,
        'x-nonce': nonce,
        'x-sign': signatureOf(SIGN_KEY, { method, path, time, nonce, body }),
      },
    }
  }

  function caller(token?: string) {
    // eslint-disable-next-line @typescript-eslint/no-explicit-any -- a test says itself what it expects
    const call = async (method: string, path: string, payload?: object): Promise<any> => {
      const response = await app.inject(signed(method, `/api/v1${path}`, payload, token))
      const { code, message, data } = response.json()
      if (response.statusCode !== 200 || code !== 200) throw new Refused(response.statusCode, code, message, data)
      return data
    }
    return {
      token,
      get: (path: string) => call('GET', path),
      post: (path: string, payload: object = {}) => call('POST', path, payload),
      put: (path: string, payload: object = {}) => call('PUT', path, payload),
      delete: (path: string, payload?: object) => call('DELETE', path, payload),
    }
  }

  return {
    app,
    db,
    signed,
    /** Somebody without a session. */
    visitor: caller(),
    /** Member 1 is the sample member that the README names. Each has `uploaded()`. */
    logIn(memberId = 1) {
      db.run('INSERT OR IGNORE INTO upload (member_id, path) VALUES (:memberId, :path)', { memberId, path: uploaded() })
      return caller(startSession(db, memberId, now).token)
    },
    as: caller,
    now: () => now,
    pass: (milliseconds: number) => void (now += milliseconds),
    close: () => app.close(),
  }
}

export type TestServer = Awaited<ReturnType<typeof openServer>>
