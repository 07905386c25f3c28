/*
 * Mounts the photos of a trip on a faked platform and checks which pictures wait and which are on
 * the trip. `open` mounts the component and lets its first reading finish; `tap` then presses a
 * button and returns what is shown. That is a pair of lists, first the sources of the chosen
 * pictures, then those of the still images, so `[['a'], []]` means that one waits and none is
 * there.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import AppButton from '@/components/common/AppButton.vue'
import ChosenPicture from '@/components/common/ChosenPicture.vue'
import StillImage from '@/components/common/StillImage.vue'
import { saveSession } from '@/utils/auth'
import { fail, platform } from '@tests/platform'
import TripPhotos from './TripPhotos.vue'

const PHOTOS = '/trip/plans/1/photos'
const open = async () => {
  const page = mount(TripPhotos, { props: { planId: 1 } })
  await flushPromises()
  return {
    async tap(button: number) {
      // Buttons are counted in the order they are rendered, so a new one in front shifts these
      // numbers.
      page.findAllComponents(AppButton)[button]!.vm.$emit('tap')
      await flushPromises()
      return this.shown()
    },
    shown: () => [ChosenPicture, StillImage].map((picture) => page.findAllComponents(picture).map((one) => one.props('src'))),
  }
}

it('keeps what the camera took until it is on the trip, and puts it there once', async () => {
  saveSession('token', { id: 8 })
  const there: object[] = []
  // `unshift` puts the newest first and returns the new length, which serves as the id: 1 for the
  // first photo.
  const add = ({ data }: { data: { url: string } }) => there.unshift({ id: there.length + 1, url: data.url.replace('https://a.cn', '') })
  platform.api({ [`GET ${PHOTOS}`]: () => ({ photos: there }), [`POST ${PHOTOS}`]: (call: never) => ({ id: add(call) }) })
  platform.answers('chooseImage', { tempFilePaths: ['a'] })
  platform.fails('uploadFile', 'timeout')
  expect(await (await open()).tap(0)).toEqual([['a'], []])

  // One step back, and a better signal.
  const page = await open()
  platform.answers('uploadFile', { statusCode: 200, data: '{"code":200,"data":{"url":"https://a.cn/uploads/a.png"}}' })
  expect(await page.tap(1)).toEqual([[], ['/uploads/a.png']])

  platform.answers('chooseImage', { tempFilePaths: ['b'] })
  platform.answers('uploadFile', { statusCode: 200, data: '{"code":200,"data":{"url":"https://a.cn/uploads/b.png"}}' })
  platform.api({
    [`GET ${PHOTOS}`]: () => ({ photos: there }),
    // The photo is stored although the answer is a failure, so the page has to find it by reading
    // again and show it just once.
    [`POST ${PHOTOS}`]: (call: never) => {
      add(call)
      return fail(502, '', 502)
    },
  })
  expect(await page.tap(0)).toEqual([[], ['/uploads/b.png', '/uploads/a.png']])
})

it('sends a new picture also while another one waits that the server refuses', async () => {
  saveSession('token', { id: 8 })
  // The list can't be read here, so the good picture can only be shown from its own upload.
  platform.api({ [`GET ${PHOTOS}`]: fail(500), [`POST ${PHOTOS}`]: { id: 1 } })
  platform.answers('uploadFile', ({ filePath }: { filePath: string }) => ({
    statusCode: 200,
    data: filePath === 'bad' ? '{"code":400}' : '{"code":200,"data":{"url":"/uploads/good.png"}}',
  }))
  const page = await open()
  platform.answers('chooseImage', { tempFilePaths: ['bad'] })
  await page.tap(0)
  platform.answers('chooseImage', { tempFilePaths: ['good'] })
  expect(await page.tap(0)).toEqual([['bad'], ['/uploads/good.png']])
})
