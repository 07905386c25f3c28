/*
 * Runs the tip form of useTip together with the confirmed sending of useConfirmedTip against a
 * faked platform. Each test opens a form with its own server answers, acts as a member would, and
 * then looks at the form's state and at the POST requests that went out. Much of it is about the
 * idempotency key: when it has to stay the same and when it must change.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { donateApi } from '@/api/modules/donate'
import { useConfirmedTip } from './useConfirmedTip'
import { useTip } from './useTip'

const LI = { id: 2, nickname: '阿栗' }

/**
 * Awaits load, so creator and account are both settled before a test acts. Answers given by the
 * test are spread last and replace the defaults, where 300 of 900 eggs can be given.
 */
async function open(answers: object, creatorId = '2', first = 0) {
  platform.api({ 'GET /users/2/creator-profile': LI, 'GET /integral/account': { balance: 900, giveable_integral: 300 }, ...answers })
  const form = useTip({ first })
  await form.load(creatorId)
  const tip = useConfirmedTip(form, {
    ask: () => ({ title: '?', yes: '送出', no: '再想想' }),
    give: donateApi.donate,
    thanks: () => '送出了',
    failed: () => '没有送出',
    log: '',
  })
  return { form, tip }
}
const sent = () => platform.requests.filter(({ method }) => method === 'POST').map(({ data }) => data as Record<string, unknown>)

// Every question is answered with yes unless a test says otherwise.
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.useFakeTimers()
  platform.answers('showModal', { confirm: true })
  // Vitest runs the returned function after each test. The timers are run out while they are still
  // faked, since going back waits 1500 ms after a tip.
  return async () => {
    // A page that closes after a tip keeps the next question waiting.
    await vi.advanceTimersByTimeAsync(3000)
    vi.useRealTimers()
  }
})

it('counts what was chosen or typed last', async () => {
  const { form } = await open({})
  const amounts = [
    () => form.choose(20),
    () => form.choose(20),
    () => form.type('-5'),
    () => form.type('300'),
    () => form.type('301'),
    () => form.choose(50),
  ].map((act) => (act(), [form.amount.value, form.mayTip.value, form.isShort.value]))
  // Choosing 20 twice takes it back, -5 counts as 0, and 300 is just within what can be given
  // while 301 is one too many. Choosing 50 drops the typed figure.
  expect(amounts).toEqual([
    [20, true, false],
    [0, false, false],
    [0, false, false],
    [300, true, false],
    [301, false, true],
    [50, true, false],
  ])
})

it('tells a limit of the day from too few eggs', async () => {
  const problemsWith = async (giveable_integral: number) => {
    const { form } = await open({ 'GET /integral/account': { withdrawable_integral: 500, giveable_integral } })
    return [50, 501].map((amount) => (form.type(`${amount}`), [form.isShort.value, !!form.limit.value]))
  }
  // With 50 to give out of 500, an amount of 501 is short and the limit is named. With 500 of 500
  // it is short as well, but no limit of the day is the cause.
  expect(await problemsWith(50)).toEqual([
    [false, false],
    [true, true],
  ])
  expect(await problemsWith(500)).toEqual([
    [false, false],
    [true, false],
  ])
})

it('keeps one amount chosen where there is a first one', async () => {
  const { form } = await open({}, '2', 100)
  const amounts = [() => form.choose(100), () => form.type('7'), () => form.type(''), () => form.choose(10)].map(
    (act) => (act(), [form.chosen.value, form.amount.value]),
  )
  // With a first amount, a second tap on 100 does not take it back, and typing 7 only covers it:
  // once the field is empty, 100 counts again.
  expect(amounts).toEqual([
    [100, 100],
    [100, 7],
    [100, 100],
    [10, 10],
  ])
})

