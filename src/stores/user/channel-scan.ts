/** A channel code scanned before the login is credited to its channel after it. */
import { logger } from '@/utils/log'
import { requestClient } from '@/utils/request'

const PENDING_KEY = 'pending_channel_scene'
const REPORTED_KEY = 'reported_channel_scene'

/** In the background: a failure keeps the code for the next login. */
export async function reportPendingChannelScan(): Promise<void> {
  try {
    const channel = Number.parseInt(String(uni.getStorageSync(PENDING_KEY)), 10) || 0
    if (!channel) return
    await requestClient.request({
      url: '/channel/scan',
      method: 'POST',
      data: { channel_id: channel, scan_type: 'miniprogram_code' },
      showLoading: false,
      silent401: true,
      silentFail: true,
    })
    uni.setStorageSync(REPORTED_KEY, channel)
    uni.removeStorageSync(PENDING_KEY)
  } catch (error) {
    logger.warn('[channel-scan] 归因上报失败（不影响业务）:', (error as { message?: string }).message)
  }
}
