/** A channel code scanned before the login is credited to its channel after it. */
import { logger } from '@/utils/log'
import { requestClient } from '@/utils/request'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

const PENDING_KEY = 'pending_channel_scene'
const REPORTED_KEY = 'reported_channel_scene'

/** In the background: a failure keeps the code for the next login. */
export async function reportPendingChannelScan(): Promise<void> {
  const channel = Number.parseInt(readStorageSafe(PENDING_KEY, ''), 10) || 0
  if (!channel) return
  try {
    await requestClient.request({
      url: '/channel/scan',
      method: 'POST',
      data: { channel_id: channel, scan_type: 'miniprogram_code' },
      showLoading: false,
      silent401: true,
      silentFail: true,
      changes: false,
    })
    writeStorageSafe(REPORTED_KEY, channel)
    removeStorageSafe(PENDING_KEY)
  } catch (error) {
    logger.warn('[channel-scan] 归因上报失败（不影响业务）:', (error as { message?: string }).message)
  }
}
