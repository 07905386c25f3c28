import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { hasMorePages, orMissing } from '@/api/helpers'
import { clearSession, getAccessToken, isTokenExpiringSoon, noteRenewedFor, saveSession } from '@/utils/auth'
import { installAuthInterceptor } from '@/utils/auth/interceptor'
import { learnOfKeys, requestKeys } from '@/utils/request-key'
import { isAlreadyTold, reasonOr, RequestClient, requestClient, takeFailure, whileLoading } from '.'
import { isForGood } from './failure-words'
import { isSessionRefused } from './session-recovery'

const DAY = 86400
const toasts = () => platform.calls('showToast').map(({ title }) => title)
const sent = (path: string) => platform.requests.filter((request) => request.path === path)
const renews = { 'POST /auth/refresh-token': { token: 'new', refresh_token: 'r2', user_info: { id: 1 } } }

beforeEach(() => {
  vi.useFakeTimers()
  for (const level of ['log', 'warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  platform.pages.push({ route: 'pages/task/detail', options: { id: '5' } })
  saveSession('old', { id: 1 }, 7 * DAY, 'r1')
})
afterEach(async () => {
  await vi.runAllTimersAsync()
  vi.useRealTimers()
})

describe('a session that is about to end', () => {
  const client = new RequestClient()
  installAuthInterceptor(client)
  const tenCalls = () => Promise.allSettled(Array.from({ length: 10 }, (_, index) => client.get(`/n/${index}`)))
  const senders = () => new Set(platform.requests.filter(({ path }) => path.startsWith('/n/')).map(({ header }) => header.Authorization))
  beforeEach(() => saveSession('old', { id: 1 }, 2 * 3600, 'r1'))

  test('is renewed once for ten calls', async () => {
    platform.api(renews)
    await tenCalls()
    expect(sent('/auth/refresh-token')).toHaveLength(1)
    expect(senders()).toEqual(new Set(['Bearer new']))
  })

  test.each([
    ['by a status of its own', fail(1, '', 400)],
    ['by a code of its own', fail(40101)],
  ])('asks once and no more where the server refuses it %s, until the next half hour', async (_, refusal) => {
    platform.api({ 'POST /auth/refresh-token': refusal })
    await tenCalls()
    await tenCalls()
    await client.get('/n/quiet', {}, true).catch(() => {})
    expect([sent('/auth/refresh-token').length, getAccessToken()]).toEqual([1, 'old'])
    // A call that is turned away asks anew.
    platform.api({ ...renews, 'GET /gone': fail(401, '', 401) })
    await client.get('/gone').catch(() => {})
    expect(sent('/auth/refresh-token')).toHaveLength(2)
  })

  const slowRenewal = () => {
    const renewal: { answer: (answer: unknown) => void } = { answer: () => {} }
    platform.api({ 'POST /auth/refresh-token': () => new Promise((answer) => (renewal.answer = answer)) })
    return renewal
  }
  const renewed = renews['POST /auth/refresh-token']

  test('holds up no call for long where the renewal hangs, and is renewed by a late answer', async () => {
    const renewal = slowRenewal()
    void tenCalls()
    await vi.advanceTimersByTimeAsync(6000)
    expect(senders()).toEqual(new Set(['Bearer old']))
    await tenCalls()
    renewal.answer(renewed)
    await vi.advanceTimersByTimeAsync(0)
    expect([sent('/auth/refresh-token').length, getAccessToken()]).toEqual([1, 'new'])
  })

  test('sends nothing in the name of whoever logged in while it was renewed', async () => {
    const renewal = slowRenewal()
    const call = client.post('/n/gift').catch(() => 'not sent')
    await vi.advanceTimersByTimeAsync(100)
    clearSession()
    saveSession('other', { id: 2 }, 7 * DAY, 'r3')
    renewal.answer(renewed)
    expect([await call, sent('/n/gift').length, getAccessToken()]).toEqual(['not sent', 0, 'other'])
  })

  test('is renewed once where the server never renews it for long', async () => {
    const renewed = { token: 'new', refresh_token: 'r2', expires_in: 7200 }
    platform.answers('request', ({ url }: { url: string }) => ({
      statusCode: 200,
      data: { success: true, data: url.endsWith('/auth/refresh-token') ? renewed : {} },
    }))
    await tenCalls()
    await tenCalls()
    const renewals = platform.calls('request').filter(({ url }) => String(url).endsWith('/auth/refresh-token'))
    expect([renewals.length, getAccessToken()]).toEqual([1, 'new'])
    await vi.advanceTimersByTimeAsync(3600_001)
    expect(isTokenExpiringSoon()).toBe(true)
    noteRenewedFor()
  })

  test.each([
    ['by code', fail(10006)],
    ['by status', fail(undefined as never, '', 401)],
  ])('ends when the server refuses %s, and all calls go on', async (_, refusal) => {
    platform.api({ 'POST /auth/refresh-token': refusal })
    await tenCalls()
    expect(platform.calls('reLaunch')).toEqual([
      expect.objectContaining({ url: '/pages/login/index?redirect=%2Fpages%2Ftask%2Fdetail%3Fid%3D5' }),
    ])
    expect(senders()).toEqual(new Set([undefined]))
  })

  test.each([
    [
      'there is no network',
      () => {
        throw { errMsg: 'request:fail' }
      },
    ],
    ['a proxy has no such page', fail(404, '', 404)],
    ['the answer is none of the server', fail(undefined as never)],
    ['a wrong clock has every call refused', fail(403, '请检查手机时间', 403)],
  ])('stays while %s', async (_, answer) => {
    platform.api({ 'POST /auth/refresh-token': answer })
    await tenCalls()
    expect(senders()).toEqual(new Set(['Bearer old']))
    expect(getAccessToken()).toBe('old')
  })
})

test('gives pages one form of what servers write in several', async () => {
  const sent = {
    is_top: '0',
    is_owner: 1,
    can_review: '0',
    likes: '4',
    id: '21',
    order_id: '1876543210987654321',
    report_id: '0',
    item_id: '12',
    notes: null,
    nickname: '666',
    price: '12.50',
    balance: '1,500.00',
    avg_score: '5.0',
    counts: { flash: '0' },
    verify_code: 482913,
    specs: { capacity: '128,256' },
    list: [{ status: '1' }, null],
  }
  platform.api({ 'GET /n': sent })
  const { notes, ...answer } = await new RequestClient().get<typeof sent>('/n')
  expect(notes).toBeUndefined()
  expect(answer).toEqual({
    ...answer,
    is_top: 0,
    is_owner: true,
    can_review: false,
    likes: 4,
    id: 21,
    order_id: '1876543210987654321',
    report_id: 0,
    item_id: 12,
    nickname: '666',
    price: 12.5,
    balance: 1500,
    avg_score: '5.0',
    counts: { flash: 0 },
    verify_code: '482913',
    specs: { capacity: '128,256' },
  })
  expect(answer.list).toEqual([{ status: 1 }, null])

  platform.api({ 'GET /deeper': { data: { id: 5 } }, 'GET /list': { data: [5] }, 'GET /nothing': () => null })
  expect(await new RequestClient().get('/deeper')).toEqual({ id: 5 })
  expect(await new RequestClient().get('/list')).toEqual({ data: [5] })
  expect(await new RequestClient().get('/nothing')).toBeUndefined()
})

describe('a refused session', () => {
  test.each([
    ['by code', fail(10002, '登录失效')],
    ['by status', fail(401, '', 401)],
  ])('is renewed %s, and what the second call says is the outcome', async (_, refusal) => {
    platform.api({
      ...renews,
      'POST /orders': ({ header }: { header: Record<string, string> }) =>
        header.Authorization === 'Bearer new' ? fail(50003, '库存不足') : refusal,
    })
    await expect(requestClient.post('/orders', { id: 1 })).rejects.toMatchObject({ bizCode: 50003, message: '库存不足' })
    expect(sent('/orders')).toHaveLength(2)
    expect(toasts()).toEqual(['库存不足'])
    expect(getAccessToken()).toBe('new')
  })

  test.each([
    ['by code', fail(401, '请重新登录'), '请重新登录'],
    ['by status', fail(401, '', 401), '请先登录查看数据'],
  ])('twice %s leads to the login page once, for all calls', async (_, refusal, toast) => {
    platform.api({ ...renews, 'GET /a': refusal, 'POST /b': refusal })
    await Promise.allSettled([requestClient.get('/a'), requestClient.post('/b')])
    // At once: the page that asked can't say it any more.
    expect([sent('/auth/refresh-token').length, sent('/a').length, sent('/b').length]).toEqual([1, 2, 2])
    expect(platform.calls('reLaunch')).toHaveLength(1)
    expect(toasts()).toEqual([toast])
    // A page that stays offers the login, not another try.
    expect([getAccessToken(), isSessionRefused()]).toEqual(['', true])
  })

  test.each([
    ['refused by a status of its own', fail(1, '', 400), ''],
    ['refused by a code of its own', fail(40101), ''],
    ['answered without a token', () => null, ''],
    ['held up by a busy server', fail(1, '', 503), 'old'],
  ])('whose renewal is %s ends only where the server judged it', async (_, refusal, token) => {
    platform.api({ 'POST /auth/refresh-token': refusal, 'POST /a': fail(401) })
    await requestClient.post('/a').catch(() => {})
    expect([getAccessToken(), platform.calls('reLaunch').length]).toEqual([token, token ? 0 : 1])
  })

  test.each([
    ['a tap keeps the pages below', 'post', 'pages/task/detail', ['navigateTo']],
    ['reading a page would ask again on the way back', 'get', 'pages/task/detail', ['reLaunch']],
    ['members alone come here', 'post', 'pages/user/address', ['reLaunch']],
  ] as const)('leads a visitor to the login page: %s', async (_, method, route, ways) => {
    clearSession()
    platform.pages = ['pages/home/index', route].map((one) => ({ route: one, options: {} }))
    platform.api({ 'GET /a': fail(401, '请先登录'), 'POST /a': fail(401, '请先登录') })
    await requestClient[method]('/a').catch(() => {})
    expect(['navigateTo', 'reLaunch'].filter((way) => platform.calls(way).length)).toEqual(ways)
  })

  test('stays quiet when asked to', async () => {
    platform.api({ 'POST /auth/refresh-token': fail(10006), 'GET /badge': fail(401) })
    await expect(requestClient.get('/badge', {}, true)).rejects.toMatchObject({ isSilent401: true })
    expect([toasts(), platform.calls('reLaunch'), getAccessToken()]).toEqual([[], [], 'old'])
    // What stands in place of the page offers the login.
    expect(isSessionRefused()).toBe(true)
    clearSession()
    expect(isSessionRefused()).toBe(false)
    // Some servers give nothing to renew a session with.
    saveSession('short', {})
    await requestClient.get('/badge', {}, true).catch(() => {})
    expect([getAccessToken(), isSessionRefused()]).toEqual(['short', true])
  })

  test.each([
    ['a wrong password', '/auth/password-login', fail(10001, '用户名或密码错误')],
    ['a mistyped code of who is logged in', '/user/bind-phone', fail(10002, '验证码错误或已过期')],
    ['an order whose number holds 401', '/orders/x', fail(50001, '订单20240112不存在')],
  ])('is not %s', async (_, path, answer) => {
    platform.api({ [`POST ${path}`]: answer })
    await expect(requestClient.post(path)).rejects.toMatchObject({ message: answer.message })
    expect(platform.requests).toHaveLength(1)
    expect(toasts()).toEqual([answer.message])
  })
})

describe('a failure', () => {
  const never = () => new Promise(() => {})
  test.each([
    [
      'of the network',
      () => {
        throw { errMsg: 'request:fail' }
      },
      '网络连接失败，请检查网络设置',
    ],
    ['of time', never, '网络连接超时，请检查网络'],
    ['of the server', fail(1, '', 500), '服务器内部错误，请稍后再试'],
    ['of rights', fail(1, '', 403), '您没有权限执行此操作'],
    ['with an unknown status', fail(1, '', 418), 'HTTP 418'],
    ['with a known status', fail(1, '', 413), '请求数据过大'],
    ['without words', fail(40002), '请求失败'],
  ])('%s is told once', async (_, answer, toast) => {
    platform.api({ 'GET /x': answer })
    const call = expect(requestClient.get('/x')).rejects.toBeTruthy()
    await vi.advanceTimersByTimeAsync(30001)
    await call
    expect(toasts()).toEqual([toast])
  })

  test('keeps its reason while reports are limited', async () => {
    platform.api({ 'GET /x': fail(40002, '任务已领取') })
    const calls = await Promise.allSettled(Array.from({ length: 12 }, () => requestClient.get('/x')))
    expect(calls[11]).toMatchObject({ reason: { code: 'RATE_LIMIT', bizCode: 40002, message: '任务已领取' } })
  })

  test('without words is explained to the caller by its code', async () => {
    platform.api({ 'GET /x': fail(40002), 'GET /y': fail(49999) })
    await expect(requestClient.get('/x')).rejects.toMatchObject({ bizCode: 40002, message: '任务已领取' })
    await expect(requestClient.get('/y')).rejects.toMatchObject({ message: '请求失败' })
  })

  test.each([
    [40002, '任务已领取'],
    [49999, '没有领到'],
    [400, '没有领到'],
  ])('without words and with the code %i reads on a page: %s', async (code, reason) => {
    platform.api({ 'GET /x': fail(code) })
    const failure: unknown = await requestClient.get('/x').catch((error: unknown) => error)
    expect(reasonOr(failure, '没有领到')).toBe(reason)
  })

  test("is the caller's own when asked for", async () => {
    platform.api({ 'GET /x': () => fail(40002, '任务已领取') })
    await expect(requestClient.get('/x', {}, false, true)).rejects.toMatchObject({ bizCode: 40002, data: null, stack: expect.any(String) })
    await expect(requestClient.request({ url: '/x', silentFail: true })).rejects.toThrow('任务已领取')
    expect(toasts()).toEqual([])
  })

  test('for too many calls is tried again after a moment', async () => {
    const answers = [fail(1, '', 429), { id: 1 }, fail(1, '', 429), fail(1, '', 429)]
    platform.api({ 'POST /x': () => answers.shift() })
    const first = requestClient.post('/x')
    await vi.advanceTimersByTimeAsync(1199)
    expect(platform.requests).toHaveLength(1)
    await vi.advanceTimersByTimeAsync(1)
    await expect(first).resolves.toEqual({ id: 1 })
    const second = expect(requestClient.post('/x')).rejects.toMatchObject({ statusCode: 429 })
    await vi.advanceTimersByTimeAsync(1200)
    await second
  })
})

test('nothing goes over plain HTTP to another machine', async () => {
  const client = new RequestClient()
  client.baseURL = 'http://192.168.0.2:3100/api/v1'
  await expect(client.get('/x?token=1', {}, false, true)).rejects.toMatchObject({
    code: 'INSECURE_TRANSPORT',
    url: 'http://192.168.0.2:3100',
  })
  client.baseURL = 'HTTPS://api.example.com/api/v1'
  platform.api({ 'GET HTTPS://api.example.com/api/v1/x': 1 })
  await client.get('/x').catch(() => {})
  expect(platform.requests).toHaveLength(1)
})

test('a page that shows in its place why nothing came has the only word', async () => {
  platform.api({ 'GET /x': fail(500, '', 500), 'POST /x': fail(30001, '金蛋余额不足') })
  await requestClient.get('/x').catch(() => {})
  expect(takeFailure()).toBe('服务器内部错误，请稍后再试')
  await requestClient.get('/x').catch(() => {})
  await requestClient.post('/x').catch(() => {})
  expect(toasts()).toEqual(['金蛋余额不足'])

  vi.advanceTimersByTime(1000)
  expect(takeFailure()).toBe('')
  await requestClient.get('/x').catch(() => {})
  vi.runAllTimers()
  expect(toasts()).toEqual(['金蛋余额不足', '服务器内部错误，请稍后再试'])
})

test('a page that shows it hides the toast about what did not load, and none that answers a tap', async () => {
  platform.api({ 'GET /x': fail(500, '', 500), 'POST /x': fail(30001, '金蛋余额不足') })
  const hidden = async () => {
    await requestClient.get('/x').catch(() => {})
    takeFailure()
    return platform.calls('hideToast').length
  }
  // Nothing stands there from before.
  vi.advanceTimersByTime(5000)
  await requestClient.post('/x').catch(() => {})
  expect(await hidden()).toBe(0)
  vi.advanceTimersByTime(1000)
  await requestClient.get('/x').catch(() => {})
  vi.advanceTimersByTime(1)
  expect(await hidden()).toBe(1)
})

test('what shows its failure later names no reason where two calls failed differently', async () => {
  platform.api({ 'GET /x': fail(500, '', 500), 'GET /y': fail(403, '', 403) })
  for (const path of ['/x', '/y']) await requestClient.get(path).catch(() => {})
  vi.advanceTimersByTime(1)
  expect(takeFailure()).toBe('请稍后再试')
})

test('another try is pointless only where the server has said no to everything that failed', async () => {
  platform.api({ 'GET /x': fail(500, '', 500), 'GET /y': fail(404, '', 404) })
  vi.advanceTimersByTime(1000)
  await requestClient.get('/y').catch(() => {})
  expect(isForGood()).toBe(true)
  for (const path of ['/x', '/y']) await requestClient.get(path).catch(() => {})
  expect(isForGood()).toBe(false)
})

test('a refusal without a word, or a slip of the code, gives a page no reason to show', async () => {
  platform.api({ 'GET /x': fail(400) })
  await requestClient.get('/x').catch(() => {})
  expect([takeFailure(), reasonOr(new TypeError('null is no object'), '没有领到')]).toEqual(['', '没有领到'])
})

test('what is missing is told by the page alone, and leaves what a tap was told', async () => {
  platform.api({ 'GET /x': fail(404, '没有找到'), 'POST /x': fail(30001, '金蛋余额不足') })
  await requestClient.post('/x').catch(() => {})
  expect(await orMissing(requestClient.get('/x'), REFUSED.notThere)).toBeUndefined()
  vi.runAllTimers()
  expect([toasts(), platform.calls('hideToast')]).toEqual([['金蛋余额不足'], []])
})

test('what a whole page asked for in vain is told once, and each new try anew', async () => {
  const never = () => new Promise(() => {})
  platform.api({ 'GET /a': never, 'GET /b': never, 'POST /a': never })
  const ask = (path: string) => requestClient.get(path).catch(() => {})
  const calls = [ask('/a'), vi.advanceTimersByTimeAsync(1500).then(() => ask('/b'))]
  await vi.advanceTimersByTimeAsync(33_000)
  await Promise.all(calls)
  expect(toasts()).toHaveLength(1)
  const again = [ask('/a'), requestClient.post('/a').catch(() => {})]
  await vi.advanceTimersByTimeAsync(30_000)
  await Promise.all(again)
  await vi.advanceTimersByTimeAsync(1)
  expect(toasts()).toHaveLength(3)
})

test('a wish keeps its key until the server has answered, also on a page that is opened anew', async () => {
  let isCut = true
  platform.api({
    'POST /eggs': () => {
      if (isCut) throw { errMsg: 'request:fail' }
      return {}
    },
  })
  /** Each time the page is another one. */
  const send = (to: number) => requestClient.post('/eggs', requestKeys()({ to }), false, true).catch((error) => error)
  expect(isAlreadyTold(await send(1))).toBe(true)
  await vi.advanceTimersByTimeAsync(0)
  // Nothing is promised for a server that may do it twice.
  learnOfKeys({ 'X-Keeps-Keys': '1' })
  await send(2)
  await vi.advanceTimersByTimeAsync(0)
  expect(toasts().map((words) => words.includes('不会重复'))).toEqual([false, true])
  saveSession('other', { id: 2 })
  await send(1)
  saveSession('old', { id: 1 })
  isCut = false
  await send(1)
  await send(1)
  const [first, other, stranger, again, next] = sent('/eggs').map(({ data }) => (data as { idempotency_key: string }).idempotency_key)
  expect(again).toBe(first)
  expect(new Set([first, other, stranger, next]).size).toBe(4)
})

describe('what is read', () => {
  const answers: ((answer: unknown) => void)[] = []
  const pass = (ms = 10) => vi.advanceTimersByTimeAsync(ms)
  /** Sends a call, and shows what has come of it. */
  async function read(options = {}) {
    const caller: { got?: unknown } = {}
    requestClient.request({ url: '/figure', ...options }).then(
      (answer) => void (caller.got = answer),
      (error: Error) => void (caller.got = error.message),
    )
    await pass()
    return caller
  }
  async function answer(call: number, data: unknown) {
    answers[call]!(data)
    await pass()
  }
  beforeEach(() => {
    answers.length = 0
    platform.api({ 'GET /figure': () => new Promise((resolve) => void answers.push(resolve)), 'POST /figure': {} })
  })

  test('ends with the answer to a newer call, each with a record of its own, and never with that to an older one', async () => {
    const [hanging, retry, newest] = [await read(), await read(), await read()]
    await answer(1, { n: 2 })
    expect([hanging.got, retry.got, newest.got]).toEqual([{ n: 2 }, { n: 2 }, undefined])
    expect(hanging.got).not.toBe(retry.got)
    await answer(0, { n: 1 })
    await answer(2, { n: 3 })
    expect([hanging.got, retry.got, newest.got]).toEqual([{ n: 2 }, { n: 2 }, { n: 3 }])
  })

  test.each([[false], [true]])(
    'ends with an older answer where its own takes longer; never where something changed in between: %s',
    async (changes) => {
      await read()
      const retry = await read()
      await answer(0, { n: 1 })
      if (changes) await requestClient.post('/figure')
      await pass(4400)
      expect(retry.got).toBeUndefined()
      await pass(200)
      expect(retry.got).toEqual(changes ? undefined : { n: 1 })
    },
  )

  test('ends with a newer "no", but not with an older one', async () => {
    const [first, second, third] = [await read(), await read(), await read()]
    await answer(1, fail(40001, '没有了'))
    expect([first.got, second.got, third.got]).toEqual(['没有了', '没有了', undefined])
    await answer(2, { n: 3 })
    expect(third.got).toEqual({ n: 3 })
  })

  test('waits a moment for a newer call where it fails, and fails all the same where others always follow', async () => {
    const hanging = await read()
    await pass(20_000)
    const retry = await read()
    await pass(11_000)
    await answer(1, { n: 2 })
    expect([hanging.got, retry.got]).toEqual([{ n: 2 }, { n: 2 }])
    const looks = [await read()]
    for (let seconds = 0; seconds < 35; seconds += 5) {
      await pass(5000)
      looks.push(await read())
    }
    expect(looks[0]!.got).toBe('请求超时')
  })

  test('is asked for once more where the member did something meanwhile', async () => {
    const early = await read()
    await requestClient.post('/figure')
    await answer(0, { n: 1 })
    expect(early.got).toBeUndefined()
    await answer(1, { n: 2 })
    expect(early.got).toEqual({ n: 2 })

    // Two parts of a page: the one that asked before learns of it with the other.
    const parts = [await read()]
    await requestClient.post('/figure')
    parts.push(await read())
    await answer(2, { n: 2 })
    await answer(3, { n: 3 })
    expect(parts.map(({ got }) => got)).toEqual([{ n: 3 }, { n: 3 }])

    // Better the older answer than none.
    const hanging = await read()
    await requestClient.post('/figure')
    await answer(4, { n: 3 })
    await pass(4500)
    expect(hanging.got).toEqual({ n: 3 })

    const dealt = await read({ changes: true })
    await requestClient.post('/figure')
    await answer(6, { n: 5 })
    expect([dealt.got, answers.length]).toEqual([{ n: 5 }, 7])
  })

  test('is for nobody but the member who asked', async () => {
    const caller = await read()
    clearSession()
    saveSession('other', { id: 2 }, 7 * DAY, 'r3')
    await answer(0, { n: 1 })
    expect(caller.got).toBe('SILENT_401')

    // Where a session runs out, the page goes on with what is for everybody; whoever logs out leaves nothing behind.
    for (const [index, isByChoice] of [false, true].entries()) {
      saveSession('other', { id: 2 }, 7 * DAY, 'r3')
      const page = await read()
      clearSession({ isByChoice })
      await answer(index + 1, { n: 1 })
      expect(page.got).toEqual(isByChoice ? 'SILENT_401' : { n: 1 })
    }
  })

  test('knows how many rows it was asked for, whichever call brought them', async () => {
    const query = { data: { page: 1, per_page: 2 } }
    const callers = [await read(query), await read(query)]
    await answer(1, [{ id: 1 }, { id: 2 }])
    expect(callers.map(({ got }) => hasMorePages(got, 1))).toEqual([true, true])
  })
})

test('one overlay serves all writing calls, and never outlives its watchdog', async () => {
  const ends: (() => void)[] = []
  const slow = () => new Promise<void>((resolve) => void ends.push(resolve))
  platform.api({ 'POST /x': slow, 'GET /x': {} })
  const calls = [requestClient.post('/x'), requestClient.post('/x'), requestClient.get('/x')]
  const quiet = [
    requestClient.request({ url: '/x', method: 'POST', showLoading: false }),
    requestClient.request({ url: '/x', method: 'POST', headers: { isSilent: true } }),
  ]
  await vi.advanceTimersByTimeAsync(10)
  expect(platform.calls('showLoading')).toEqual([{ title: '加载中...', mask: true }])
  ends[0]!()
  await calls[0]
  expect(platform.calls('hideLoading')).toHaveLength(0)
  await vi.advanceTimersByTimeAsync(15000)
  expect(platform.calls('hideLoading')).toHaveLength(1)
  ends.forEach((end) => end())
  await Promise.all([...calls, ...quiet])
})

test('a page that waits keeps its own words until all its calls have ended', async () => {
  platform.api({ 'POST /x': {}, 'POST /y': {} })
  await whileLoading('正在提交', async () => {
    await requestClient.post('/x')
    await requestClient.post('/y')
    expect(platform.calls('hideLoading')).toEqual([])
  })
  expect([platform.calls('showLoading').map(({ title }) => title), platform.calls('hideLoading').length]).toEqual([['正在提交'], 1])
})

test.each([
  ['{"code":200,"data":{"url":"/a.png"}}', { url: '/a.png' }, undefined],
  ['{"code":413,"message":"图片太大"}', undefined, '图片太大'],
  ['<html>413</html>', undefined, '上传失败'],
])('an upload answers %s', async (data, result, toast) => {
  platform.answers('uploadFile', { statusCode: 200, data })
  const answer = await requestClient.uploadFile('tmp/a.png', '/upload/image').catch(() => undefined)
  expect([answer, toasts()[0]]).toEqual([result, toast])
  expect(platform.calls('uploadFile')[0]).toMatchObject({ name: 'file', header: { Authorization: 'Bearer old' } })
})
