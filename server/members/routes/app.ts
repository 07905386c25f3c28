/** What this deployment allows, and whether the installed app is still good. */
import { defineFamily } from '../../family'

const OPEN_EVERYWHERE = ['game_center', 'lottery', 'withdraw']
/** The shop of the iOS platform takes part in whatever is paid inside an app, so nothing is sold there. */
const PAID_IN_APP = ['recharge', 'virtual_goods', 'merchant_funds']

export default defineFamily({
  tables: `CREATE TABLE push_device (
    device_id TEXT PRIMARY KEY, member_id INTEGER NOT NULL, platform TEXT NOT NULL, push_client_id TEXT NOT NULL, updated_at INTEGER NOT NULL)`,
  personal: { push_device: 'delete' },
  routes: {
    'GET /app/capabilities': ({ input }) => {
      const sells = input.oneOf('platform', ['android', 'ios'], 'android') === 'android'
      return {
        version: '1',
        capabilities: {
          ...Object.fromEntries([...OPEN_EVERYWHERE.map((key) => [key, true]), ...PAID_IN_APP.map((key) => [key, sells])]),
          auction: false,
          crowdfunding: false,
        },
        reasons: {},
        // What the ledger binds: pages say so beside a reward.
        rewards_spend_only: true,
      }
    },
    'GET /app/version': () => ({ has_update: false }),
    'GET /mp/version': () => ({ latest_build: '', min_build: '', force: false, notes: '' }),
    'POST /user/push-token': ({ db, memberId, input, now }) => {
      db.run('INSERT OR REPLACE INTO push_device VALUES (:device_id, :memberId, :platform, :push_client_id, :now)', {
        device_id: input.text('device_id', undefined, 200),
        memberId,
        platform: input.oneOf('platform', ['ios', 'android']),
        push_client_id: input.text('push_client_id', undefined, 200),
        now,
      })
    },
  },
})
