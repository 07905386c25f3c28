import { defineFamily } from '../family'

const PLATFORMS = ['android', 'ios'] as const
const ENDED = { auction: '积分竞价功能已下线', crowdfunding: '项目众筹功能已下线' }
const OPEN_EVERYWHERE = ['game_center', 'lottery', 'withdraw']
const PAID_IN_APP = ['recharge', 'virtual_goods', 'merchant_funds']

/** What each phone platform may offer. Its shop takes part in whatever is paid inside an iOS app, so we sell nothing there. */
export default defineFamily({
  tables: 'CREATE TABLE platform_capability (platform TEXT, key TEXT, enabled INTEGER NOT NULL, reason TEXT NOT NULL, PRIMARY KEY (platform, key))',
  firstData: () => ({
    platform_capability: PLATFORMS.flatMap((platform) => [
      ...OPEN_EVERYWHERE.map((key) => ({ platform, key, enabled: 1, reason: '' })),
      ...PAID_IN_APP.map((key) => ({ platform, key, enabled: platform === 'ios' ? 0 : 1, reason: '' })),
      ...Object.entries(ENDED).map(([key, reason]) => ({ platform, key, enabled: 0, reason })),
    ]),
  }),
  routes: {
    'GET /app/capabilities': ({ db, input }) => {
      const platform = input.oneOf('platform', PLATFORMS, 'android')
      const rows = db.all<{ key: string, enabled: number, reason: string }>('SELECT key, enabled, reason FROM platform_capability WHERE platform = :platform', { platform })
      return {
        platform,
        version: '1',
        capabilities: Object.fromEntries(rows.map(({ key, enabled }) => [key, enabled === 1])),
        reasons: Object.fromEntries(rows.filter(({ reason }) => reason).map(({ key, reason }) => [key, reason])),
      }
    },
  },
})
