/*
 * Tries both ways to a poster: `usePoster`, which has one drawn for each template, and
 * `useInvite`, which takes the one that comes with the invitation. Requests, downloads and toasts
 * are read back from the platform, so the tests also show what was not asked for twice.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { DISTRIBUTION_REFUSED } from '@/api/codes/distribution'
import { saveSession } from '@/utils/auth'
import { siteRoot } from '@/utils/server-address'
import { DEFAULT_POSTER, useInvite } from './useInvite'
import { usePoster } from './usePoster'

const toasts = () => platform.calls('showToast').map(({ title }) => title)
const downloads = () => platform.calls('downloadFile').map(({ url }) => url)

it('saves the poster on the screen, which is drawn first where it was not', async () => {
  saveSession('a', {})
  const drawn: unknown[] = []
  platform.api({
    'GET /distribution/info': { is_distributor: true, invite_code: 'EGG' },
    'POST /socialShare/generatePoster': ({ data }: { data?: { template_id?: number } }) => {
      drawn.push(data!.template_id)
      return { data: { poster_url: `https://a.test/${data!.template_id}.jpg` } }
    },
  })
  // A download can end with a file and still have failed: the 404 counts, not the path.
  platform.answers('downloadFile', { statusCode: 404, tempFilePath: 'tmp/page' })
  const { model } = await openModel(usePoster)
  model.template.value = 3
  // Two calls at once make one request: `drawn` holds a single 3 below.
  await Promise.all([model.generate(), model.generate()])
  expect(model.picture.value).toBe('https://a.test/3.jpg')
  model.template.value = 5
  expect(model.picture.value).toBe('')
  await model.save()
  // Template 5 had no picture, so `save` drew it first. Template 3 still has its own and is
  // downloaded without another drawing.
  model.template.value = 3
  await model.save()
  expect([drawn, downloads()]).toEqual([
    [3, 5],
    ['https://a.test/5.jpg', 'https://a.test/3.jpg'],
  ])
  expect(toasts().at(-1)).toBe('海报没有下载下来')

  // An answer without an address makes `draw` throw before it writes, so the earlier poster of
  // template 3 stays.
  platform.api({ 'POST /socialShare/generatePoster': {} })
  await model.generate()
  expect(toasts().at(-1)).toBe('没有生成，请重试')
  expect(model.picture.value).toBe('https://a.test/3.jpg')
})

it('copies a link with the code, and has a poster of its own where the server has none', async () => {
  saveSession('a', {})
  platform.api({
    'GET /distribution/invite-info': { invite_code: 'A&B' },
    'GET /distribution/invite-stats': fail(DISTRIBUTION_REFUSED.notDistributor, '你还不是分销员'),
  })
  const { model } = await openModel(useInvite)
  await flushPromises()
  // The two records load apart: being refused the statistics doesn't take the invitation away.
  expect([model.info.state.value, model.results.state.value]).toEqual(['ready', 'missing'])
  await model.copyLink()
  expect(platform.calls('setClipboardData').at(-1)).toMatchObject({ data: `${siteRoot}/invite/A%26B` })
  await model.makePoster()
  expect(model.poster.value).toBe(DEFAULT_POSTER)
  // A failed request leaves the poster on the screen and only says so; `poster` is written after
  // the answer has come.
  platform.api({ 'GET /distribution/invite-info': fail(500) })
  await model.makePoster()
  expect([model.poster.value, toasts().at(-1)]).toEqual([DEFAULT_POSTER, '海报没有生成，请重试'])
})
