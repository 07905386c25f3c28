import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { confirmDialog } from '@/utils/dialog'
import { openLink } from '@/utils/open-link'
import { requestClient } from '@/utils/request'
import AppButton from './AppButton.vue'
import AppStepper from './AppStepper.vue'
import ChipRow from './ChipRow.vue'
import ChoiceRow from './ChoiceRow.vue'
import DayRow from './DayRow.vue'
import EggAmount from './EggAmount.vue'
import MoneyAmount from './MoneyAmount.vue'
import PageState from './PageState.vue'
import ReasonDialog from './ReasonDialog.vue'
import SearchField from './SearchField.vue'
import SheetPanel from './SheetPanel.vue'
import TextRow from './TextRow.vue'
import UserAvatar from './UserAvatar.vue'

it.each([
  [{ amount: '39.9', old: 58 }, '¥39.90¥58.00'],
  [{ amount: 1234.565, old: 1000 }, '¥1,234.57'],
  [{ amount: -0.1 }, '−¥0.10'],
  [{ amount: null }, '¥0.00'],
  [{}, '–'],
])('writes the money %j', (props, text) => {
  expect(mount(MoneyAmount, { props }).text()).toBe(text)
})

it.each([
  [{ amount: 12860 }, '12,860'],
  [{ amount: '60', signed: true }, '+60'],
  [{ amount: -1500, signed: true }, '−1,500'],
  [{ amount: 0, signed: true }, '0'],
  [{}, '–'],
])('writes the eggs %j', (props, text) => {
  expect(mount(EggAmount, { props }).text()).toBe(text)
})

it('counts only between its limits, and names the one it meets', async () => {
  const stepper = mount(AppStepper, { props: { modelValue: 2, max: 3 } })
  const [less, more] = stepper.findAll('[role=button]')
  await more!.trigger('click')
  await less!.trigger('click')
  await stepper.setProps({ modelValue: 3 })
  await more!.trigger('click')
  expect(stepper.emitted('change')).toEqual([[3], [1]])
  expect(platform.calls('showToast')).toMatchObject([{ title: '最多 3 件' }])
})

it('takes the number alone of a copied phone number, and no digit more', async () => {
  const row = mount(TextRow, {
    props: { type: 'phone' as const, modelValue: '', 'onUpdate:modelValue': (text) => row.setProps({ modelValue: text }) },
  })
  for (const typed of ['+86 138-0000-5678', '138000056789', '电话：138 0000 5678']) {
    await row.get('input').setValue(typed)
    await flushPromises()
    expect(row.props('modelValue')).toBe('13800005678')
  }
})

it('shows the first character of a name when the picture does not come', async () => {
  const avatar = mount(UserAvatar, { props: { src: '/uploads/gone.png', name: ' 林小满' } })
  await avatar.find('image').trigger('error')
  expect(avatar.text()).toBe('林')
  await avatar.setProps({ src: '/uploads/new.png' })
  expect(avatar.find('image').exists()).toBe(true)
})

it('leaves a form that needs no record to the member, also while that is tried again', async () => {
  saveSession('a.b.c', { id: 1 })
  const page = mount(PageState, { props: { busy: true, usable: true }, slots: { default: '<input>' } })
  const hasForm = () => page.find('input').exists()
  expect(hasForm()).toBe(false)
  await page.setProps({ busy: false })
  expect([hasForm(), page.text()]).toEqual([true, '有些内容没加载出来重试'])
  await page.setProps({ busy: true })
  expect([hasForm(), page.text()]).toEqual([true, expect.stringContaining('有些内容没加载出来')])
  // Once it came, reading it anew is no failure.
  await page.setProps({ busy: false, ready: true })
  await page.setProps({ busy: true, ready: false })
  expect([hasForm(), page.text()]).toEqual([true, ''])
})

it('offers a visitor the login where the server answers members alone, and another try where more has failed', async () => {
  platform.api({ 'GET /mine': fail(401, '', 401), 'GET /all': fail(500, '', 500) })
  const askFor = (path: string) => requestClient.get(path, {}, true).catch(() => {})
  await askFor('/mine')
  expect(mount(PageState, { props: { forVisitors: true } }).text()).toContain('登录')
  await askFor('/all')
  expect(mount(PageState, { props: { forVisitors: true } }).text()).toContain('重试')
})

it('takes a dialog that did not open for a no', async () => {
  const question = { title: '删除？', yes: '删除', no: '留着' }
  expect(await confirmDialog(question)).toBe(true)
  platform.fails('showModal')
  expect(await confirmDialog(question)).toBe(false)
})

it('opens pages and the secure web, and says so when a link leads nowhere', async () => {
  await openLink('/pages/task/detail?id=3')
  await openLink('https://pembrik.cn/a?b=1')
  expect(platform.calls('navigateTo').map(({ url }) => url)).toEqual([
    '/pages/task/detail?id=3',
    '/pages/user/webview/index?url=https%3A%2F%2Fpembrik.cn%2Fa%3Fb%3D1',
  ])
  expect([await openLink('javascript:alert(1)'), platform.calls('showToast').length]).toEqual([false, 1])
})

