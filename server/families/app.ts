/** What this deployment allows, and whether the installed app is still good. */
import { defineFamily } from '../family'

const FEATURES = ['recharge', 'withdraw', 'virtual_goods', 'lottery', 'game_center', 'merchant_funds']

export default defineFamily({
  tables: `CREATE TABLE push_device (
    device_id TEXT PRIMARY KEY, member_id INTEGER NOT NULL, platform TEXT NOT NULL, push_client_id TEXT NOT NULL, updated_at INTEGER NOT NULL)`,
  routes: {
    'GET /app/capabilities': ({ input }) => {
      // The store of that platform lets no app sell virtual goods past it.
      const allowed = input.text('platform', 'android') !== 'ios'
      return {
        version: '1',
        capabilities: { ...Object.fromEntries(FEATURES.map((feature) => [feature, allowed || feature === 'game_center'])), auction: false, crowdfunding: false },
        reasons: {},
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
