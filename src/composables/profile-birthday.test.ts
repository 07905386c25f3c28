import { beforeEach, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { fail, platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import '@/start/member-keys'
import { useUserStore } from '@/stores/user'
import { normalizeBirthday, SPRING_START_DATES, zodiacFromBirthday } from '@/game-kit/birthday/zodiac'
import { captureProfileBirthday, getProfileBirthday, isBirthdayNoted } from './profile-birthday'

beforeEach(() => setActivePinia(createPinia()))

it.each([
  ['2024-02-03', '兔'],
  ['2024-02-04', '龙'],
  ['2000-01-01', '兔'],
  ['1960-02-04', '猪'],
  ['2017-02-03T08:00:00', '鸡'],
  ['2101-01-01', '鸡'],
  ['0000-01-01', ''],
  ['1990/05/06', ''],
])('finds the animal of %s', (birthday, animal) => {
  expect(zodiacFromBirthday(birthday)).toBe(animal)
})

it('knows when spring begins, and does not judge dates', () => {
  const days = Object.values(SPRING_START_DATES)
  expect(['02-03', '02-04', '02-05'].map((day) => days.filter((other) => other === day).length)).toEqual([39, 128, 34])
  expect(normalizeBirthday('1990-13-45')).toBe('1990-13-45')
})

it('remembers the birthday that the server recorded, and prefers the one of the profile', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  expect(await captureProfileBirthday('1999-09-09', 'tarot')).toBeUndefined()
  expect([getProfileBirthday(), platform.requests.length]).toEqual(['1999-09-09', 0])

  // Each login begins so.
  clearSession()
  saveSession('token', {})
  platform.api({ 'POST /game/profile/capture': fail(500, '', 500) })
  expect(await captureProfileBirthday('1990-05-06', 'tarot')).toBeUndefined()
  expect(await captureProfileBirthday('May 6', 'tarot')).toBeUndefined()
  expect([getProfileBirthday(), platform.requests.length]).toEqual(['1999-09-09', 1])

  platform.api({ 'POST /game/profile/capture': { birthday: '1991-01-02', zodiac: '马', birthday_written: true } })
  expect(await captureProfileBirthday('1990-05-06T00:00', 'tarot')).toMatchObject({ zodiac: '马' })
  expect(platform.requests.at(-1)!.data).toEqual({ birthday: '1990-05-06', game_type: 'tarot' })
  expect(getProfileBirthday()).toBe('1991-01-02')

  useUserStore().userInfo.birthday = '1988-08-08'
  expect(getProfileBirthday()).toBe('1988-08-08')

  clearSession()
  expect(getProfileBirthday()).toBe('')
})

it('says that a birthday was noted only when the profile holds that very day', () => {
  const answer = { birthday: '1991-01-02', zodiac: '马', birthday_written: false }
  expect([isBirthdayNoted(answer, '1991-01-02'), isBirthdayNoted(answer, '1985-05-05'), isBirthdayNoted(undefined, '1991-01-02')]).toEqual([
    true,
    false,
    false,
  ])
})
