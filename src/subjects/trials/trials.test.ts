import { expect, test, vi } from 'vitest'

vi.stubEnv('VITE_API_BASE_URL', 'https://app.test/api/v1')
vi.stubEnv('VITE_DEVICE_IMAGE_HOST', 'machines.test')
const { isTrialOpen, normalizeTrialImageUrl, placeholderGradient, readTrial } = await import('./trials')

test('pictures come from the application server, those of the machines too', () => {
  const addresses = [
    '',
    ' /a.png',
    'a.png || b.png',
    'http://else.test/a.png',
    'http://machines.test/upload/1/a.png',
    'https://machines.test/other/a.png',
  ]
  expect(addresses.map(normalizeTrialImageUrl)).toEqual([
    '',
    'https://app.test/a.png',
    'https://app.test/a.png',
    'http://else.test/a.png',
    'https://app.test/kelpimg/1/a.png',
    'https://machines.test/other/a.png',
  ])
})

test('one name always has the same colours', () => {
  // "ab" gives 97 · 31 + 98 = 3105, the first of five.
  expect([placeholderGradient('ab'), placeholderGradient(), placeholderGradient('a')]).toEqual([
    'linear-gradient(135deg, #4B3FE3, #7864FF)',
    'linear-gradient(135deg, #4B3FE3, #7864FF)',
    'linear-gradient(135deg, #15A877, #5FC000)',
  ])
})

test('a price is read under all its names, and a price of 0 is a price', () => {
  const records = [
    { cash_price: 0, trial_price: 9, integral_price: 20 },
    { trial_price: { cash: 5, points: 30 } },
    { trial_price: 3, points_price: 'x' },
    { price: { cash: 1, points: 2 } },
    {},
  ]
  expect(records.map(readTrial).map(({ cash, points }) => [cash, points])).toEqual([
    [0, 20],
    [5, 30],
    [3, 0],
    [1, 2],
    [0, 0],
  ])
})

test('a trial is full only where a server says that nothing is left', () => {
  const stocks = [{ stock: { remaining: 3, total: 9 } }, { stock: { remaining: 0, total: 9 } }, { stock: 0 }, {}]
  expect(stocks.map(readTrial).map(({ isFull }) => isFull)).toEqual([false, true, true, false])
})

test('brands say whether a trial is open, all others are at 4', () => {
  const open = [{ source: 'brand', status: 2 }, { source: 'brand', is_available: 1, status: 9 }, { source: 'platform', status: 4 }, {}]
  const closed = [
    { source: 'brand', is_available: false, status: 1 },
    { source: 'brand', status: 4 },
    { source: 'platform', status: 3 },
    { status: 1 },
  ]
  expect([...open, ...closed].map(isTrialOpen)).toEqual([true, true, true, true, false, false, false, false])
})
