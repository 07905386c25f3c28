import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export type TrackMusic = 'morning' | 'sprint' | 'breeze'

/** A film of a run, finished or on its way. */
export interface TrackVideo {
  /** 0 without one. */
  job_id: number
  status: 'queued' | 'rendering' | 'done' | 'failed' | ''
  music: TrackMusic | ''
  /** An address, or a path on the server. */
  file_url: string
  error: string
}

const QUIET = { silent401: true, silentFail: true } as const

export const trackVideoApi = {
  /** What there is of a run already. Members learn whether the run is theirs: others may only watch. */
  getVideoOf: (trackId: Id): Promise<TrackVideo & { is_mine?: boolean; way?: [longitude: number, latitude: number][][] }> =>
    requestClient.request({ url: '/ride/video-job', data: { track_id: trackId }, ...QUIET }),
  /** The page itself says how it went. */
  createVideo: (trackId: Id, music: TrackMusic): Promise<TrackVideo> =>
    requestClient.request({
      url: '/ride/video-job',
      method: 'POST',
      data: { track_id: trackId, music },
      showLoading: false,
      silentFail: true,
    }),
  getVideo: (jobId: Id): Promise<TrackVideo> => requestClient.request({ url: encodePath`/ride/video-job/${jobId}`, ...QUIET }),
}
