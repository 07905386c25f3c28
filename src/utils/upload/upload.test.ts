import { beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { UPLOAD_REFUSED } from '@/api/codes/upload'
import { saveSession } from '@/utils/auth'
import { uploadImageFile, uploadImageSimple, uploadManager } from '.'
import { readDataUrl } from './data-url'

const MB = 1024 * 1024
const picture = { url: 'https://a.cn/1.jpg', path: '/1.jpg', full_url: 'https://a.cn/1.jpg', id: 7 }
const answer = (body: object) => ({ statusCode: 200, data: JSON.stringify(body) })
const stored = answer({ code: 200, data: picture })
const refused = answer({ code: UPLOAD_REFUSED.unreadable, message: '不支持的文件类型' })

/** The answers one after another; the last one stays. */
const uploadsAnswer = (...answers: unknown[]) => platform.answers('uploadFile', () => (answers.length > 1 ? answers.shift() : answers[0]))
const photo = (width: number, height: number, size: number) => {
  platform.answers('getImageInfo', { width, height })
  platform.answers('getFileInfo', { size })
}
const sentPaths = () => platform.calls('uploadFile').map(({ filePath }) => filePath)

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  saveSession('token', {})
  uploadsAnswer(stored)
})

it('shrinks only what is too heavy', async () => {
  photo(4000, 3000, 4 * MB)
  expect(await uploadImageFile('tmp/a.jpg', { scene: 'task_proof', formData: { id: 3 } })).toEqual({
    ...picture,
    fullUrl: picture.full_url,
  })
  expect(platform.calls('uploadFile')[0]).toMatchObject({
    name: 'file',
    formData: { scene: 'task_proof', id: 3 },
    header: { Authorization: 'Bearer token' },
    timeout: 30000,
  })

  photo(4000, 3000, 6 * MB)
  await uploadImageFile('tmp/b.jpg')
  photo(1200, 20_000, 6 * MB)
  await uploadImageFile('tmp/long-chat.png')
  expect(platform.calls('compressImage')).toMatchObject([
    { src: 'tmp/b.jpg', compressedWidth: 1440, compressedHeight: 1080, quality: 80 },
    { src: 'tmp/long-chat.png', compressedWidth: 1200, compressedHeight: 20_000 },
  ])

  platform.fails('compressImage')
  await uploadImageFile('tmp/c.jpg')
  expect(sentPaths()).toEqual(['tmp/a.jpg', 'tmp/small.jpg', 'tmp/small.jpg', 'tmp/c.jpg'])
})

it('shrinks what is too heavy to be sent as text, but a slip stays readable', async () => {
  const read = vi.fn(({ success }) => success({ data: 'abc' }))
  Object.assign(uni, { getFileSystemManager: () => ({ readFile: read }) })
  photo(3000, 4000, 6 * MB)
  expect(await readDataUrl('tmp/a.png')).toBe('data:image/png;base64,abc')
  photo(6000, 8000, 16 * MB)
  await readDataUrl('tmp/b.png')
  expect(read.mock.calls.map(([{ filePath }]) => filePath)).toEqual(['tmp/a.png', 'tmp/small.jpg'])
  expect(platform.calls('compressImage')).toMatchObject([{ src: 'tmp/b.png', compressedWidth: 3150, compressedHeight: 4200 }])
})

it.each([
  [refused, { code: UPLOAD_REFUSED.unreadable, message: '不支持的文件类型' }],
  [
    { statusCode: 502, data: '<html>' },
    { code: 502, message: 'HTTP错误: 502' },
  ],
])('refuses in the words of the answer %j', async (response, error) => {
  uploadsAnswer(response)
  await expect(uploadImageFile('tmp/a.jpg')).rejects.toEqual(error)
})

it("keeps the platform's own words from the member", async () => {
  platform.fails('uploadFile', 'timeout')
  await expect(uploadImageFile('tmp/a.jpg')).rejects.toEqual({ code: -1, message: '上传失败，请重试' })
})

