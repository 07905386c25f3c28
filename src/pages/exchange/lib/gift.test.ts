/*
 * Checks the gift helpers by feeding them small literal records and comparing whole results. No
 * state passes between the tests: the readers, formatters and payload builders are called
 * directly. The variant tests chain three of them, since the groups that readSpecGroups returns go
 * to chooseValues, and its selection goes with the same groups to specText. The progress test runs
 * one status after another through giftProgress and looks mainly at the third step and the current
 * index.
 */
import { expect, it } from 'vitest'
import {
  chooseValues,
  formatGiftCountdown,
  formatThousands,
  giftCoverBackground,
  giftProgress,
  giftSharePayload,
  readSpecGroups,
  specText,
} from './gift'

it('writes the time left with hours that go on counting', () => {
  expect([-5, 0, 59, 3600, 86399, 86400, 360000].map(formatGiftCountdown)).toEqual([
    '00:00:00',
    '00:00:00',
    '00:00:59',
    '01:00:00',
    '23:59:59',
    '24:00:00',
    '100:00:00',
  ])
  // A missing count reads as zero, and the separator first appears at four digits.
  expect([undefined, 999, 1000, 1234567].map(formatThousands)).toEqual(['0', '999', '1,000', '1,234,567'])
})

it('paints a cover of its own in its colour, and no other text that came as one', () => {
  const first = giftCoverBackground({ id: 'cv1' })
  expect(first).toBe('linear-gradient(150deg, #FFD08A, #F0850B)')
  expect(giftCoverBackground({ id: 'cv9', bg: '#123456' })).toBe('linear-gradient(150deg, #123456CC, #123456)')
  // The id "constructor" exists on every plain object, so only an own-property check sends it to
  // the fallback. "url(//x)" is not a six-digit hex colour and must not reach the style.
  expect([{ id: 'cv9' }, { id: 'constructor' }, { bg: 'url(//x)' }, {}].map(giftCoverBackground)).toEqual([first, first, first, first])
})

it('reads the choices of a product in each form they come in', () => {
  const read = (product: object) => readSpecGroups(product).map(({ name, values }) => [name, values])
  // The full-width comma splits like the plain one, and a null value leaves its group without
  // choices, which drops it.
  expect(read({ specs: { 颜色: '红,蓝/绿', 尺码: 'S，M', 产地: null } })).toEqual([
    ['颜色', ['红', '蓝', '绿']],
    ['尺码', ['S', 'M']],
  ])
  expect(
    read({
      spec_groups: [
        { key: '颜色', values: ['红', ''] },
        { name: '', values: ['x'] },
      ],
    }),
  ).toEqual([['颜色', ['红']]])
  // An empty list counts as absent, so the text in specs is read instead.
  expect(read({ spec_groups: [], specs: '{"颜色":"红,蓝","材质":"钢"}' })).toEqual([['颜色', ['红', '蓝']]])
  expect(read({})).toEqual([])
})

it('begins with the variant that the giver chose', () => {
  const groups = readSpecGroups({ specs: { 上衣: ['S', 'M'], 裤子: ['S', 'M'], 颜色: ['红', '蓝'] } })
  expect(specText(groups, chooseValues(groups, 'S / M / 蓝'))).toBe('S / M / 蓝')
  // "蓝" stands in first place but fits only the third group: it is found there by value, and the
  // other groups take their first.
  expect(specText(groups, chooseValues(groups, '蓝'))).toBe('S / S / 蓝')
  expect(specText(groups, { ...chooseValues(groups), 裤子: '' })).toBe('S / 红')
})

it('is signed by a friend when nobody signed', () => {
  expect(giftSharePayload({ sender_name: '' }, 'a&b')).toEqual({
    title: '好友 送给你的礼物',
    path: '/pages/exchange/gift/receive?token=a%26b',
    imageUrl: '',
  })
})

it('never calls done what has not happened', () => {
  const progress = (status: number) => {
    const { steps, current } = giftProgress({ status, paid_at: '', claimed_at: '' }, '00:10:00')
    return [current, steps[2]!.title, steps[2]!.note, !!steps[2]!.failed]
  }
  expect([0, 1, 2, 3].map(progress)).toEqual([
    [0, '等待对方收下', '待付款', false],
    [2, '等待对方收下', '超时未收下将自动退回，剩余 00:10:00', false],
    [3, '等待对方收下', '好友已收下', false],
    [2, '超时未收下', '已自动退回给送礼人', true],
  ])
  const parcel = { company: '普通快递', tracking_number: 'PB1', latest_status: '快件已揽收' }
  // Four steps have the indexes 0 to 3, so 4 means that the last is done too.
  expect(giftProgress({ status: 2, parcel }, '').current).toBe(4)
  // The friend reads about their own part in it.
  const { steps, current } = giftProgress({ status: 2, status_text: '待发货', is_receiver: true }, '')
  expect([current, steps[2]!.title, steps[3]!.note]).toEqual([3, '你已收下', '待发货'])
  // A friend who cancels gives everything back.
  const undone = giftProgress({ status: 2, status_text: '已取消', is_undone: true }, '')
  expect([undone.current, undone.steps[3]]).toEqual([3, { title: '已取消', note: '付的金蛋和钱已退回给送礼人', failed: true }])
})
