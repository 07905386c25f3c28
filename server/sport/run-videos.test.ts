/*
 * Orders real films through the routes of a test server and follows each until it is done. The
 * server writes into a temporary folder, which the test reads directly and which is removed at the
 * end. A single test covers the whole course, since the second film has to replace the first.
 */
import { execFile } from 'node:child_process'
import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { path as ffmpeg } from '@ffmpeg-installer/ffmpeg'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, PLAIN_MEMBER } from '../samples/members'
import { openServer, type TestServer } from '../testing'

const folder = mkdtempSync(join(tmpdir(), 'films-'))
let server: TestServer
beforeAll(async () => void (server = await openServer(undefined, folder)))
afterAll(async () => {
  await server.close()
  rmSync(folder, { recursive: true })
})

const RUN = 4900000002
const films = () => readdirSync(join(folder, 'uploads'))

it('makes a film of eight seconds with music, which only the owner may ask for and friends may see', async () => {
  const [member, friend] = [server.logIn(PLAIN_MEMBER), server.logIn(CREATOR)]
  const wish = { track_id: RUN, music: 'sprint' }
  // ownRun looks for member and id together, so somebody else's run answers as if it weren't
  // there.
  await expect(friend.post('/ride/video-job', wish)).rejects.toMatchObject({ code: REFUSED.notThere })
  const made = async (music: string) => {
    const { job_id } = await member.post('/ride/video-job', { ...wish, music })
    // Asked again at once, the same wish gives the same job, not a second film.
    expect((await member.post('/ride/video-job', { ...wish, music })).job_id).toBe(job_id)
    await expect.poll(async () => (await member.get(`/ride/video-job/${job_id}`)).status, { timeout: 200_000, interval: 200 }).toBe('done')
    return member.get(`/ride/video-job/${job_id}`)
  }
  const { way } = await member.get(`/ride/video-job?track_id=${RUN}`)
  expect(way.flat().length).toBeGreaterThan(1)
  const { file_url } = await made('sprint')
  const seen = await friend.get(`/ride/video-job?track_id=${RUN}`)
  expect(seen).toMatchObject({ status: 'done', file_url, is_mine: false })
  expect(seen.way).toBeUndefined()
  // Without an output file ffmpeg ends with an error, but still describes its input on stderr, the
  // third argument here.
  const facts = await new Promise<string>((resolve) => execFile(ffmpeg, ['-i', join(folder, file_url)], (_, __, output) => resolve(output)))
  expect(facts).toMatch(/Duration: 00:00:08[^]*Video: h264[^]*Audio: aac/)

  const other = await made('breeze')
  expect(await server.visitor.get(`/ride/video-job?track_id=${RUN}`)).toMatchObject({ file_url: other.file_url, music: 'breeze' })
  // The film with the former music is gone, from the folder too.
  expect(films()).toEqual([other.file_url.replace('/uploads/', '')])
})
