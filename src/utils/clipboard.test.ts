import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { copyText } from './clipboard'

it('shows what the phone refuses to copy, and never says that it was copied', async () => {
  expect(await copyText('PK7', '已复制')).toBe(true)
  expect([platform.calls('showToast').length, platform.calls('showModal').length]).toEqual([1, 0])
  platform.fails('setClipboardData', 'denied')
  expect(await copyText('PK7', '已复制')).toBe(false)
  expect(platform.calls('showToast')).toHaveLength(1)
  expect(platform.calls('showModal')).toMatchObject([{ content: 'PK7', showCancel: false }])
})
