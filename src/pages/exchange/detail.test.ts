import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { exchangeApi } from '@/api/modules/exchange'
import ShareSheet from '@/components/common/ShareSheet.vue'
import { saveSession } from '@/utils/auth'
import { siteRoot } from '@/utils/server-address'
import ProductPage from './detail.vue'
import ChoiceSheet from './lib/detail/ChoiceSheet.vue'

it('invites with the code on the poster for the member who shares, not for the friend who brought them', async () => {
  saveSession('a.b.c', { id: 1, invite_code: 'OWN' })
  platform.api({ 'GET /exchanges/products/3': { id: 3, title: '茶壶', integral_price: 300 } })
  await uni.navigateTo({ url: '/pages/exchange/detail?id=3&invite_code=FRIEND' })
  const page = await openPage(ProductPage, { id: '3', invite_code: 'FRIEND' })
  await page.find('.share').trigger('click')
  const code = new URL(page.findComponent(ShareSheet).props('qrCode')!).searchParams.get('code')
  expect(code).toBe(`${siteRoot}/pages/exchange/detail?id=3&invite_code=OWN`)
})

it('keeps the size with which the choice was closed when advice on another one comes late', async () => {
  let advise!: (tip: object) => void
  const tips = vi.spyOn(exchangeApi, 'getBuyTips').mockReturnValue(new Promise((resolve) => (advise = resolve as never)))
  platform.api({ 'GET /exchanges/products/3': { id: 3, name: '上衣', specs: { 尺码: ['S', 'L'] } } })
  const page = await openPage(ProductPage, { id: '3' })
  await vi.waitFor(() => expect(tips).toHaveBeenCalled())
  const sheet = page.findComponent(ChoiceSheet)
  for (const isOpen of [true, false]) {
    sheet.vm.$emit('update:visible', isOpen)
    await flushPromises()
  }
  advise({ kind: 'size', has_tip: true, selectable: true, recommend_size: 'L' })
  await flushPromises()
  expect([page.text().includes('建议选 L'), sheet.props('selection')]).toEqual([true, { 尺码: 'S' }])
})
