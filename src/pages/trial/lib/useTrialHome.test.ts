import { expect, test, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { trialApi } from '@/api/modules/trial'
import { useTrialHome } from './useTrialHome'

async function openHome(answer: (category: unknown) => Promise<unknown>) {
  vi.spyOn(trialApi, 'getTrialCategories').mockResolvedValue([
    { id: 5, name: '吃喝' },
    { category_id: 7, category_name: '文创' },
  ] as never)
  vi.spyOn(trialApi, 'getCategoryProducts').mockImplementation((query) => answer(query?.category_id) as never)
  const { model: home } = await openModel(useTrialHome)
  const shown = () => home.products.items.value.map(({ id }) => id)
  return { home, shown }
}

test('a server without a list of everything is asked for each kind, and one that fails costs only its own', async () => {
  const answers: Record<string, unknown> = { 0: [], 7: { list: [{ id: 71 }, { id: 72 }] } }
  const { home, shown } = await openHome((id) =>
    answers[String(id)] ? Promise.resolve(answers[String(id)]) : Promise.reject(new Error('down')),
  )
  await vi.waitFor(() => expect(home.products.state.value).toBe('end'))
  expect(shown()).toEqual(['71', '72'])
  answers['5'] = [{ id: 51 }]
  await home.refresh()
  expect(shown()).toEqual(['51', '71', '72'])
})

test('the kind that was chosen last is the one that stands', async () => {
  const ends: Record<string, (answer: unknown) => void> = {}
  const { home, shown } = await openHome((id) =>
    id ? new Promise((resolve) => (ends[String(id)] = resolve)) : Promise.resolve([{ id: 1 }]),
  )
  await vi.waitFor(() => expect(shown()).toEqual(['1']))
  home.choose({ category: 5 })
  home.choose({ category: 7 })
  ends['5']!([{ id: 51 }])
  await Promise.resolve()
  expect([shown(), home.products.state.value]).toEqual([[], 'loading'])
  ends['7']!([{ id: 71 }])
  await vi.waitFor(() => expect(shown()).toEqual(['71']))
})
