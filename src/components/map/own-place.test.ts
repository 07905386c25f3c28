import { expect, it } from 'vitest'
import { platform } from '@tests/platform'

/** As on phones: a browser has no settings that a page could open. */
const { readOwnPlace } = (await import('./own-place?mp' as string)) as typeof import('./own-place')

it('leads whoever asked to be found to the settings, also where the page has words of its own, and then finds them', async () => {
  const refuse = () => {
    throw { errMsg: 'getLocation:fail auth deny' }
  }
  platform.answers('getLocation', refuse)
  expect(await readOwnPlace({ quiet: true, offersSettings: false })).toBeUndefined()
  expect(platform.calls('showModal')).toHaveLength(0)
  platform.answers('openSetting', () => platform.answers('getLocation', { latitude: 39.9, longitude: 116.4 }))
  expect(await readOwnPlace({ quiet: true })).toMatchObject({ lat: expect.closeTo(39.9, 1) })
  expect(platform.calls('showModal')).toMatchObject([{ confirmText: '去设置' }])
  expect(platform.calls('showToast')).toHaveLength(0)
})
