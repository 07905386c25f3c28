import { expect, it } from 'vitest'
import { nextTick, reactive } from 'vue'
import { callHook, openModel } from '@tests/open-page'
import { clearSession, saveSession } from '@/utils/auth'
import { useKeptForm } from './useKeptForm'

function open(name: string) {
  const form = reactive({ name, note: '', tags: [] as string[], people: 4 as number | string })
  const { keep, forget } = useKeptForm()
  keep('letter', form, 'name', 'note', 'tags', 'people')
  return { form, forget }
}

it('brings back what was typed, and not what stood there before, until it has been sent', async () => {
  const { form } = open('小满')
  form.note = '很长的话'
  form.tags.push('周末')
  form.people = '12'
  await nextTick()
  const later = open('林小满')
  expect(later.form).toEqual({ name: '林小满', note: '很长的话', tags: ['周末'], people: '12' })
  later.forget()
  later.form.note = ''
  await nextTick()
  expect(open('').form).toEqual({ name: '', note: '', tags: [], people: 4 })
})

it('forgets what was sent also when the answer comes after the page has gone', async () => {
  const { page, model } = await openModel(() => open(''))
  model.form.note = '发完就走'
  await nextTick()
  page.unmount()
  model.form.note = ''
  await nextTick()
  expect(open('').form.note).toBe('')
})

it('shows the words of one member to no other who logs in on the open page', async () => {
  saveSession('a', { id: 1 })
  const { page, model } = await openModel(() => open('小满'))
  model.form.note = '只给自己看'
  const returnAs = async (id: number) => {
    clearSession()
    saveSession(`${id}`, { id })
    await callHook(page, 'show')
    return model.form.note
  }
  expect(await returnAs(1)).toBe('只给自己看')
  // Also where the next one has touched them before they logged in.
  model.form.note += '？'
  await nextTick()
  expect([await returnAs(2), open('').form.note]).toEqual(['', ''])
  model.form.note = '我的'
  await nextTick()
  expect(open('').form.note).toBe('我的')
})

it('goes back to the stored picture where the phone has lost the new one', async () => {
  const openWork = () => {
    const form = reactive({ pictures: [] as string[] })
    useKeptForm('pictures').begin('work', form, { pictures: ['/uploads/a.png'] })
    return form
  }
  const form = openWork()
  for (const [pictures, later] of [
    [['blob:gone'], ['/uploads/a.png']],
    [[], []],
  ] as const) {
    form.pictures = [...pictures]
    await nextTick()
    expect(openWork().pictures).toEqual(later)
  }
})
