/** Signs our pages for the SDK of the host's browser. That takes the account of a company, which this server has not. */
import { defineFamily, refuse } from '../../family'

export default defineFamily({
  siteRoutes: {
    'GET /h5/api/wechat/js-config': () => refuse(503, '没有配置公众号，网页不能设置微信分享'),
  },
})
