/*
 * Plays a worker at a stall: joining by phrase, checking codes, and losing the connection or the
 * phrase. Each check of a code that succeeds makes `useOnsite` log in once more for new counts, so
 * the answers to the login route matter in the later tests as much as those to the verify route.
 * The helpers below read the kept phrase from storage and the sent codes from the recorded
 * requests.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { REFUSED } from '@/api/codes'
import '../texts-onsite'
import { fail, platform } from '@tests/platform'
import { CAMPUS_ONSITE_TOKEN_KEY } from '@/subjects/members/member-keys'
import { useOnsite } from './useOnsite'

const [LOGIN, VERIFY, RECENT] = ['POST /campus/qr/onsite-login', 'POST /campus/qr/onsite-verify', 'GET /campus/qr/onsite-recent']
const keptToken = () => String(uni.getStorageSync(CAMPUS_ONSITE_TOKEN_KEY) || '')
const codes = () =>
  platform.requests.filter(({ path }) => path?.endsWith('onsite-verify')).map(({ data }) => (data as { code: string }).code)

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  platform.api({ [LOGIN]: { placement: { done: 1 } }, [VERIFY]: { note: '' }, [RECENT]: { list: [] } })
})

it('joins by the phrase of the address, and again by the one that it keeps, until the worker leaves', async () => {
  const model = useOnsite()
  await model.open({ token: 'ab12 ' })
  expect([model.phrase.value, model.event.value]).toEqual(['AB12', { placement: { done: 1 } }])
  // Storage gets the phrase scrambled, though `open` can turn it back, as the next model shows.
  expect(keptToken()).not.toContain('AB12')

  const again = useOnsite()
  await again.open({})
  expect(again.event.value).toBeTruthy()
  // Leaving also removes the kept phrase, so the third model finds nothing to join by and sends no
  // login.
  again.leave()
  const last = useOnsite()
  await last.open({})
  expect([last.event.value, last.phrase.value]).toEqual([undefined, ''])
})

it('checks six digits, however they were typed or scanned', async () => {
  const model = useOnsite()
  await model.open({ token: 'AB12' })
  model.code.value = '12345'
  await model.verify()
  // Five digits are answered on the spot, without a request.
  expect([codes().length, model.isGood.value]).toEqual([0, false])
  // All but the digits is dropped, which leaves 123456; the field is emptied once the code was
  // taken.
  model.code.value = '123-4 56'
  await model.verify()
  expect([model.code.value, model.isGood.value]).toEqual(['', true])
  platform.answers('scanCode', { result: 'https://x.cn/p?a=1&code=654321&b=2' })
  await model.scan()
  // `scan` starts the check without waiting for it, so the request may come after `scan` has
  // resolved.
  await vi.waitFor(() => expect(codes()).toEqual(['123456', '654321']))
})

it('counts all samples that were handed out, also one right after the other', async () => {
  const model = useOnsite()
  await model.open({ token: 'AB12' })
  let done = 1
  let goOn = () => {}
  // Holds each login back until `goOn` is called, so that the second code is checked while the
  // counts for the first are still on their way.
  const line = new Promise<void>((resolve) => (goOn = resolve))
  platform.api({
    [VERIFY]: () => (done++, {}),
    [LOGIN]: async () => {
      // Taken before the wait, as a server would count on arrival: the login after the first code
      // carries 2, even if it answers after the second was handed out.
      const placement = { done }
      await line
      return { placement }
    },
  })
  for (const code of ['123456', '654321']) {
    model.code.value = code
    void model.verify()
    await flushPromises()
  }
  goOn()
  await flushPromises()
  // The held login brings 2. Only the further one, sent because `joining` was true at the second
  // code, brings 3.
  expect(model.event.value?.placement?.done).toBe(3)
})

it('asks again with the same key until an answer came, and forgets what it said once the next code is typed', async () => {
  const model = useOnsite()
  await model.open({ token: 'AB12' })
  platform.api({ [VERIFY]: fail(500, '', 500) })
  model.code.value = '123456'
  await model.verify()
  platform.api({ [VERIFY]: { note: '' } })
  await model.verify()
  expect(model.result.value).toBeTruthy()
  // The field was emptied by the success, so the same digits are a change again. The next line
  // expects the old words gone without a tick, which needs the watcher's `flush: 'sync'`.
  model.code.value = '123456'
  expect(model.result.value).toBe('')
  await model.verify()
  const keys = platform.requests.flatMap(({ path, data }) =>
    path?.endsWith('onsite-verify') ? (data as { idempotency_key: string }).idempotency_key : [],
  )
  // The failed try and its repetition share a key; after the success a new one is made, though the
  // code is the same.
  expect([keys.length, keys[0] === keys[1], keys[1] === keys[2]]).toEqual([3, true, false])
})

it('stays at the event without a connection, and goes when the phrase has ended', async () => {
  const model = useOnsite()
  await model.open({ token: 'AB12' })
  // The code itself is good each time, and only the login after it fails. The refusal that ends
  // the phrase has to come last, since it clears the event that the other cases need.
  for (const [answer, stays] of [
    [fail(500, '', 500), true],
    [fail(500, '坏了'), true],
    [fail(REFUSED.notClaimable, '稍后再试'), true],
    [fail(40001, '口令已过期'), false],
  ] as const) {
    platform.api({ [LOGIN]: answer })
    model.code.value = '123456'
    await model.verify()
    await flushPromises()
    expect([!!model.event.value, !!keptToken(), !model.joinError.value]).toEqual([stays, stays, stays])
    // It would be taken for a word about the code, which was good.
    expect(platform.calls('showToast')).toEqual([])
  }
})
