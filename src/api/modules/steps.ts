import { requestClient } from '@/utils/request'

export interface DaySteps {
  step_count: number
  /** The day they belong to. */
  step_date: string
}

/** Steps as the host of the mini program counts them. The page says itself why some were not taken. */
export const stepsApi = {
  getToday: () => requestClient.get<DaySteps & { synced: boolean }>('/steps/today'),
  /** As sealed by the host. */
  sync: (body: { encrypted_data: string; iv: string }) =>
    requestClient.request<DaySteps>({ url: '/steps/sync', method: 'POST', data: body, silentBizError: true, showLoading: false }),
  /** Lets the server read what the host seals from now on; also for members who don't log in with it. */
  refreshHostSession: (code: string) =>
    requestClient.request<unknown>({
      url: '/auth/session-refresh',
      method: 'POST',
      data: { code, allow_unbound: 1 },
      silentBizError: true,
      showLoading: false,
    }),
}
