import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { appShow } from '@/utils/app-hooks'
import { clearSession, saveSession } from '@/utils/auth'
import '@/start/later/goods-code'

const VISIT = 'POST /campus/supply/visit'
const open = (goods_code: string) => appShow.run({ query: { goods_code } })
const toldCodes = () => platform.requests.map(({ data }) => (data as { code: string }).code)

it('tells of each link that a visitor has opened once they log in, and again of those that got no answer', async () => {
  clearSession()
  for (const code of ['EGG001-2', 'EGG001-6', 'EGG005-4', 'EGG001-2']) open(code)
  platform.api({ [VISIT]: ({ data }: { data: { code: string } }) => (data.code === 'EGG001-6' ? fail(502, '', 502) : { is_known: true }) })
  saveSession('token', { id: 9 })
  await flushPromises()
  expect(toldCodes().sort()).toEqual(['EGG001-2', 'EGG001-6', 'EGG005-4'])

  platform.api({ [VISIT]: { is_known: true } })
  open('')
  await flushPromises()
  open('')
  await flushPromises()
  expect(toldCodes().slice(3)).toEqual(['EGG001-6'])
})

it('counts a link that has opened the native app, which is told the whole address and no query', async () => {
  saveSession('token', { id: 9 })
  await flushPromises()
  platform.api({ [VISIT]: { is_known: true } })
  appShow.run({ appLink: 'https://a.cn/pages/exchange/detail?id=102&source=merchant&goods_code=EGG001-8' })
  await flushPromises()
  expect(toldCodes()).toEqual(['EGG001-8'])
})