it('sends one tip for two taps, and none more until the page has gone back', async () => {
  // The account says 280 only after a tip was sent, so the balance at the end shows that it was
  // read anew.
  const { form, tip } = await open({
    'POST /donate': { balance: 280 },
    'GET /integral/account': () => ({ giveable_integral: sent().length ? 280 : 300 }),
  })
  form.choose(20)
  form.message.value = '  '
  // Both calls get past the busy check, because sending starts only after the question is
  // answered.
  void tip()
  void tip()
  await vi.advanceTimersByTimeAsync(1000)
  // At 1000 ms the page still waits to go back, so this tip must not be sent.
  form.choose(10)
  void tip()
  await vi.advanceTimersByTimeAsync(2000)
  // The receiver is the number from the profile, not the string the form was opened with, and the
  // blank message has been trimmed.
  expect(sent()).toEqual([{ target_user_id: 2, amount: 20, message: '', idempotency_key: expect.any(String) }])
  expect([form.balance.value, platform.calls('navigateBack').length + platform.calls('switchTab').length]).toEqual([280, 1])
})

it('gives the same once more to whoever stayed on the page', async () => {
  const { form, tip } = await open({ 'POST /donate': { balance: 280 } })
  for (let times = 0; times < 2; times++) {
    form.choose(20)
    void tip()
    await vi.advanceTimersByTimeAsync(3000)
  }
  // A tip that worked renews the keys, so the second one of 20 is a new wish and not a repeat.
  expect(new Set(sent().map(({ idempotency_key: key }) => key)).size).toBe(2)
})

it('keeps what was typed when the tip failed, and asks for the same one again', async () => {
  const { form, tip } = await open({ 'POST /donate': fail(REFUSED.overLimit, '不能打赏自己') })
  form.choose(20)
  for (let times = 0; times < 2; times++) {
    // The message changes between the tries and the key must not: it is made from receiver and
    // amount, and the message is added outside it.
    form.message.value = `${times}`
    await tip()
    await vi.advanceTimersByTimeAsync(100)
  }
  const [first, again] = sent()
  expect([form.amount.value, form.balance.value, first!.idempotency_key === again!.idempotency_key]).toEqual([20, 300, true])
  expect(platform.calls('showToast').at(-1)!.title).toBe('不能打赏自己')
  const words = async (id: string) => (await open({}, id)).form.message.value
  // The draft is kept per receiver: a new form for 2 finds the last message, one for 3 finds none.
  expect([await words('2'), await words('3')]).toEqual(['1', ''])
})

it('keeps the form, and the same wish, until the server says that the eggs are given', async () => {
  // The first answer is empty, which counts neither as a success nor as a failure: no message is
  // shown, and the amount and key stay for the next try.
  const answers = [null, { balance: 280 }]
  const { form, tip } = await open({ 'POST /donate': () => answers.shift() })
  form.choose(20)
  await tip()
  expect([form.amount.value, platform.calls('showToast')]).toEqual([20, []])
  void tip()
  await vi.advanceTimersByTimeAsync(2000)
  const [first, again] = sent()
  expect([form.amount.value, first!.idempotency_key === again!.idempotency_key]).toEqual([0, true])
})

// The first row has no profile and a balance of 0, so integral_balance is used; the second has
// only available_integral, found through accountOf. In both the receiver stays the string '2', as
// no profile gives an id.
it.each([
  [fail(404, '', 404), { balance: 0, integral_balance: 300, withdrawable_integral: 0 }],
  [{}, { available_integral: 300 }],
])('gives from the whole balance, and to whoever was named, where the server says no more than that', async (profile, account) => {
  const { form, tip } = await open({
    'GET /users/2/creator-profile': profile,
    'GET /integral/account': account,
    'POST /donate': null,
  })
  form.choose(20)
  expect([form.balance.value, form.mayTip.value]).toEqual([300, true])
  void tip()
  await vi.advanceTimersByTimeAsync(100)
  expect(sent()).toMatchObject([{ target_user_id: '2', amount: 20 }])
})

// Only the last row is short of eggs: an account that answers null counts as holding 0, while one
// that could not be read leaves the balance undefined, which stops the tip without calling it
// short.
it.each([
  ['nobody was named', {}, ''],
  ['nobody was found', { 'GET /users/2/creator-profile': fail(REFUSED.memberMissing, '') }, '2'],
  ['the eggs are unknown', { 'GET /integral/account': fail(500, '', 500) }, '2'],
  ['there is no account', { 'GET /integral/account': () => null }, '2', true],
])('sends nothing while %s', async (_, answers, id, isShort = false) => {
  const { form, tip } = await open(answers, id)
  form.choose(10)
  await tip()
  expect([sent(), form.isShort.value]).toEqual([[], isShort])
})
