/*
 * Runs the login composable inside a mounted component, against a simulated platform and a fake
 * clock, and judges it by toasts, requests and page calls. The first tests deal with the form:
 * consent, the code by SMS, the password and the invite code. The next group follows a member
 * after a successful login, where the way on opens after 1500 ms and depends on the page that
 * asked, on gold eggs waiting and on an account about to close. The last group has the host
 * refuse, keep silent or create a new account.
 */
import { mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { getAccessToken } from '@/utils/auth'
import { useLogin } from './useLogin'

// Every path counts as a registered page here, so the redirects don't depend on the real list of
// pages.
vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))

const bundle = { token: 'a.b.c', user_info: { id: 12 } }
const toasts = () => platform.calls('showToast').map(({ title }) => title)
let page: VueWrapper
/**
 * Calls useLogin within setup, so that lifecycle hooks have a component to belong to. Mounting
 * runs setup at once, which is why `login` is filled by the next line. The wrapper is kept in
 * `page` for the test that unmounts it.
 */
const ready = () => {
  let login!: ReturnType<typeof useLogin>
  page = mount(defineComponent({ setup: () => ((login = useLogin()), () => h('view')) }))
  login.agreed.value = true
  // The spaces around and within the account are deliberate: the password test expects them gone
  // from the request.
  Object.assign(login.form, { phone: '13800000001', code: '123456', account: ' 138 0000 0001 ', password: 'pembrik123' })
  return login
}

vi.stubGlobal('plus', { oauth: {} })

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  platform.pages.push({ route: 'pages/login/index', options: {} })
  // The points come as the text '0', so unless a test says otherwise no eggs are waiting and the
  // member goes back.
  platform.api({ 'GET /user/profile': { id: 12 }, 'GET /consumer/claim/profile': { found: true, claimable_points: '0' } })
})
afterEach(() => void vi.useRealTimers())

test('nothing happens without consent', async () => {
  const login = ready()
  login.agreed.value = false
  // The form is filled in properly, so the missing consent is all that can stop these four. Each
  // of them must say so, and none may send anything.
  await Promise.all([login.sendCode(), login.logIn(), login.logInByWechat(), login.logInByApple()])
  expect(toasts()).toEqual(Array(4).fill('请先勾选同意用户协议和隐私政策'))
  expect(platform.requests).toEqual([])
})

test('a code is sent to a real number, once a minute, and a failed one can be asked for again', async () => {
  const login = ready()
  // Eleven digits, but not a number that a mobile phone can have, so no request may go out.
  login.form.phone = '12800000001'
  await login.sendCode()
  expect(platform.requests).toEqual([])

  login.form.phone = '13800000001'
  platform.api({ 'POST /auth/send-sms-code': fail(REFUSED.tooOften, '稍后再试') })
  await login.sendCode()
  platform.api({ 'POST /auth/send-sms-code': {} })
  // The refusal just before must not have started the countdown, or this second try would be
  // blocked.
  await login.sendCode()
  // Falls within the minute: it adds neither a toast nor a third request.
  await login.sendCode()
  expect(toasts()).toEqual(['请输入正确的 11 位手机号', '稍后再试', '验证码已发送'])
  expect(platform.requests).toHaveLength(2)
  // The countdown runs for 60 seconds: after 59 the label shows one second left, and with the next
  // it offers a code again.
  await vi.advanceTimersByTimeAsync(59000)
  expect(login.codeLabel.value).toBe('1 秒后重发')
  await vi.advanceTimersByTimeAsync(1000)
  expect(login.codeLabel.value).toBe('获取验证码')
})

test('a wrong password keeps what was typed', async () => {
  const login = ready()
  login.mode.value = 'password'
  // The answer holds a message and no token, which has to count as a refusal.
  platform.api({ 'POST /auth/password-login': { message: '账号或密码错误' } })
  await login.logIn()
  // The number goes out without its spaces, under both `account` and `phone`.
  expect(platform.requests[0]!.data).toEqual({ account: '13800000001', phone: '13800000001', password: 'pembrik123' })
  expect(toasts()).toEqual(['账号或密码错误'])
  expect([login.form.password, login.busy.value, getAccessToken()]).toEqual(['pembrik123', false, ''])
})

test('whoever came through the link of a friend joins with its code', async () => {
  platform.storage.set('invite_code', 'X1')
  // The login itself may fail; what matters is that the stored invite code is in the request.
  platform.api({ 'POST /auth/phone-login': { message: '验证码错误或已过期' } })
  await ready().logIn()
  expect(platform.requests[0]!.data).toMatchObject({ phone: '13800000001', code: '123456', invite_code: 'X1' })
})

