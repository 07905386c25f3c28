import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import Customers from '../customers.vue'

it('counts all customers, whether or not the answer does', async () => {
  saveSession('token', { id: 1 })
  const people = (count: number, from = 1) => Array.from({ length: count }, (_, index) => ({ id: from + index }))
  const countFor = async (answer: unknown, more = false) => {
    platform.api({ 'GET /salesperson/customers': answer })
    const page = await openPage(Customers)
    if (more) await callHook(page, 'reachBottom')
    await flushPromises()
    return page.get('.pk-hero-figure').text()
  }
  const pages = ({ data }: { data?: { page?: number } }) => (data!.page === 1 ? people(20) : people(5, 21))
  expect([
    await countFor({ list: people(20), pagination: { total: 45, last_page: 3 } }),
    await countFor(() => null),
    await countFor(pages, true),
  ]).toEqual(['45', '0', '25'])
})
