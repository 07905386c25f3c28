import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** Short dramas and novels whose episodes open after an ad. */
export const adDramaApi = {
  getDramaList: (query?: object) => requestClient.get('/ad/dramas', query),
  getDramaDetail: (dramaId: Id) => requestClient.get(encodePath`/ad/dramas/${dramaId}`),
  getNovelList: (query?: object) => requestClient.get('/ad/novels', query),
  getNovelDetail: (novelId: Id) => requestClient.get(encodePath`/ad/novels/${novelId}`),
  getEpisodeDetail: (episodeId: Id) => requestClient.get(encodePath`/ad/episodes/${episodeId}`),
  unlockEpisode: (episodeId: Id, body?: object) => requestClient.post(encodePath`/ad/episodes/${episodeId}/unlock`, body),
  adConversionCallback: (body: object) => requestClient.post('/ad/callback/conversion', body),
  getUserProgress: (query?: object) => requestClient.get('/ad/user/progress', query),
  reportPlayProgress: (episodeId: Id, fields?: object) => requestClient.post('/ad/user/progress', { episode_id: episodeId, ...fields }),
  getUserStats: () => requestClient.get('/ad/user/stats'),
}

export const { getEpisodeDetail, unlockEpisode, adConversionCallback } = adDramaApi
