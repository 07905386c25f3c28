import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import PicturePicker from './PicturePicker.vue'

it('adds what is chosen to the pictures that there are by then', async () => {
  let choose: (answer: object) => void = () => {}
  platform.answers('chooseImage', () => new Promise((resolve) => (choose = resolve)))
  const picker = mount(PicturePicker, { props: { modelValue: [], max: 3 } })
  await picker.find('.add').trigger('click')
  await picker.setProps({ modelValue: ['/uploads/old.png'] })
  choose({ tempFilePaths: ['a', 'b', 'c'] })
  await flushPromises()
  expect(picker.emitted('update:modelValue')!.at(-1)).toEqual([['/uploads/old.png', 'a', 'b']])
})