describe('after a login', () => {
  const logIn = async (redirect = '') => {
    const login = ready()
    login.open(redirect)
    // Given once more after open, so that the test doesn't depend on what open does to the
    // consent.
    login.agreed.value = true
    platform.api({ 'POST /auth/phone-login': { ...bundle, is_new_user: true } })
    const done = login.logIn()
    // Stops 100 ms short of the 1500 at which the page is left, so each test can look at the
    // moment before.
    await vi.advanceTimersByTimeAsync(1400)
    // Wrapped in an object on purpose. An async function that returned the promise itself would
    // wait for it, and with the clock standing still that wait would not end.
    return { done }
  }

  test('the member goes on to the page that asked', async () => {
    const { done } = await logIn('/pages/task/detail?id=5')
    expect(platform.calls('redirectTo')).toEqual([])
    await vi.advanceTimersByTimeAsync(100)
    await done
    expect(platform.calls('redirectTo')[0].url).toBe('/pages/task/detail?id=5')
    expect(platform.calls('showModal')).toEqual([])
    // With a page waiting for the member, the eggs are not even asked about.
    expect(platform.requests.some(({ path }) => path === '/consumer/claim/profile')).toBe(false)
  })

  test.each([
    ['0', 'navigateBack', undefined],
    [5, 'redirectTo', '/pages/user/consumer-equity'],
  ])('%s gold eggs waiting decide', async (claimable_points, operation, url) => {
    // Here the profile sits inside `data`, while beforeEach gives it bare; both forms have to be
    // understood.
    platform.api({ 'GET /consumer/claim/profile': { data: { found: true, claimable_points } } })
    const { done } = await logIn()
    await vi.advanceTimersByTimeAsync(100)
    await done
    // navigateBack is called without a url, which is why the first row expects undefined.
    expect(platform.calls(operation)[0].url).toBe(url)
  })

  test('nobody hears that the eggs could not be looked up', async () => {
    platform.api({ 'GET /consumer/claim/profile': fail(500, '', 500) })
    const { done } = await logIn()
    await vi.advanceTimersByTimeAsync(100)
    await done
    // The failed lookup counts as no eggs waiting, so the toast for the login is the only one.
    expect(toasts()).toEqual(['登录成功'])
  })
  test('an account that is about to close can be kept', async () => {
    platform.api({
      'GET /user/account/delete/status': { pending: true, expected_complete_date: '2026-01-08' },
      'GET /user/security-info': { phone_full: '13800000001' },
      'POST /user/account/delete/cancel': {},
    })
    // Says yes to every dialog, which here means keeping the account.
    platform.answers('showModal', () => ({ confirm: true }))
    const { done } = await logIn()
    await vi.advanceTimersByTimeAsync(100)
    await done
    expect(platform.calls('showModal')[0].title).toBe('账号将在 2026-01-08 注销')
    // The last four digits of phone_full, 13800000001, are 0001.
    expect(platform.requests.find(({ path }) => path === '/user/account/delete/cancel')?.data).toEqual({ phone_tail: '0001' })
    expect(platform.calls('navigateBack')).toHaveLength(1)
  })

  test('nobody is led away who has left already', async () => {
    await logIn()
    // Leaves at 1400 ms, with the way back still due; the remaining 100 ms must not carry it out.
    page.unmount()
    await vi.advanceTimersByTimeAsync(100)
    expect(platform.calls('navigateBack')).toEqual([])
  })
})

describe('a host', () => {
  // Each row holds the host's words, the WeChat toasts and the Apple toasts. Apple's list is empty
  // for "cancel", since a member who cancels there is told nothing.
  test.each([
    ['cancel', ['已取消微信登录'], []],
    ['provider not exist', ['这里不能用微信登录，请用手机号'], ['Apple 登录暂不可用，请用手机号登录']],
    ['what else', ['微信登录没有成功，请再试一次'], ['Apple 登录失败，请重试']],
  ])('that says "%s" is explained', async (reason, wechat, apple) => {
    platform.fails('login', reason)
    await ready().logInByWechat()
    expect(toasts()).toEqual(wechat)
    await ready().logInByApple()
    // The calls of both logins pile up in one record, so the WeChat toasts are cut off the front
    // first.
    expect(toasts().slice(wechat.length)).toEqual(apple)
  })

  test('that never answers gives the form back', async () => {
    platform.answers('login', () => new Promise(() => {}))
    const login = ready()
    const done = login.logInByWechat()
    expect(login.waitsForHost.value).toBe(true)
    // Exactly the patience that the host login allows; after it the wait is given up and the form
    // can be used again.
    await vi.advanceTimersByTimeAsync(120000)
    await done
    expect([login.busy.value, login.waitsForHost.value, toasts()]).toEqual([false, false, ['微信没有回应，请再试一次']])
  })

  test('may have made a second account, which can be joined to the first', async () => {
    platform.storage.set('invite_code', 'X1')
    // The empty given name has to vanish without leaving a space, so that full_name is just '林'.
    platform.answers('login', { appleInfo: { identityToken: 'id', fullName: { givenName: '', familyName: '林' } } })
    platform.api({ 'POST /auth/apple-login': { ...bundle, is_new_user: true } })
    const done = ready().logInByApple()
    await vi.advanceTimersByTimeAsync(1500)
    await done
    expect(platform.requests[0]!.data).toEqual({ identity_token: 'id', full_name: '林', invite_code: 'X1' })
    expect(platform.calls('showModal')[0].title).toBe('账号已创建')
    expect(platform.calls('navigateTo')[0].url).toBe('/pages/user/security')
  })
})