it('shows in a form what is chosen, or the hint, and hands on each change', async () => {
  const choice = mount(ChoiceRow, { props: { modelValue: -1, choices: ['午餐', '晚餐'], hint: '请选择' } })
  expect(choice.text()).toContain('请选择')
  // The platform may tell the place in the list as a text.
  await choice.find('picker').trigger('change', { detail: { value: '1' } })
  expect(choice.emitted('update:modelValue')).toEqual([[1]])
  expect(choice.text()).toContain('晚餐')

  const day = mount(DayRow, { props: { modelValue: '', hint: '哪天', start: '2026-05-01' } })
  expect([day.text().includes('哪天'), day.find('picker').attributes('value')]).toEqual([true, '2026-05-01'])
  await day.find('picker').trigger('change', { detail: { value: '2026-05-03' } })
  expect(day.text()).toContain('2026-05-03')
})

it('brings the chip into sight that was chosen elsewhere, and moves none beneath a finger', async () => {
  const choices = [...'abcdef'].map((id) => ({ id, name: id }))
  // One that is shown only while it is chosen leaves with the tap on another.
  const leave = (modelValue?: string | number) => row.setProps({ modelValue, choices: choices.filter(({ id }) => id !== 'd') })
  const row = mount(ChipRow, { props: { choices, modelValue: 'd', 'onUpdate:modelValue': leave } })
  const place = () => row.get('.chip-row').attributes('scroll-into-view')
  await flushPromises()
  expect(place()).toBe('chip-2')
  await row.findAll('.pk-chip')[5]!.trigger('click')
  await flushPromises()
  expect([row.props('modelValue'), place()]).toEqual(['f', 'chip-2'])
  await row.setProps({ modelValue: 'a' })
  await flushPromises()
  expect(place()).toBe('chips')
  await row.setProps({ modelValue: 'f' })
  await flushPromises()
  expect(place()).toBe('chip-3')
})

it('looks for a whole phone number as lists have it, and for anything else as it is typed', async () => {
  const field = mount(SearchField)
  const typed = ['138 0000 000', '138 0000 0002', '\u202D+86 138-0000-0002\u202C', '１３８０００００００２', '2026-0501 10']
  for (const value of typed) await field.find('input').trigger('input', { detail: { value } })
  const phone = ['13800000002']
  expect(field.emitted('update:modelValue')).toEqual([[typed[0]], phone, phone, phone, [typed[4]]])
})

it('takes no tap on a button that has just begun to say something else or taken the place of another one', async () => {
  const rests = () => button.find('.pk-rest').exists()
  const restsWith = async (words: string) => {
    await button.setProps({ words })
    return rests()
  }
  vi.useFakeTimers()
  // The buttons of the tests before have only just gone.
  vi.advanceTimersByTime(100)
  let button = mount(AppButton, { props: { words: '支付 ¥5' } })
  expect([rests(), await restsWith('支付 ¥10'), await restsWith('查看订单')]).toEqual([false, false, true])
  vi.advanceTimersByTime(400)
  await nextTick()
  expect(rests()).toBe(false)
  button.unmount()
  button = mount(AppButton)
  expect(rests()).toBe(true)
  vi.useRealTimers()
})

it.each([
  ['no second tap in the same place', 210, 0, 0],
  ['one a moment later', 210, 400, 1],
  ['one elsewhere', 400, 0, 1],
])('where a row has just left, the next one takes %s', async (_, clientY, pause, taken) => {
  vi.useFakeTimers({ now: 0 })
  const [first, next] = [1, 2].map(() => mount(AppStepper, { props: { modelValue: 5 } }))
  const tap = (stepper: typeof first, y: number) =>
    stepper!.find('[role=button]').trigger('click', { changedTouches: [{ clientX: 300, clientY: y }] })
  await tap(first, 200)
  first!.unmount()
  vi.advanceTimersByTime(pause)
  // Whoever means it taps on, however quickly.
  for (let taps = 0; taps < 10; taps++) await tap(next, clientY)
  expect(next!.emitted('change') ?? []).toHaveLength(taken * 10)
  vi.useRealTimers()
})

it('takes a tap at once where a dialog has closed, as no row has moved up there', async () => {
  const sheet = mount(SheetPanel, { props: { visible: true }, slots: { default: () => h(AppStepper, { modelValue: 5 }) } })
  const beneath = mount(AppStepper, { props: { modelValue: 5 } })
  await sheet.findComponent(AppStepper).find('[role=button]').trigger('click')
  await sheet.setProps({ visible: false })
  await beneath.find('[role=button]').trigger('click')
  expect(beneath.emitted('change')).toHaveLength(1)
})

it.each([
  [{}, 1],
  [{ busy: true }, 0],
  [{ disabled: true }, 0],
  [{ unready: true }, 1],
])('a button with %j passes on %i taps, also as the web build listens', async (props, taps) => {
  const onClick = vi.fn()
  await mount(AppButton, { props: { ...props, onClick } }).trigger('click')
  expect(onClick).toHaveBeenCalledTimes(taps)
})

it('keeps the words for each record until they are sent', async () => {
  const dialog = mount(ReasonDialog, { props: { title: '', hint: '', act: '退回' } })
  const open = (about?: string) => dialog.setProps({ about })
  const words = () => dialog.find('textarea').element.value
  await open('work_1')
  await dialog.find('textarea').setValue('看不清')
  await open()
  await open('work_2')
  expect(words()).toBe('')
  await open()
  await open('work_1')
  expect(words()).toBe('看不清')
  await dialog.findAll('button')[1]!.trigger('click')
  expect(dialog.emitted('done')).toEqual([['看不清']])
  await open()
  await open('work_1')
  expect(words()).toBe('')
})
