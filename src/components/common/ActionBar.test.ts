import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'

const { default: ActionBar } = (await import('./ActionBar.vue?mp' as string)) as typeof import('./ActionBar.vue')

it('lays a button of the host over the icon that shares, as a mini program shares upon no other', () => {
  const icons = ['share', 'support'].map((id) => ({ id, name: id, icon: id }))
  const buttons = mount(ActionBar, { props: { icons } })
    .findAll('.icon')
    .map((icon) => icon.find('button').exists())
  expect(buttons).toEqual([true, false])
})
