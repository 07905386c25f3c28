/** The animal of a birthday. Its year begins with spring, not on the first of January. Plain code: the server reads it too. */

export const ZODIAC_ANIMALS = ['鼠', '牛', '虎', '兔', '龙', '蛇', '马', '羊', '猴', '鸡', '狗', '猪'] as const
export type ZodiacAnimal = (typeof ZODIAC_ANIMALS)[number]

/** The years in which spring does not begin on 4 February, China's time. */
const ON_THE_THIRD =
  '2017 2021 2025 2029 2033 2037 2041 2045 2049 2050 2053 2054 2057 2058 2061 2062 2065 2066 2069 2070 2073 2074 2077 2078 2081 2082 2083 ' +
  '2085 2086 2087 2089 2090 2091 2093 2094 2095 2097 2098 2099'
const ON_THE_FIFTH =
  '1902 1903 1904 1906 1907 1908 1910 1911 1912 1915 1916 1919 1920 1923 1924 1927 1928 1931 1932 1935 1936 1939 1940 1943 1944 1948 1952 ' +
  '1956 1960 1964 1968 1972 1976 1980'

const dayOf = (year: string) => (ON_THE_THIRD.includes(year) ? '02-03' : ON_THE_FIFTH.includes(year) ? '02-05' : '02-04')

/** By year, from 1900 to 2100. */
export const SPRING_START_DATES: Record<string, string> = Object.fromEntries(
  Array.from({ length: 201 }, (_, index) => String(1900 + index)).map((year) => [year, dayOf(year)]),
)

/** Year, month and day with hyphens, whatever follows them; "" for anything else. */
export function normalizeBirthday(value: unknown): string {
  const text = String(value ?? '').slice(0, 10)
  return /^\d{4}-\d{2}-\d{2}$/.test(text) ? text : ''
}

/** "" for what is no birthday. */
export function zodiacFromBirthday(birthday: unknown): ZodiacAnimal | '' {
  const text = normalizeBirthday(birthday)
  const year = Number(text.slice(0, 4))
  if (!year) return ''
  const isBeforeSpring = text.slice(5) < (SPRING_START_DATES[year] ?? '')
  const turn = (isBeforeSpring ? year - 1 : year) - 4
  return ZODIAC_ANIMALS[((turn % 12) + 12) % 12]!
}
