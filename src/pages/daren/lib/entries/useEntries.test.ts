/*
 * Checks how useEntries handles the answer to a change, and how contactOf evens out loose records.
 * The list is driven through open and choose with stubbed operations, while the toast is read from
 * the platform double.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { contactOf } from './contact'
import { useEntries } from './useEntries'

// Null counts as success because only a plain false is a refusal; a refusal triggers no second
// read, so the count stays at 1.
it.each([
  [{ id: 2 }, '已设为默认', 2],
  [null, '已设为默认', 2],
  [false, '没改成，请重试', 1],
])('tells of %j as it went, and reads the list anew, which shows it even if it fails', async (answer, words, reads) => {
  let lists = 0
  const { entries, open, choose } = useEntries<{ id: number; is_default?: boolean }>(
    {
      list: async () => {
        // The first read sees 0 and passes; later ones are counted, then fail.
        if (lists++) throw new Error('offline')
        return [{ id: 1 }, { id: 2 }]
      },
      makeDefault: async () => answer,
      remove: async () => null,
    },
    {
      madeDefault: 'darenContactListPage.setDefaultToast',
      notMadeDefault: 'darenContactListPage.setDefaultFailed',
      removed: 'darenContactListPage.deletedToast',
      notRemoved: 'darenContactListPage.deleteFailed',
      removal: () => ({ title: '', note: '' }),
    },
  )
  await open()
  await choose({ id: 2 })
  await flushPromises()
  expect([platform.calls('showToast').at(-1)?.title, lists]).toEqual([words, reads])
  // With the second read failing, the default mark can only come from the local change.
  expect(entries.value.find(({ is_default }) => is_default)?.id).toBe(answer === false ? undefined : 2)
})

it('reads a contact whose figures and flags are text, or whose texts are figures', () => {
  const contact = contactOf({ id: 3, phone: 13800001111, company: null, is_default: '0' } as never)
  expect(contact).toMatchObject({ id: 3, phone: '13800001111', company: '', is_default: false })
})
