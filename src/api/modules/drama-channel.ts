import { requestClient } from '@/utils/request'

/** A drama that plays at its makers', in their mini program or on their page. */
export interface ChannelDrama {
  drama_id: number
  drama_name?: string
  /** Its id at the host. */
  wx_drama_id?: string
  cover_image?: string
  category?: string
  total_episodes?: number
  free_episodes?: number
  /** How many open with a video. */
  ad_unlock_episodes?: number
  ad_unit_id?: string
  target_appid?: string
  target_path?: string
  target_mode?: 'miniprogram' | 'h5'
  /** How surely it can be told who brought a viewer. */
  source_level?: string
  target_name?: string
  source_name?: string
}

export interface DramaChannel {
  list: ChannelDrama[]
  /** Why there are none. */
  message?: string
}

/** What its makers let somebody in with; it may know newer ways than the list. */
export interface DramaTicket extends Pick<ChannelDrama, 'ad_unit_id' | 'target_appid' | 'source_level'> {
  ticket?: string
}

type Wish = Pick<ChannelDrama, 'drama_id' | 'wx_drama_id'> & { source_channel: string }
type Jump = Wish & Pick<ChannelDrama, 'target_appid' | 'target_path' | 'source_level'> & { ticket: string }

export const dramaChannelApi = {
  getDramas: () => requestClient.get<DramaChannel>('/ad/drama/channel'),
  /** Quiet: whoever asks may mend a refusal with a second try, and tells of it otherwise. */
  requestDramaTicket: (wish: Wish & { episode_no: number }) =>
    requestClient.request<DramaTicket>({
      url: '/ad/drama/ticket',
      method: 'POST',
      data: wish,
      showLoading: false,
      silentBizError: true,
      silentFail: true,
      changes: false,
    }),
  /** Nobody is kept from leaving because this failed. */
  logJump: (jump: Jump) =>
    requestClient.request<{ success: boolean }>({
      url: '/ad/drama/jump-log',
      method: 'POST',
      data: jump,
      showLoading: false,
      silent401: true,
      silentBizError: true,
      silentFail: true,
      changes: false,
    }),
}
