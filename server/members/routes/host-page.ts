/** Signs our pages for the SDK of the host's browser. That takes the account of a company, which this server has not. */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse } from '../../family'

export default defineFamily({
  siteRoutes: {
    'GET /h5/api/wechat/js-config': () => refuse(REFUSED.unavailable, '没有配置公众号，网页不能设置微信分享'),
  },
})
