/** Who pays, as the WeChat host tells without asking the member. */
import { canUseOAuth } from './build-env'
import { logger } from './log'
import { callPlatform } from './platform'

/** Rejects where there is no such host, or when it tells nothing. */
export async function getSilentWechatCode(): Promise<string> {
  let canAsk = canUseOAuth()
  // #ifdef MP-WEIXIN
  canAsk = true
  // #endif
  if (!canAsk) throw new Error('WECHAT_LOGIN_UNAVAILABLE')
  const answer = await callPlatform('login', { provider: 'weixin', scopes: 'auth_base' }).catch((error) => {
    logger.error('微信静默登录API调用失败:', error)
    throw error
  })
  if (answer.code) return answer.code
  logger.error('微信静默登录失败，未获取到code:', answer)
  throw new Error('微信登录凭证不能为空')
}