it('tries each photo again, three at a time, and tells what became of them', async () => {
  vi.useFakeTimers()
  const tries: Record<string, number> = {}
  platform.answers('uploadFile', ({ filePath }: { filePath: string }) => {
    tries[filePath] = (tries[filePath] ?? 0) + 1
    return filePath === 'never' || (filePath === 'third' && tries[filePath]! < 3) ? refused : stored
  })
  const progress: number[] = []
  const batch = uploadManager.batchUploadImages(['never', 'third', 'x', 'y'], {
    onProgress: ({ progress: percent }) => progress.push(percent),
  })
  await vi.advanceTimersByTimeAsync(0)
  expect(sentPaths()).toEqual(['never', 'third', 'x', 'y'])
  await vi.advanceTimersByTimeAsync(6000)
  const { results, errors, successCount, totalCount } = await batch
  expect(results.map(({ index, retryCount }) => [index, retryCount])).toEqual([
    [1, 2],
    [2, undefined],
    [3, undefined],
  ])
  expect(errors).toMatchObject([{ index: 0, retryCount: 3, error: { code: UPLOAD_REFUSED.unreadable } }])
  expect([successCount, totalCount, progress]).toEqual([3, 4, [25, 50, 75, 100]])
  vi.useRealTimers()
})

it('takes photos from the album to the server, and always uncovers the page', async () => {
  uploadManager.setConfig({ upload: { retryCount: 0 } })
  platform.answers('chooseImage', { tempFilePaths: ['a', 'b'] })
  uploadsAnswer(refused, stored)
  expect(await uploadManager.uploadWithCompression({ scene: 'store_review' })).toMatchObject({
    success: true,
    failedCount: 1,
    totalCount: 2,
    uploadedImages: [{ id: 7 }],
  })
  expect(platform.calls('showLoading').map(({ title }) => title)).toContain('上传中 2/2...')

  uploadsAnswer(refused)
  await expect(uploadManager.uploadWithCompression()).rejects.toThrow('所有图片上传失败')
  expect(uni.hideLoading).toHaveBeenCalledTimes(2)
})

it('names a picture in another size', () => {
  const small = uploadManager.getProcessedImageUrl('https://a.cn/1.jpg?v=2', 'thumbnail')
  expect(small).toMatch(/\?v=2&x-oss-process=image\/resize,m_fill/)
  expect(uploadManager.getProcessedImageUrl(`${small}&w=1`, 'quality')).toBe(
    'https://a.cn/1.jpg?v=2&x-oss-process=image/quality,q_80/format,jpg/interlace,1&w=1',
  )
  expect(uploadManager.getProcessedImageUrl('/a.jpg', 'none')).toBe('/a.jpg')
})

it('finds the address of a picture under any of its names', async () => {
  uploadsAnswer(answer({ code: 200, data: { path: '/2.jpg' } }), answer({ code: 200, data: { full_url: 'https://a.cn/3.jpg' } }))
  expect([(await uploadImageFile('tmp/a.jpg')).url, (await uploadImageFile('tmp/a.jpg')).url]).toEqual(['/2.jpg', 'https://a.cn/3.jpg'])
})

it('sends a picture as text when its form is refused', async () => {
  expect(await uploadImageSimple('tmp/a.jpg')).toBe(picture.url)
  uploadsAnswer(refused)
  await expect(uploadImageSimple('tmp/a.jpg')).rejects.toThrow('不支持的文件类型')

  const readFile = vi.fn(({ success }) => success({ data: 'aGk=' }))
  Object.assign(uni, { getFileSystemManager: () => ({ readFile }) })
  platform.api({ 'POST /upload/image': { path: '/2.jpg' } })
  uploadsAnswer({ statusCode: 502, data: '<html>' }, answer({ code: UPLOAD_REFUSED.missing, message: '表单无效' }))
  expect(await uploadImageSimple('tmp/a.jpg', { category: 'citywalk_ugc' })).toBe('/2.jpg')
  expect(platform.requests[0]).toMatchObject({
    data: { file: 'aGk=', category: 'citywalk_ugc' },
    header: { Authorization: 'Bearer token' },
  })
  photo(6000, 8000, 16 * MB)
  await uploadImageSimple('tmp/large.jpg')
  expect(sentPaths().at(-1)).toBe('tmp/small.jpg')
  readFile.mockImplementation(({ fail }) => fail())
  await expect(uploadImageSimple('tmp/a.jpg')).rejects.toThrow('表单无效')
})
