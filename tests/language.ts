import { expect, vi } from 'vitest'

/** The app speaks this language from now on: English has to come first. */
export async function speak(code: string): Promise<void> {
  const { getLocale, setLocale } = await import('@/utils/i18n')
  setLocale(code)
  await vi.waitFor(() => expect(getLocale()).toBe(code))
}
